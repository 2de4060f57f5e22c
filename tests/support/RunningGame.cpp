/*
 * Puts a newly created game straight into the first round by setting its fields, without running a
 * start action, and writes the queue as text that tests can compare. Some actions are named by
 * what they lead to, such as a player or a phase, the others by their type.
 */
#include "tests/support/RunningGame.h"

namespace ulvar {
namespace {

std::string Words(const ActionPtr& action, const Game& game) {
    switch (action->Type) {
    case ActionType::ChangePlayer: return game.Players[As<ChangePlayerAction>(action).NewId].Name;
    case ActionType::ChangeGamePhase: return NameOf(As<ChangeGamePhaseAction>(action).NewPhase);
    case ActionType::AcceptPower: return "AcceptPower " + std::to_string(As<AcceptPowerAction>(action).PowerAmount);
    case ActionType::PlaceStructureFreely: return NameOf(As<PlaceStructureFreelyAction>(action).StructureType);
    case ActionType::ConvertTransdim:
        return "ConvertTransdim " + std::to_string(As<ConvertTransdimAction>(action).Location);
    default: return NameOf(action->Type);
    }
}

}  // namespace

// Seat(0) looks into game, so game has to be declared before player.
RunningGame::RunningGame(int seats, GamePhase phase) : game(ReadyToStart(SettingsFor(seats))), player(Seat(0)) {
    game.GamePhase = phase;
    game.CurrentRoundIndex = 0;
    game.CurrentPlayerOrder = game.PlayerGuidsSorted;
    game.CurrentPlayer = player.Id;
    game.AwaitingInputFromPlayers = {player.Id};
}

std::string RunningGame::Queue() const {
    std::string words;
    // The separator goes before every entry but the first; an empty queue gives an empty string.
    for (const ActionPtr& action : queue) words += (words.empty() ? "" : ", ") + Words(action, game);
    return words;
}

}  // namespace ulvar
