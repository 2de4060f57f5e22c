#include "client/menu/lobby/RankedGamesManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/NewGame.h"
#include "client/ports/menu/Options.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/ports/online/ServerTime.h"
#include "client/stage/FrameLoop.h"

#include <QGuiApplication>

namespace ulvar {

namespace {

constexpr int MostGames = 5;
/// A game with turns of an hour or more doesn't open by itself, because the player has enough time.
constexpr int ShortestPatientTurn = 60;
constexpr double SecondsUntilCounted = 1;
constexpr double SecondsBeforeTestsJoin = 2;

/// Announces a change of the queue. The next announcement of a turn, such as that of the found game, takes its place.
void Announce(const char* term) { ports::NotificationsManager::Instance().NewAnnouncement(Translate(term)); }

std::string OwnGame() { return ParameterHolder::Prefix.toStdString(); }

int CountOf(const std::optional<MatchMakingQueueRequest>& request) {
    return request ? static_cast<int>(request->RequestedGamesCount) : 0;
}

void TellOfStart(const Guid& gameId) {
    ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/GameStarted"), [gameId] {
        GameHolder::Instance().CurrentGameGuid().IsEmpty() ? ports::MenuScreenManager::Instance().RunningClicked(gameId)
                                                           : PushedNews::GoToGame(gameId);
    });
}

}  // namespace

RankedGamesManager::RankedGamesManager() {
    games_.MaxValue = MostGames;
    connect(&games_, &Counter::valueChanged, this, [this] {
        ports::SoundManager::Instance().Play("AlterToggle");
        Q_EMIT changed();
    });
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, &RankedGamesManager::FollowWindow);
    connect(qGuiApp, &QCoreApplication::aboutToQuit, this, [this] { FollowWindow(Qt::ApplicationInactive); });

    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<MatchMakingQueueJoinedStreamMessage>(this, [this](const auto& message) {
        ports::ServerTimeHolder::Instance().SetTime(message.ServerTime);
        UpdateQueues();
    });
    messages.AddListener<MatchMakedGameCreatedStreamMessage>(this,
                                                             [this](const auto& message) { HearOfGame(message); });
    messages.AddListener<MatchmakingCanceledStreamMessage>(this, [](const auto& message) {
        if (message.Prefix != OwnGame()) return;
        ports::YesNoActionPanelManager::Instance().Hide();
        ShowMessage(Translate("Notifications/NotificationOtherCanceled"));
    });
    messages.AddListener<StartGameStreamMessage>(this, [this](const auto& message) { HearOfStart(message); });
    messages.AddListener<ports::LineIsBack>(this, [this](const auto&) { UpdateQueues(); });
    messages.AddListener<ports::SignedOut>(this, [this](const auto&) {
        tweener_.Exit();
        Know({});
        toldGames_.clear();
        oldGames_.reset();
    });
}

// The queue, as the platform knows it

Promise<RankedGamesManager::Wishes> RankedGamesManager::Ask() {
    const Deferred<Wishes> answer;
    question_.Begin();
    answer.Done(question_, [this](const Wishes& wishes) { Know(wishes); });
    ports::Platform::Instance()
        .Call(MatchMakingCalls::MatchMakingRequestInfo, StringSignal(OwnGame()))
        .Done([answer](const MatchMakingRequestInfoSignal& reply) {
            answer.Resolve({CountOf(reply.MatchMakingQueueRequest), CountOf(reply.FastQueueMatchMakingRequest) > 0});
        })
        .Fail([answer] { answer.Reject(); });
    return answer;
}

void RankedGamesManager::UpdateQueues() {
    const bool isSignedIn = ports::HalvexIdentityManager::Instance().CheckAccessTokenValid();
    if (isSignedIn || ports::Platform::Instance().IsOnline()) {
        Ask();
    } else {
        Know({});
    }
}

/// From the press on the user counts as waiting for a fast game, because the platform may let the user wait before its
/// answer is here. Answers to earlier questions know nothing of it.
void RankedGamesManager::ExpectFastGame(bool isWaiting) {
    question_.Begin();
    wish_.Begin();
    known_.IsFast = isWaiting;
    if (isWaiting) leaving_.Begin();
}

