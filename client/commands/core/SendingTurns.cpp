#include "client/commands/core/SendingTurns.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/core/WaitForPlatform.h"
#include "client/commands/push/PushedNews.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/Calls.h"
#include "rules/protocol/AnswerMessages.h"
#include "rules/protocol/AnswerSignals.h"
#include "rules/protocol/GameMessages.h"

#include <algorithm>

namespace ulvar {

namespace {

/// How long the program waits for the line, or for a user who doesn't answer, before it tries to send a turn again.
constexpr double SecondsBetweenTries = 30;

struct SentTurn {
    EndTurnSignal Signal;
    GamePtr PlayedIn;
    /// The account that has played the turn. No other one may send it, because that could be awaited in the same game.
    Guid Account;
    /// Gone once another turn of the game is sent. The user has played this one anew then, and only the other counts.
    QPointer<const QObject> Sending;
    Deferred<> End;
    bool IsLastTry = false;

    /// The same turn after a refusal, which may only have been trouble. A second refusal is the platform's last word.
    SentTurn OnceMore() const { return {Signal, PlayedIn, Account, Sending, End, true}; }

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

using Choice = std::variant<std::monostate, std::vector<Enumerated>, bool, int, std::vector<int>>;

template <class Answer>
const Answer* OwnAnswer(const HalvexBaseSignal& signal) {
    return dynamic_cast<const Answer*>(&signal);
}

template <class Answer>
const Answer* OwnAnswer(const HalvexMessageBase& message) {
    const auto* answer = dynamic_cast<const Answer*>(&message);
    return answer && answer->PlayerId == OwnId() ? answer : nullptr;
}

/// What the user has chosen, in an answer to the platform or in the platform's message about it.
template <class EnumList, class Boolean, class Integer, class IntegerList>
Choice ChoiceIn(const auto& record) {
    if (const auto* answer = OwnAnswer<EnumList>(record)) return answer->EnumeratedActions.value();
    if (const auto* answer = OwnAnswer<Boolean>(record)) return answer->Boolean;
    if (const auto* answer = OwnAnswer<Integer>(record)) return answer->Integer;
    if (const auto* answer = OwnAnswer<IntegerList>(record)) return answer->List.value();
    return {};
}

/// The user's choices in the turn that the platform has in place of this one. Nothing if it has no end of the user's
/// turn that isn't known here.
std::optional<std::vector<Choice>> TurnThere(const SentTurn& turn, const Game& there) {
    if (!IsOwnSeat(there) || !there.TurnSteps) return {};
    std::vector<Choice> choices;
    for (const TurnStep& step : *there.TurnSteps) {
        for (const auto& message : step.Actions) {
            if (message->GameMessageNumber <= turn.PlayedIn->MetaGameInfos.CurrentMessageSequence) continue;
            if (OwnAnswer<NotifyEndTurnMessage>(*message)) return choices;
            const Choice choice = ChoiceIn<RequestCompleteEnumListMessage, RequestCompleteBooleanMessage,
                                           RequestCompleteIntegerMessage, RequestCompleteIntegerListMessage>(*message);
            if (choice.index() > 0) choices.push_back(choice);
        }
    }
    return {};
}

bool HasArrived(const SentTurn& turn, const Game& there) { return TurnThere(turn, there).has_value(); }

/// Whether the platform has another turn in place of this one, such as one that was played on another device.
bool IsReplaced(const SentTurn& turn, const Game& there) {
    std::vector<Choice> choices;
    for (const AnswerPtr& answer : *turn.Signal.Signals) {
        choices.push_back(ChoiceIn<RequestCompleteEnumListSignal, RequestCompleteBooleanSignal,
                                   RequestCompleteIntegerSignal, RequestCompleteIntegerListSignal>(*answer));
    }
    return TurnThere(turn, there).value_or(choices) != choices;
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
    if (!turn.Sending) return;
    const Guid gameId = turn.Signal.GameId;
    if (!end.IsFulfilled()) {
        MessageManager& port = MessageManager::Instance();
        if (!std::holds_alternative<TurnOnItsWay>(port.LastTurn)) port.LastTurn = TurnOnItsWay{gameId, end};
        end.Always(turn.Sending, [gameId] {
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
            FrameLoop::Instance().After(SecondsBetweenTries, turn.Sending, [=] { SendBehind(turn, end); });
        }
        tell();
    };
    // Whoever waits for this turn waits for the one that was played anew from then on.
    const auto giveWay = [=] {
        if (!turn.Sending) end.Resolve();
    };
    ports::GameByTurnstepDownloader::Instance()
        .GetGame(gameId)
        .Always(giveWay)
        .Fail(turn.Sending, fail)
        .Done(turn.Sending, [=](const GamePtr& there) {
            if (!IsMissing(turn, *there)) {
                // A user who has been told that the turn may be lost may have played it anew since.
                if (!end.IsRejected() && IsReplaced(turn, *there)) ShowNotice(Translate("Notifications/TurnReplaced"));
                return void(end.Resolve());
            }
            if (IsSeen(gameId)) return tell();
            ports::Platform::Instance()
                .Call(GameCalls::EndTurn, turn.Signal)
                .Always(giveWay)
                .Fail(turn.Sending, fail)
                .Done(turn.Sending, [=](const GameCommandReplySignal& reply) {
                    if (!reply.Error.value_or("").empty()) return fail();
                    NoteNumber(turn, reply.CurrentMessageSequence);
                    ports::OnlinePlayManager::Instance().UpdateGame(gameId);
                    end.Resolve();
                });
        });
}

/// Lets the turn go on, if the user still sees it. Its answers are sent when it ends the next time. Behind a user who
/// has left the game or is leaving it, the turn is sent again.
void TakeBackOrSendBehind(const SentTurn& turn) {
    if (turn.IsOnScreen()) {
        MessageManager& port = MessageManager::Instance();
        port.LastTurn = TurnTakenBack{turn.Signal.GameId};
        std::vector<AnswerPtr>& unsent = GameHolder::Instance().CurrentGame().Unsent;
        unsent.insert(unsent.begin(), turn.Signal.Signals->begin(), turn.Signal.Signals->end());
        port.AskAgain();
    }
    turn.End.Reject();
    if (!GameHolder::IsOnScreen(turn.PlayedIn) || IsLeaving()) SendBehind(turn);
}

Promise<> AskAboutTurn(const char* question, const SentTurn& turn, const std::function<void()>& onYes) {
    if (!turn.IsOnScreen() || IsLeaving()) return TakeBackOrSendBehind(turn), Rejected();
    return ports::YesNoActionPanelManager::Instance().Show({Translate(question)}).Always([=](bool yes) {
        if (!yes || !turn.IsOnScreen()) return TakeBackOrSendBehind(turn);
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
    if (!turn.IsOnScreen() || IsLeaving()) return TakeBackOrSendBehind(turn);
    const Guid gameId = turn.Signal.GameId;
    const Promise<GamePtr> download = ports::GameByTurnstepDownloader::Instance().GetGame(gameId);
    MessageManager::Instance().LastTurn = TurnOnItsWay{gameId, download};
    WaitForPlatform(download, Translate("Generic/SendingTurn"), gameId)
        .Done([=](const GamePtr& there) {
            if (!turn.IsOnScreen()) return TakeBackOrSendBehind(turn);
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

}  // namespace

Promise<> SendTurn(GameData& game) {
    MessageManager& port = MessageManager::Instance();
    const Guid gameId = game.Data->Id;
    Visit& sending = port.Sendings[gameId];
    sending.Begin();
    SentTurn turn{.Signal = EndTurnSignal(std::exchange(game.Unsent, {})),
                  .PlayedIn = game.Data,
                  .Account = OwnId(),
                  .Sending = {sending},
                  .End = {}};
    turn.Signal.GameId = gameId;
    // Nobody here may know yet that the user has played the turn on another device.
    const bool isHeldBack = !ports::Platform::Instance().IsOnline() || !port.CaughtUp.IsResolved();
    const bool mayBeThere = port.IsTurnUncertain(gameId) || isHeldBack;
    port.LastTurn = TurnOnItsWay{gameId};
    turn.End.Always(sending, [gameId] {
        MessageManager& sender = MessageManager::Instance();
        if (sender.IsSendingTurnOf(gameId)) sender.LastTurn = {};
    });
    mayBeThere ? SendAgain(turn) : Send(turn);
    return turn.End;
}

}  // namespace ulvar
