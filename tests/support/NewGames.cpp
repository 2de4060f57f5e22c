/*
 * Builds settings with fixed ids, seed and clock, so that repeated runs start alike, and creates a
 * game from them.
 */
#include "tests/support/NewGames.h"

namespace ulvar {

// Adding 1 keeps seat 0 from the id {0, 0}; seat 1 gets {0, 2}.
Guid SeatId(int seat) { return {0, static_cast<std::uint64_t>(seat) + 1}; }

GameLogicController::NewGameSettings SettingsFor(int seats) {
    GameLogicController::NewGameSettings settings;
    settings.GameId = {1, 0};
    settings.TurnTimeInMinutes = 30;
    // One entry for each option, all false.
    settings.OptionalRules = std::vector<bool>(+OptionalRuleOptions::COUNT);
    settings.NumSectors = GameLogicController::UsualNumberOfSectors(seats);
    settings.RandomSeed = 12345;
    for (int seat = 0; seat < seats; ++seat) {
        PlayerIdNamePic& person = settings.SortedPlayerNamePairs.emplace_back();
        person.Id = SeatId(seat);
        person.Name = "Player " + std::to_string(seat + 1);
    }
    return settings;
}

Game ReadyToStart(const GameLogicController::NewGameSettings& settings) {
    Game game = GameLogicController::CreateNewGame(settings, [] { return DateTime{1, DateTimeKind::Utc}; });
    game.NetworkGameInfos.emplace().Version = GameLogicController::LogicVersion;
    return game;
}

}  // namespace ulvar