void RankedGamesManager::Know(const Wishes& wishes) {
    if (tweener_.IsOpen()) {
        // What the user has changed in the dialog stays.
        games_.SetValueWithoutNotify(games_.Value() + wishes.Games - known_.Games);
        if (wishes.IsFast != known_.IsFast) wantsFast_ = wishes.IsFast;
    }
    known_ = wishes;
    ports::RankedQueue::Instance().SetWaiting(wishes.Games, wishes.IsFast);
    Q_EMIT changed();
}

// The dialog

void RankedGamesManager::open() { ports::MenuScreenManager::Instance().LaunchMatchmaker(false); }

void RankedGamesManager::Init(bool automatic) {
    ports::ParentalLockManager::InitIfOn([this, automatic] {
        const Promise<Wishes> answer = Ask();
        CoverUntil(answer)
            .Done(this, [=, this](const Wishes& wishes) { automatic ? PlayOneByItself(wishes) : Show(wishes); })
            .Fail(this, [answer] {
                if (answer.IsRejected()) ShowNotice(Translate("RankedGames/NotLoaded"));
            });
    });
}

void RankedGamesManager::Show(const Wishes& wishes) {
    // Another answer may be on its way. What it changes counts from here.
    Know(wishes);
    games_.SetValueWithoutNotify(wishes.Games);
    wantsFast_ = wishes.IsFast;
    Q_EMIT changed();
    tweener_.Enter();
}

void RankedGamesManager::PlayOneByItself(const Wishes& wishes) {
    if (wishes.Games == 1) return;
    FrameLoop::Instance().After(SecondsBeforeTestsJoin, this, [this] {
        games_.SetValueWithoutNotify(1);
        submit();
    });
}

QString RankedGamesManager::Commit() const {
    const int games = games_.Value();
    if (games == 0 && wantsFast_) return Translate("RankedGames/WaitForFast");
    if (games == 0 && CanCommit()) return Translate("RankedGames/Stop");
    return TranslateCounted("RankedGames/WaitFor", games);
}

bool RankedGamesManager::CanCommit() const {
    return games_.Value() > 0 || wantsFast_ || known_.Games > 0 || known_.IsFast;
}

void RankedGamesManager::chooseFast(bool wanted) {
    wantsFast_ = wanted;
    Q_EMIT changed();
}

void RankedGamesManager::submit() {
    tweener_.Exit();
    const int games = games_.Value();
    const bool isFast = wantsFast_;
    ExpectFastGame(isFast);
    ports::Platform& platform = ports::Platform::Instance();
    JoinQueueSignal join;
    join.GameRequestCount = games;
    CancelMatchMakingSignal leave;
    leave.GamePrefix = OwnGame();
    const auto tell = [=](bool isNoted) {
        if (!isNoted) return ShowNotice(Translate("RankedGames/NotChanged"));
        Announce(isFast      ? "Notifications/FastQueueJoined"
                 : games > 0 ? "Notifications/MatchmakingJoined"
                             : "Notifications/MatchmakingCanceled");
    };
    const std::size_t toldBefore = toldGames_.size();
    WhenAllEnd({platform.Call(MatchMakingCalls::FastQueue, BoolSignal(isFast)),
                games > 0 ? platform.Call(MatchMakingCalls::JoinQueue, join)
                          : platform.Call(MatchMakingCalls::CancelMatchMaking, leave)})
        .Fail(wish_,
              [=, this] {
                  // Only the answers may have been lost, so the platform is asked what it knows.
                  const auto fail = [] { ShowNotice(Translate("RankedGames/NotLoaded")); };
                  Ask().Fail(wish_, fail).Done(wish_, [=, this](const Wishes& now) {
                      ports::OnlinePlayManager& list = ports::OnlinePlayManager::Instance();
                      list.Update();
                      list.Loading().Fail(wish_, fail).Done(wish_, [=, this] {
                          // The user has been told of a game that was found meanwhile, and no longer waits for it.
                          const bool isNoted = now == Wishes{games, isFast};
                          if (isNoted || toldGames_.size() == toldBefore) tell(isNoted);
                      });
                  });
              })
        .Done(wish_, [=, this] {
            Ask().Fail(wish_, [=] { tell(true); }).Done(wish_, [=](const Wishes& now) {
                // If a game was found at once, the user no longer waits, and is told of the game instead.
                if (isFast ? now.IsFast : games > 0 ? now.Games > 0 : true) tell(true);
            });
        });
}

