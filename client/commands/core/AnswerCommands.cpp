#include "client/commands/core/AnswerCommands.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/WaitForPlatform.h"
#include "client/commands/push/PushedNews.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/commands/ComputerSeats.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/Calls.h"
#include "rules/engine/GameLogicController.h"
#include "rules/engine/OfflineActions.h"
#include "rules/engine/RestorePoint.h"
#include "rules/engine/TypeSwitch.h"
#include "rules/protocol/GameMessages.h"

#include <algorithm>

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

void BringIntoGame(const Guid& playerId, AnswerPtr answer, Promise<> sent = Resolved()) {
    Dispatcher::Instance().TryInteraction(
        std::make_shared<DisplayRequestCommand>(playerId, std::move(answer), std::move(sent)));
}

}  // namespace

PlayersCommand::PlayersCommand(const Guid& playerId) : PlayerId(playerId) {
    if (const GameData* game = GameHolder::Instance().CurrentGameOrNull()) givenIn_ = game->Data;
}

bool PlayersCommand::Counts() const {
    const GamePtr& game = GameHolder::Instance().CurrentGame().Data;
    return game == givenIn_ && !MessageManager::Instance().IsGivenUp(game);
}

Promise<> PlayersCommand::Execute() { return Counts() ? BringIn(GameHolder::Instance().CurrentGame()) : Resolved(); }

Promise<> RequestCommand::BringIn(GameData& game) {
    MessageManager::Instance().NumAnswers++;
    StopThinking(PlayerId);
    if (const auto move = ToMove(*Given)) ports::PlanningModeManager::Instance().AddMove(*move);
    if (!game.IsLocal) MessageManager::Instance().QueuedServerMessages.push_back(Given);
    BringIntoGame(PlayerId, Given);
    return Resolved();
}

Promise<> RequestSavedCommand::BringIn(GameData&) {
    MessageManager::Instance().NumAnswers++;
    MessageManager::Instance().QueuedServerMessages.push_back(Given);
    BringIntoGame(PlayerId, Given);
    return Resolved();
}

// The end of a turn. Nothing else happens in the game while the turn is on its way to the platform, or while the user
// decides what to do with a turn that didn't arrive.

namespace {

/// How long the program waits for the line, or for a user who doesn't answer, before it tries to send a turn again.
constexpr double SecondsBetweenTries = 30;

struct SentTurn {
    EndTurnSignal Signal;
    GamePtr PlayedIn;
    /// The account that has played the turn. No other one may send it, because that could be awaited in the same game.
    Guid Account;
    Deferred<> End;
    bool IsLastTry = false;
    /// Whether moves could be missing here when the turn ended. One that the platform has may then be from another
    /// device.
    bool IsHeldBack = false;

    /// The same turn after a refusal, which may only have been trouble. A second refusal is the platform's last word.
    SentTurn OnceMore() const { return {Signal, PlayedIn, Account, End, true, IsHeldBack}; }

    /// False once the user has left the game or it is loaded anew, even if the game has been opened again since.
    bool IsOnScreen() const {
        return GameHolder::IsOnScreen(PlayedIn) && !MessageManager::Instance().IsGivenUp(PlayedIn);
    }
};

bool IsLeaving() { return ports::GameScreen().Stage() == GameStage::Leaving; }

void Send(const SentTurn& turn);
void SendAgain(const SentTurn& turn);

/// When the user's time is up, the computer plays on in the user's seat.
bool IsOwnSeat(const Game& game) {
    const Player* own = game.Players.Find(OwnId());
    return own && !own->DroppedOut;
}

/// Whether the platform has an end of the user's turn that isn't known here.
bool HasArrived(const SentTurn& turn, const Game& there) {
    const auto isNewEnd = [&](const auto& message) {
        const auto* end = dynamic_cast<const NotifyEndTurnMessage*>(message.get());
        return end && end->PlayerId == OwnId() &&
               end->GameMessageNumber > turn.PlayedIn->MetaGameInfos.CurrentMessageSequence;
    };
    const auto hasNewEnd = [&](const TurnStep& step) { return std::ranges::any_of(step.Actions, isNewEnd); };
    return IsOwnSeat(there) && there.TurnSteps && std::ranges::any_of(*there.TurnSteps, hasNewEnd);
}

/// Whether the platform still waits for the turn.
bool IsMissing(const SentTurn& turn, const Game& there) {
    const bool isAwaited = !there.MetaGameInfos.GameEnded && IsOwnSeat(there) && IsAwaited(there, OwnId());
    return isAwaited && !HasArrived(turn, there);
}

bool IsSeen(const Guid& gameId) { return GameHolder::Instance().CurrentGameGuid() == gameId && !IsLeaving(); }

void NoteNumber(const SentTurn& turn, int lastMessage);

/// Sends a turn once more whose copy of the game the user has left. Whoever has opened the game again may have begun
/// the turn anew, and is only told. Until the outcome is known, or the user has been told that it isn't, the turn
/// counts as on its way. While answers are lost, it is tried now and then.
void SendBehind(const SentTurn& turn, const Deferred<>& end = {}) {
    const Guid gameId = turn.Signal.GameId;
    if (!end.IsFulfilled()) {
        MessageManager& port = MessageManager::Instance();
        if (!std::holds_alternative<TurnOnItsWay>(port.LastTurn)) port.LastTurn = TurnOnItsWay{gameId, end};
        end.Always([gameId] {
            MessageManager& sender = MessageManager::Instance();
            if (sender.IsSendingTurnOf(gameId)) sender.LastTurn = {};
        });
    }
    if (turn.Account != OwnId()) return void(end.Reject());
    const auto tell = [=] {
        if (end.IsRejected()) return;
        ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/TurnUncertain"),
                                                                [gameId] { PushedNews::GoToGame(gameId); });
        end.Reject();
    };
    const auto fail = [=] {
        if (!turn.IsLastTry) return SendBehind(turn.OnceMore(), end);
        if (ports::Platform::IsAnswerLost()) {
            FrameLoop::Instance().After(SecondsBetweenTries, &Dispatcher::Instance(), [=] { SendBehind(turn, end); });
        }
        tell();
    };
    ports::GameByTurnstepDownloader::Instance().GetGame(gameId).Fail(fail).Done([=](const GamePtr& there) {
        if (!IsMissing(turn, *there)) {
            if (turn.IsHeldBack && HasArrived(turn, *there)) ShowNotice(Translate("Notifications/TurnArrived"));
            return void(end.Resolve());
        }
        if (IsSeen(gameId)) return tell();
        ports::Platform::Instance()
            .Call(GameCalls::EndTurn, turn.Signal)
            .Fail(fail)
            .Done([=](const GameCommandReplySignal& reply) {
                if (!reply.Error.value_or("").empty()) return fail();
                NoteNumber(turn, reply.CurrentMessageSequence);
                ports::OnlinePlayManager::Instance().UpdateGame(gameId);
                end.Resolve();
            });
    });
}

