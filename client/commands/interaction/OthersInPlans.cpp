/*
 * Keeps a plan going when the rules ask somebody other than the planner. AnswerInPlan sends a
 * simple answer through the port, mostly one that changes little, and tells the caller whether it
 * did.
 */
#include "client/commands/interaction/OthersInPlans.h"

#include "ai/moves/Moves.h"
#include "rules/engine/CallActualAction.h"

#include <algorithm>

namespace ulvar {

namespace {

// Takes the first match in the order of the map. A planet counts as free while it has no primary
// owner.
int FirstFreeHomePlanet(const Game& game, const Player& player) {
    const auto isFree = [&](const Hex& hex) { return hex.Planet == player.HomePlanet && hex.PrimaryOwner.IsEmpty(); };
    const auto free = std::ranges::find_if(game.Map.Hexes, isFree);
    if (free == game.Map.Hexes.end()) throw std::runtime_error("No home planet of " + player.Name + " is free");
    return free->Id;
}

/// Nobody knows what they will choose, so anything allowed will do.
AIActionHolder AnyAnswer(Game& game, const Question& question) {
    FederationCaches caches;
    MoveList moves;
    // The moves are listed without values, because the first one is taken whatever it is worth.
    ListMoves(game, question, {.withoutValues = true}, caches, moves);
    return moves[0];
}

}  // namespace

bool AnswerInPlan(Game& game, const Guid& planner, const Question& question, IUlvarMessageManager& port) {
    const Guid& id = question.PlayerId;
    // The planner answers in person, so false leaves the question open. Only in the phase of
    // passive charging is the planner answered for as well.
    if (id == planner && game.GamePhase != GamePhase::PassiveCharging) return false;
    const Player& player = game.Players[id];
    const bool canEndTurn = game.GamePhase == GamePhase::ActionPhase && player.TakenMainAction;
    switch (question.Kind) {
    case QuestionKind::RotateSector: port.RequestCompleteIntegerList(id, {-1, -1}, game.Id); break;
    case QuestionKind::SelectFaction: port.RequestCompleteInteger(id, 0, game.Id); break;
    case QuestionKind::PlaceStructureFreely:
        port.RequestCompleteInteger(id, FirstFreeHomePlanet(game, player), game.Id);
        break;
    // The planner takes the power and everybody else declines.
    case QuestionKind::AcceptPower: port.RequestCompleteBoolean(id, id == planner, game.Id); break;
    case QuestionKind::PlayerTurn:
        // A player who has taken the main action in the action phase ends the turn. Otherwise the
        // turn is skipped, which only planning allows.
        port.RequestCompleteEnumList(id, {canEndTurn ? Enumerated::EndTurn : Enumerated::Skip_OnlyForPlanning},
                                     game.Id);
        break;
    case QuestionKind::SelectRoundBooster:
        // Nobody knows what they will take. So they take nothing, and all that is free can be planned with.
        game.AwaitingEndTurnFromPlayers = {id};
        port.RequestEndTurn(id, game.Id);
        break;
    case QuestionKind::FactionBid:
    case QuestionKind::EndTurn: port.RequestEndTurn(id, game.Id); break;
    // The empty list means that nothing is exchanged.
    case QuestionKind::ExchangeBeforeBuying: port.RequestCompleteEnumList(id, {}, game.Id); break;
    // Other kinds of questions have no fixed answer here, so one of the allowed moves is played
    // through the same port.
    default: CallActualAction(game, player, AnyAnswer(game, question), port);
    }
    return true;
}

}  // namespace ulvar