Promise<> RankedGamesManager::SetFastQueue(bool isWaiting) {
    tweener_.Exit();
    ExpectFastGame(isWaiting);
    return ports::Platform::Instance()
        .Call(MatchMakingCalls::FastQueue, BoolSignal(isWaiting))
        .Fail([] { ShowNotice(Translate("RankedGames/NotChanged")); })
        .Always(Anywhere(), [this] { UpdateQueues(); });
}

void RankedGamesManager::FollowWindow(Qt::ApplicationState state) {
    if (state == Qt::ApplicationActive) {
        if (std::exchange(hasLeftFastQueue_, false)) ShowNotice(Translate("RankedGames/FastQueueLeft"));
        return;
    }
    if (!known_.IsFast && !ports::Platform::Instance().IsOnline()) return;
    hasLeftFastQueue_ = hasLeftFastQueue_ || known_.IsFast;
    ports::Platform::Instance().Report(MatchMakingCalls::FastQueue, BoolSignal(false), leaving_);
    UpdateQueues();
}

// Games that the platform has found

void RankedGamesManager::HearOfGame(const MatchMakedGameCreatedStreamMessage& message) {
    if (message.Prefix != OwnGame()) return;
    UpdateQueues();
    ports::OnlinePlayManager::Instance().Update();
    const bool isTest = ports::MenuScreenManager::Instance().AutoMatchMake();
    if (!message.FastQueue && message.TurnTimeInMinutes >= ShortestPatientTurn && !isTest) return;
    const bool isTold = !toldGames_.insert(message.GameId).second;
    const auto tell = [gameId = message.GameId, isTold] {
        if (!isTold) TellOfStart(gameId);
    };
    const bool hasBegunTurn = ports::GameScreen().HasBegunTurn();
    // An open question may be about the begun turn, so the one whether to leave it doesn't take its place.
    if (hasBegunTurn && ports::YesNoActionPanelManager::Instance().Active()) return tell();
    // The user needs to know for what to leave the turn.
    if (hasBegunTurn) Announce("Notifications/GameStarted");
    // A user who ends the turn first finds the game there later.
    PushedNews::GoToGame(message.GameId).Fail(Anywhere(), tell);
}

void RankedGamesManager::HearOfList(const std::vector<CompactGame>& running) {
    if (!oldGames_) {
        oldGames_.emplace();
        for (const CompactGame& game : running) oldGames_->insert(game.Id);
    }
    for (const CompactGame& game : running) {
        const bool isKnown = oldGames_->contains(game.Id) || toldGames_.contains(game.Id);
        // The message was lost together with the connection.
        if (game.GameType == GameType::Ranked && !game.GameEnded && !isKnown)
            ports::LPManager::Instance().HandleMessage(StartGameStreamMessage(game.Id, OwnGame()), false);
    }
}

void RankedGamesManager::HearOfStart(const StartGameStreamMessage& message) {
    if (message.Prefix != OwnGame()) return;
    const Guid gameId = message.GameId;
    const bool isTold = !toldGames_.insert(gameId).second;
    FrameLoop::Instance().After(SecondsUntilCounted, this, [this, gameId] {
        ports::OnlinePlayManager::Instance().Mark(gameId);
        ports::OnlinePlayManager::Instance().Update();
        UpdateQueues();
    });
    if (isTold || ports::LobbysManager::Instance().HasToldOf(gameId)) return;
    TellOfStart(gameId);
}

}  // namespace ulvar