/// Lets the turn go on, if the user still sees it. Its answers are sent when it ends the next time.
void TakeBack(const SentTurn& turn) {
    if (turn.IsOnScreen()) {
        MessageManager& port = MessageManager::Instance();
        port.LastTurn = TurnTakenBack{turn.Signal.GameId};
        std::vector<AnswerPtr>& queued = port.QueuedServerMessages;
        queued.insert(queued.begin(), turn.Signal.Signals->begin(), turn.Signal.Signals->end());
        port.AskAgain();
    }
    turn.End.Reject();
    if (!GameHolder::IsOnScreen(turn.PlayedIn) || IsLeaving()) SendBehind(turn);
}

Promise<> AskAboutTurn(const char* question, const SentTurn& turn, const std::function<void()>& onYes) {
    if (!turn.IsOnScreen() || IsLeaving()) return TakeBack(turn), Rejected();
    return ports::YesNoActionPanelManager::Instance().Show({Translate(question)}).Always([=](bool yes) {
        if (!yes || !turn.IsOnScreen()) return TakeBack(turn);
        onYes();
    });
}

/// Answers "yes" for a user who has walked away after the end of the turn, once the platform can be reached.
void AnswerForAbsent(const Promise<>& answer) {
    FrameLoop::Instance().After(SecondsBetweenTries, &Dispatcher::Instance(), [=] {
        if (answer.IsFulfilled()) return;
        if (!ports::Platform::Instance().IsOnline()) return AnswerForAbsent(answer);
        ports::YesNoActionPanelManager::Instance().Answer(true);
    });
}

void AskWhetherToSendAgain(const SentTurn& turn) {
    AnswerForAbsent(AskAboutTurn("Specific/TurnNotSent", turn, [=] { SendAgain(turn); }));
}

/// Sends a turn that the platform may have already, such as one whose reply was lost. If it has, or no longer waits for
/// one, the game is loaded from there instead.
void SendAgain(const SentTurn& turn) {
    if (!turn.IsOnScreen() || IsLeaving()) return TakeBack(turn);
    const Guid gameId = turn.Signal.GameId;
    const Promise<GamePtr> download = ports::GameByTurnstepDownloader::Instance().GetGame(gameId);
    MessageManager::Instance().LastTurn = TurnOnItsWay{gameId, download};
    WaitForPlatform(download, Translate("Generic/SendingTurn"), gameId)
        .Done([=](const GamePtr& there) {
            if (!turn.IsOnScreen()) return TakeBack(turn);
            if (IsMissing(turn, *there)) return Send(turn);
            if (HasArrived(turn, *there)) ShowNotice(Translate("Notifications/TurnArrived"));
            Lifecycle::DisplayReloadGame(there, false);
            turn.End.Reject();
        })
        .Fail([=] {
            AskWhetherToSendAgain(turn);
            // The game may be gone.
            PushedNews::AskForMessages(gameId, turn.PlayedIn->MetaGameInfos.CurrentMessageSequence + 1);
        });
}

