/*
 * Takes a player's answer through the dispatcher's queues into the rules. RequestCommand and
 * RequestSavedCommand note the answer for the platform and queue a DisplayRequestCommand, while
 * RequestEndTurnCommand sends the turn and queues its end in the same way. DisplayRequestCommand
 * then lets GiveAnswer call the rules' function for the answer's type, and cleans up if that
 * throws. Each of these commands, when its turn comes, first checks that the game it was made for
 * is still the one on screen.
 */
#include "client/commands/core/AnswerCommands.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/SendingTurns.h"
#include "client/ports/commands/ComputerSeats.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Players.h"
#include "rules/engine/GameLogicController.h"
#include "rules/engine/OfflineActions.h"
#include "rules/engine/RestorePoint.h"
#include "rules/engine/TypeSwitch.h"
#include "rules/protocol/AnswerSignals.h"

namespace ulvar {

namespace {

void StopThinking(const Guid& playerId) {
    if (auto* strip = ports::PlayerInfoManager::Instance().FindPlayerInfo(playerId)) strip->SetThinking(false);
}

/// The answer as a move that a plan can repeat. Nothing for answers that no plan needs.
std::optional<AIActionHolder> ToMove(const HalvexBaseSignal& answer) {
    AIActionHolder move;
    if (const auto* choices = dynamic_cast<const RequestCompleteEnumListSignal*>(&answer)) {
        move.ActionIdentifier = MoveKind::RequestCompleteEnumList;
        for (Enumerated choice : *choices->EnumeratedActions) move.Arguments.push_back(+choice);
    } else if (const auto* number = dynamic_cast<const RequestCompleteIntegerSignal*>(&answer)) {
        move.ActionIdentifier = MoveKind::RequestCompleteInteger;
        move.Arguments = {number->Integer};
    } else if (const auto* numbers = dynamic_cast<const RequestCompleteIntegerListSignal*>(&answer)) {
        move.ActionIdentifier = MoveKind::RequestCompleteIntegerList;
        move.Arguments = *numbers->List;
    } else if (const auto* yesOrNo = dynamic_cast<const RequestCompleteBooleanSignal*>(&answer)) {
        move.ActionIdentifier = MoveKind::RequestCompleteBoolean;
        move.Arguments = {yesOrNo->Boolean};
    } else {
        return std::nullopt;
    }
    return move;
}

// The answer goes into the interaction queue, which the dispatcher serves after the waiting
// displays and before further requests. `sent` matters only for the end of a turn; the default is
// already resolved, so other answers are never held back by it.
void BringIntoGame(const Guid& playerId, AnswerPtr answer, Promise<> sent = Resolved()) {
    Dispatcher::Instance().TryInteraction(
        std::make_shared<DisplayRequestCommand>(playerId, std::move(answer), std::move(sent)));
}

}  // namespace

PlayersCommand::PlayersCommand(const Guid& playerId) : PlayerId(playerId) {
    if (const GameData* game = GameHolder::Instance().CurrentGameOrNull()) givenIn_ = game->Data;
}

// Compares the game objects, not their ids, because a game that was loaded anew keeps its id but
// is another object.
bool PlayersCommand::Counts() const {
    const GamePtr& game = GameHolder::Instance().CurrentGame().Data;
    return game == givenIn_ && !MessageManager::Instance().IsGivenUp(game);
}

// A dropped command returns a resolved promise, so the dispatcher goes on as after a normal end.
// An answer passes this check twice, as a request and again as a DisplayRequestCommand, because
// the game can be replaced between the two.
Promise<> PlayersCommand::Execute() { return Counts() ? BringIn(GameHolder::Instance().CurrentGame()) : Resolved(); }

Promise<> RequestCommand::BringIn(GameData& game) {
    MessageManager::Instance().NumAnswers++;
    StopThinking(PlayerId);
    if (const auto move = ToMove(*Given)) ports::PlanningModeManager::Instance().AddMove(*move);
    // The list and the DisplayRequestCommand share the same pointer, by which a refused answer is
    // found and removed from the list again.
    if (!game.IsLocal) game.Unsent.push_back(Given);
    BringIntoGame(PlayerId, Given);
    return Resolved();
}

Promise<> RequestSavedCommand::BringIn(GameData& game) {
    MessageManager::Instance().NumAnswers++;
    game.Unsent.push_back(Given);
    BringIntoGame(PlayerId, Given);
    return Resolved();
}

Promise<> RequestEndTurnCommand::BringIn(GameData& game) {
    StopThinking(PlayerId);
    const Guid gameId = game.Data->Id;
    // A turn that isn't over on this device must not end on the platform.
    const bool isSent = !game.IsLocal && Contains(game.Data->AwaitingEndTurnFromPlayers, PlayerId);
    const Promise<> sent = isSent ? SendTurn(game) : Resolved();
    // The end of the turn is queued before the platform replies, because the next player's moves may come sooner.
    BringIntoGame(PlayerId, std::make_shared<RequestEndTurnSignal>(gameId), sent);
    // The dispatcher starts no other command until this promise ends. So the queued end of the
    // turn runs after the platform's reply, and its `Sent` then tells whether the turn was taken.
    return sent;
}

// Bringing answers into the game

Promise<> DisplayRequestCommand::BringIn(GameData& game) {
    if (Sent.IsRejected()) return Resolved();
    const GamePtr played = game.Data;
    MessageManager& port = MessageManager::Instance();
    // Remembers how many displays wait before the rules run. If 2 wait and the rules add 3 before
    // they throw, KeepDisplays(2) drops those 3, so that nothing is shown of an answer that didn't
    // count.
    const std::size_t displays = Dispatcher::Instance().QueuedDisplays().size();
    try {
        AnswerOrRestore(*played, [&] { GiveAnswer(*played, PlayerId, *Given, port); });
    } catch (...) {
        Dispatcher::Instance().KeepDisplays(displays);
        // Without this the refused answer would still be among the turn's unsent answers. Nothing
        // happens if it isn't in the list, as in a local game.
        std::erase(game.Unsent, Given);
        // ComputerSeats remembers this player and answers the next question at random, so this has
        // to come before the question is asked again.
        ports::AIHolder::Instance().AnswerRefused(PlayerId);
        // An answer from the platform already counts there, so asking again here couldn't bring
        // the two games back together.
        IsNews ? port.LoadAnew() : port.AskAgain();
        // Passes the error on to Dispatcher::Start, which has it logged and reported.
        throw;
    }
    // The answer may have led to a question, which would hold them up.
    if (const CommandPtr times = game.WaitingTimes.lock()) times->Execute();
    return Resolved();
}

// The functions for saved answers and for clearing offline actions get no `port`, so they change
// the game without reporting or asking anything through it.
void GiveAnswer(Game& game, const Guid& playerId, const HalvexBaseSignal& answer, IUlvarMessageManager& port) {
    using namespace GameLogicController;
    TypeSwitch<HalvexBaseSignal>()
        .Case<RequestCompleteBooleanSignal>(
            [&](const auto& given) { RequestCompleteBoolean(game, playerId, port, given.Boolean); })
        .Case<RequestCompleteIntegerSignal>(
            [&](const auto& given) { RequestCompleteInteger(game, playerId, port, given.Integer); })
        .Case<RequestCompleteIntegerListSignal>(
            [&](const auto& given) { RequestCompleteIntegerList(game, playerId, port, given.List.value()); })
        .Case<RequestCompleteEnumListSignal>(
            [&](const auto& given) { RequestCompleteEnumList(game, playerId, port, given.EnumeratedActions.value()); })
        .Case<RequestEndTurnSignal>([&](const auto&) { RequestEndTurn(game, playerId, port); })
        .Case<RequestSavedBooleanSignal>([&](const auto& given) { RequestSavedBoolean(game, playerId, given.Boolean); })
        .Case<RequestSavedIntegerSignal>([&](const auto& given) { RequestSavedInteger(game, playerId, given.Integer); })
        .Case<RequestSavedIntegerListSignal>(
            [&](const auto& given) { RequestSavedIntegerList(game, playerId, given.List.value()); })
        .Case<RequestSavedEnumListSignal>(
            [&](const auto& given) { RequestSavedEnumList(game, playerId, given.EnumeratedActions.value()); })
        .Case<RequestProcessNextOfflineActionSignal>([&](const auto&) { ProcessOfflineAction(game, playerId, port); })
        .Case<RequestClearOfflineActionsSignal>([&](const auto&) { ClearOfflineActions(game, playerId); })
        .Switch(answer);
}

}  // namespace ulvar
