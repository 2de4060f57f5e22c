/*
 * Plays online games over an unreliable connection and compares the game here with the one of the
 * host. Turns go out through Connection, which loses some calls or replies, and the host's pushes
 * come back through Receive, which keeps them in order by their number. Play drives both sides
 * frame by frame: it lets messages in, lets the others move, and answers or takes back for the
 * person. The two games are compared only when nothing is moving and nothing is unsent.
 */
#include "client/commands/core/Lifecycle.h"
#include "client/game/screen/MainGameScreenManager.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "rules/engine/RecordedGame.h"
#include "rules/protocol/Messages.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/RandomPerson.h"
#include "tests/support/platform/OnlineTable.h"

#include <QLoggingCategory>

namespace ulvar {
namespace {

/// A person plays online against another one and the computer, and takes moves back. Calls of the platform fail, or
/// only their replies get lost.
class OnlinePlayTest : public GameTest {
protected:
    // Each of the many failures is logged.
    OnlinePlayTest() { QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false")); }
    // Filter rules hold for the whole process, so they are reset for the tests that follow.
    ~OnlinePlayTest() override { QLoggingCategory::setFilterRules({}); }

    struct Connection : PlatformStandIn, ports::GameByTurnstepDownloader {
        explicit Connection(OnlinePlayTest& owner) : test(owner) {
            On(GameCalls::EndTurn, [this](const EndTurnSignal& signal) {
                Deferred<GameCommandReplySignal> reply;
                FrameLoop::Instance().After(0.05, nullptr, [=, this] { Take(signal, reply); });
                return reply;
            });
            On(GameCalls::RequestGameMessages, [this](const IntegerSignal& first) {
                // The messages do not come with the reply; the host pushes them, and Receive picks
                // them up.
                test.Host().RequestGameMessages(test.me, static_cast<int>(first.Integer));
                return Resolved(EmptySignal());
            });
        }
        // A fate of 0 loses the call before the host sees it. With 1 the host has taken the turn,
        // yet the client hears of a timeout and must not play it twice. Other values deliver the
        // host's answer, which is a rejection if it throws.
        void Take(const EndTurnSignal& turn, const Deferred<GameCommandReplySignal>& reply) {
            const int fate = test.luck.Next(10);
            GameCommandReplySignal signal;
            signal.Error = "Timeout";
            if (fate == 0) return void(reply.Reject(signal));
            try {
                signal.CurrentMessageSequence = test.Host().EndTurn(test.me, *turn.Signals);
                signal.Error.reset();
            } catch (const std::exception& error) {
                signal.Error = error.what();
                return void(reply.Reject(signal));
            }
            if (fate == 1) signal.Error = "Timeout";
            fate == 1 ? reply.Reject(signal) : reply.Resolve(signal);
        }
        Promise<GamePtr> GetGame(const Guid&) override {
            Deferred<GamePtr> loaded;
            downloads++;
            timesLoaded++;
            // The game is copied now and delivered later, while the others play on below. What
            // arrives may thus be out of date, and the missing messages have to be fetched.
            FrameLoop::Instance().After(0.05, nullptr, [=, this, sent = test.Download()] {
                downloads--;
                loaded.Resolve(sent);
            });
            test.LetOthersPlay();
            return loaded;
        }
        int downloads = 0;
        int timesLoaded = 0;
        OnlinePlayTest& test;
    };
    struct Dialog : ports::YesNoActionPanelManager {
        // Alternates, beginning with yes, so that both answers get their turn.
        Promise<bool> Show(const Question&) override { return Resolved(yes = !yes); }
        bool yes = false;
    };
    struct Account : ports::HalvexIdentityManager {
        Guid HalvexId() const override { return Creator().Id; }
    };

    HostedGame& Host() { return table->host; }
    GamePtr Download() { return std::make_shared<Game>(RebuildGame(Host().Stored(), PlatformTime)); }

    /// Takes what the platform pushes, each message once and in order.
    void Receive() {
        for (const HostedGame::Push& push : Host().TakePushes()) {
            if (push.Receiver != me) {
                table->ClientOf(push.Receiver).Receive(push.Message);
                continue;
            }
            const auto message = MessageFromJson(push.Message);
            if (message->GameMessageNumber) {
                int& current = games.CurrentGame().Data->MetaGameInfos.CurrentMessageSequence;
                // At 5, message 6 is taken and a repeated 5 is dropped. An 8 is dropped too, but
                // asks the host for everything from 6 on.
                if (*message->GameMessageNumber != current + 1) {
                    if (*message->GameMessageNumber > current) Host().RequestGameMessages(me, current + 1);
                    continue;
                }
                // Counted before the message is handled, since handling may put another game in
                // place of the one that the reference belongs to.
                current++;
            }
            messages.HandleMessage(*message, false);
        }
    }

    void LetOthersPlay() {
        // If the computer has made a turn, that is all for this call; otherwise the awaited
        // clients play, except for the person under test.
        if (Host().State().MetaGameInfos.GameEnded || Host().PlayComputerTurn()) return;
        for (const auto& client : table->clients)
            if (client->Account() != me && client->IsAwaited()) client->PlayTurn();
    }

    /// Nothing moves, and nothing covers the game.
    bool IsAtRest() const {
        return !screen.Reloading() && dispatcher.AreQueuesEmpty() && !dispatcher.IsRequestRunning() &&
               connection.downloads == 0;
    }

    void Play(int seed) {
        table = std::make_unique<Table>(2, seed % 3, seed);
        me = Creator().Id;
        luck = SubtractiveRandom(seed);
        Prefs().SetInt("WatchReplay", seed % 2);
        games.SetCurrentGameGuid(Guid::Empty);
        // This first download does not go through GetGame, so timesLoaded counts only those that
        // the client asks for itself.
        Lifecycle::DisplayReloadGame(games.SetGame(Download()).Data, false);
        loop.RunFor(0.1);
        for (int frame = 0; !games.CurrentGame().Data->MetaGameInfos.GameEnded; ++frame) {
            ASSERT_LT(frame, 20'000) << "the game stands still";
            loop.RunFrame();
            if (luck.Next(4) == 0) Receive();
            const Game& here = *games.CurrentGame().Data;
            const Game& there = Host().State();
            const bool isUpToDate =
                here.MetaGameInfos.CurrentMessageSequence == there.MetaGameInfos.CurrentMessageSequence;
            if (!IsAtRest()) continue;
            // With unsent moves the game here is ahead of the host, and with a lower number it is
            // behind; a difference would then mean nothing.
            if (isUpToDate && games.CurrentGame().Unsent.empty()) {
                ASSERT_TRUE(LooksTheSame(here, there)) << "frame " << frame;
                timesCompared++;
            }
            // The others may not have heard of the end.
            if (luck.Next(3) == 0) LetOthersPlay();
            const Guid opponent = table->clients.back()->Account();
            const bool givesUp = seed % 3 == 0 && there.CurrentRoundIndex == Game::LastRound && luck.Next(8) == 0;
            // The end is checked once more, as LetOthersPlay may just have brought it.
            if (givesUp && !there.MetaGameInfos.GameEnded) Host().Surrender(opponent);
            if (luck.Next(40) == 0) {
                // Must be read before the click, after which it may have changed. True counts as
                // 1, so only clicks with something to undo are counted.
                timesUndone += screen.CanUndo();
                screen.OnUndoClicked();
            } else {
                AnswerIfAwaited(me, luck.Next(1000));
            }
        }
        // Runs at least 100 frames, so that late pushes arrive even if everything is at rest at
        // once.
        for (int frame = 0; frame < 100 || !IsAtRest(); ++frame) {
            Receive();
            loop.RunFrame();
        }
        EXPECT_TRUE(LooksTheSame(*games.CurrentGame().Data, Host().State())) << "at the end";
    }

    std::unique_ptr<Table> table;
    Guid me;
    SubtractiveRandom luck{1};
    ports::MapViewController board;
    MainGameScreenManager screen{board};
    Connection connection{*this};
    Dialog dialog;
    Account account;
    int timesCompared = 0;
    int timesUndone = 0;
};

TEST_F(OnlinePlayTest, StaysTheSameGameHereAndThere) {
    for (int seed = 1; seed <= 30; ++seed) {
        SCOPED_TRACE(seed);
        // A failed ASSERT only leaves Play itself, so this stops the remaining seeds as well.
        ASSERT_NO_FATAL_FAILURE(Play(seed));
    }
    // Guards against a run that passes because hardly anything was compared, loaded again or taken
    // back.
    EXPECT_GT(timesCompared, 1000);
    EXPECT_GT(connection.timesLoaded, 30);
    EXPECT_GT(timesUndone, 30);
}

}  // namespace
}  // namespace ulvar