/// Notes the number of the platform's last message. Loads the game anew if moves of other players are missing here, or
/// if the game was opened again without this turn.
void NoteNumber(const SentTurn& turn, int lastMessage) {
    if (GameHolder::Instance().CurrentGameGuid() != turn.Signal.GameId) return;
    int& current = turn.PlayedIn->MetaGameInfos.CurrentMessageSequence;
    const int withThisTurn = current + static_cast<int>(turn.Signal.Signals->size()) + 1;
    const bool isOpenedAgain = !GameHolder::IsOnScreen(turn.PlayedIn);
    const GameData& played = *GameHolder::PlayedGameOrNull();
    if (lastMessage > (isOpenedAgain ? played.Data->MetaGameInfos.CurrentMessageSequence : withThisTurn)) {
        if (isOpenedAgain) ShowNotice(Translate("Notifications/TurnArrived"));
        MessageManager::Instance().LoadAnew();
    }
    current = std::max(current, lastMessage);
}

/// Offers to load the game anew after the platform has refused the turn twice.
void OfferToLoadAnew(const SentTurn& turn) {
    AskAboutTurn("Specific/TurnRefused", turn, [=] {
        MessageManager::Instance().LoadAnew();
        turn.End.Reject();
    });
}

void Send(const SentTurn& turn) {
    const auto fail = [=](const GameCommandReplySignal& reply, bool isRefused) {
        Db::LogWarning("The platform has not taken the turn: " + reply.Error.value_or(""));
        if (!isRefused) return AskWhetherToSendAgain(turn);
        turn.IsLastTry ? OfferToLoadAnew(turn) : SendAgain(turn.OnceMore());
    };
    const Promise<GameCommandReplySignal> answer = ports::Platform::Instance().Call(GameCalls::EndTurn, turn.Signal);
    MessageManager::Instance().LastTurn = TurnOnItsWay{turn.Signal.GameId, answer};
    MessageManager::Instance().AwaitsTimesOf = turn.PlayedIn;
    WaitForPlatform(answer, Translate("Generic/SendingTurn"), turn.Signal.GameId)
        .Done([=](const GameCommandReplySignal& reply) {
            if (!reply.Error.value_or("").empty()) return fail(reply, true);
            NoteNumber(turn, reply.CurrentMessageSequence);
            turn.End.Resolve();
        })
        .Fail([=](const GameCommandReplySignal& reply) { fail(reply, ports::Platform::Instance().HasRefused(reply)); });
}

/// Sends all answers of the turn to the platform.
Promise<> SendTurn(const GamePtr& game) {
    MessageManager& port = MessageManager::Instance();
    std::vector<AnswerPtr>& queued = port.QueuedServerMessages;
    std::erase_if(queued, [&](const AnswerPtr& answer) { return answer->GameId != game->Id; });
    SentTurn turn{.Signal = EndTurnSignal(std::exchange(queued, {})), .PlayedIn = game, .Account = OwnId(), .End = {}};
    turn.Signal.GameId = game->Id;
    // Nobody here may know yet that the user has played the turn on another device.
    turn.IsHeldBack = !ports::Platform::Instance().IsOnline() || !port.CaughtUp.IsResolved();
    const bool mayBeThere = port.IsTurnUncertain(game->Id) || turn.IsHeldBack;
    port.LastTurn = TurnOnItsWay{game->Id};
    turn.End.Always([gameId = game->Id] {
        MessageManager& sender = MessageManager::Instance();
        if (sender.IsSendingTurnOf(gameId)) sender.LastTurn = {};
    });
    mayBeThere ? SendAgain(turn) : Send(turn);
    return turn.End;
}

}  // namespace

Promise<> RequestEndTurnCommand::BringIn(GameData& game) {
    StopThinking(PlayerId);
    const Guid gameId = game.Data->Id;
    // A turn that isn't over on this device must not end on the platform.
    const bool isSent = !game.IsLocal && Contains(game.Data->AwaitingEndTurnFromPlayers, PlayerId);
    const Promise<> sent = isSent ? SendTurn(game.Data) : Resolved();
    // The end of the turn is queued before the platform replies, because the next player's moves may come sooner.
    BringIntoGame(PlayerId, std::make_shared<RequestEndTurnSignal>(gameId), sent);
    return sent;
}

// Bringing answers into the game

Promise<> DisplayRequestCommand::BringIn(GameData& game) {
    if (Sent.IsRejected()) return Resolved();
    const GamePtr played = game.Data;
    MessageManager& port = MessageManager::Instance();
    const std::size_t displays = Dispatcher::Instance().QueuedDisplays().size();
    try {
        AnswerOrRestore(*played, [&] { GiveAnswer(*played, PlayerId, *Given, port); });
    } catch (...) {
        Dispatcher::Instance().KeepDisplays(displays);
        std::erase(port.QueuedServerMessages, Given);
        ports::AIHolder::Instance().AnswerRefused(PlayerId);
        IsNews ? port.LoadAnew() : port.AskAgain();
        throw;
    }
    // The answer may have led to a question, which would hold them up.
    if (const CommandPtr times = game.WaitingTimes.lock()) times->Execute();
    return Resolved();
}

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
