/*
 * Translates a move into one call on the message port. Moves that carry an answer pass on their
 * arguments, as a number, a yes or no, or a list; main actions carry none and are sent as a list
 * with the single choice that ChoiceOf finds for them.
 */
#include "rules/engine/CallActualAction.h"

namespace ulvar {
namespace {

/// The choice that a main action stands for; None for moves that carry their answer with them.
Enumerated ChoiceOf(MoveKind kind) {
    switch (kind) {
    case MoveKind::RequestBuildMine: return Enumerated::PlayerBuildMine;
    case MoveKind::RequestBuildTradingStation: return Enumerated::PlayerBuildTradingStation;
    case MoveKind::RequestBuildResearchLab: return Enumerated::PlayerBuildResearchLab;
    case MoveKind::RequestBuildPlanetaryInstitute: return Enumerated::PlayerBuildPlanetaryInstitute;
    case MoveKind::RequestBuildAcademy: return Enumerated::PlayerBuildAcademy;
    case MoveKind::RequestAdvanceResearch: return Enumerated::PlayerAdvanceResearch;
    case MoveKind::RequestStartVessaProject: return Enumerated::PlayerStartVessaProject;
    case MoveKind::RequestFormFederation: return Enumerated::PlayerFormFederation;
    case MoveKind::RequestBurnPower: return Enumerated::PlayerBurn;
    case MoveKind::RequestPass: return Enumerated::Pass;
    case MoveKind::RequestEndTurn: return Enumerated::EndTurn;
    default: return Enumerated::None;
    }
}

std::vector<Enumerated> ChoicesOf(const AIActionHolder& move) {
    std::vector<Enumerated> choices;
    // The arguments are plain numbers and are cast unchecked, so they must already be values of
    // Enumerated.
    for (int argument : move.Arguments) choices.push_back(static_cast<Enumerated>(argument));
    return choices;
}

}  // namespace

void CallActualAction(const Game& game, const Player& player, const AIActionHolder& move, IUlvarMessageManager& port) {
    switch (move.ActionIdentifier) {
    // Reading with at() makes a move without arguments throw before the port is called.
    case MoveKind::RequestCompleteInteger: return port.RequestCompleteInteger(player.Id, move.Arguments.at(0), game.Id);
    case MoveKind::RequestCompleteBoolean:
        return port.RequestCompleteBoolean(player.Id, move.Arguments.at(0) != 0, game.Id);
    case MoveKind::RequestCompleteIntegerList:
        return port.RequestCompleteIntegerList(player.Id, move.Arguments, game.Id);
    case MoveKind::RequestCompleteEnumList:
    case MoveKind::RequestEnumList:
    case MoveKind::RequestActionList: return port.RequestCompleteEnumList(player.Id, ChoicesOf(move), game.Id);
    case MoveKind::RequestPowerAction:
    case MoveKind::RequestQICAction:
    case MoveKind::RequestExchangeAction:
    case MoveKind::RequestAdditionalAction:
        // These moves name their choice in the first argument, and any further arguments are
        // ignored.
        return port.RequestCompleteEnumList(player.Id, {static_cast<Enumerated>(move.Arguments.at(0))}, game.Id);
    default: break;
    }
    const Enumerated choice = ChoiceOf(move.ActionIdentifier);
    // A new kind of move ends up here until it gets a case above or in ChoiceOf. Nothing has
    // reached the port by then.
    if (choice == Enumerated::None) throw RulesError("Don't recognize identifier: " + NameOf(move.ActionIdentifier));
    port.RequestCompleteEnumList(player.Id, {choice}, game.Id);
}

}  // namespace ulvar
