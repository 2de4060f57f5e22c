/*
 * Turns a few wishes and a seed into the complete order for a local game. Nothing is drawn at
 * random here: each open setting is computed from the seed, so the same wishes give the same
 * order. Scenarios return early with fixed rules, while other games go on to sectors, rules and
 * factions.
 */
#include "tests/robot/NewGames.h"

#include "rules/content/NewGame.h"

namespace ulvar {

namespace {

constexpr int Colors = 7;

// Faction numbers are taken in pairs, 2c and 2c + 1 for color c. Seed 5 gives 10, 12, 1, 3, 5, 7,
// 9: seven neighbors in a row hit each color once.
std::vector<Faction> OneOfEachColor(int seed) {
    std::vector<Faction> factions;
    for (int i = seed; i < seed + Colors; i++)
        factions.push_back(static_cast<Faction>(i % Colors * 2 + i / Colors % 2));
    return factions;
}

}  // namespace

Lifecycle::NewGame GameAsWished(const GameWishes& wishes) {
    using enum FactionSelectionMethod;
    const int seed = wishes.Seed;
    const bool isScenario = wishes.Scenario != ChallengeType::NONE;
    const int seats = isScenario     ? GameLogicController::NumberOfPlayersInChallenge(wishes.Scenario)
                      : wishes.Seats ? wishes.Seats
                                     : 2 + seed % 3;
    const bool isChoosy = wishes.Faction != Faction::None;
    // Whoever comes first can have any faction, and plays the scenario.
    const int own = isChoosy || isScenario ? 0 : seed / 3 % seats;

    Lifecycle::NewGame order{.Local = true,
                             .GameType = GameType::Local,
                             .GameId = {7, static_cast<std::uint64_t>(100 + seed)},
                             .TurnTimeInMinutes = 3600};
    for (int seat = 0; seat < seats; ++seat) {
        const Guid id{7, static_cast<std::uint64_t>(seat) + 1};
        (seat == own ? order.LocalPlayers : order.AiPlayers).push_back(id);
        order.PlayerIdNamePics.push_back({.Id = id, .Name = seat == own ? "Robot" : "Pip (Easy)"});
    }

    const auto settings = std::make_shared<UlvarAdditionalData>();
    // Shared with the order, so what is filled in below still reaches it.
    order.AdditionalGameData = settings;
    settings->RandomSeed = seed;
    if (isScenario) {
        settings->OptionalRules.emplace(static_cast<std::size_t>(OptionalRuleOptions::COUNT));
        settings->NumSectors = GameLogicController::UsualNumberOfSectors(seats);
        settings->Challenge = wishes.Scenario;
        settings->ChallengeStars = 1 + seed % 4;
        return order;
    }
    settings->NumSectors = seed % 4 == 0 ? 10 : GameLogicController::UsualNumberOfSectors(seats);
    // In somebody's first game the factions are settled.
    settings->OptionalRules = {!isChoosy && seed % 8 == 1};
    for (int rule = 1; rule < +OptionalRuleOptions::COUNT; ++rule) {
        // Rule n follows bit n - 1 of the seed: 5 is 101 in binary and turns on rules 1 and 3.
        settings->OptionalRules->push_back((seed >> (rule - 1)) % 2 == 1);
    }
    constexpr std::array methods{PlayerChoice, Limited, PlayerChoice, Assigned, PlayerChoice, Random, PlayerChoice};
    settings->FactionSelectionMethod = isChoosy ? PlayerChoice : methods.at(seed % methods.size());
    if (settings->FactionSelectionMethod == Limited || settings->FactionSelectionMethod == Assigned) {
        settings->Factions = OneOfEachColor(seed);
        // Assigned needs one faction for each seat. Limited offers six, so one color is missing.
        settings->Factions->resize(settings->FactionSelectionMethod == Assigned ? seats : Colors - 1);
    }
    return order;
}

}  // namespace ulvar
