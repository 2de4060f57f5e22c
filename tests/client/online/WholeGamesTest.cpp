/*
 * Plays online games between real clients and a platform that runs inside the test, and compares
 * the game a client holds with the one the platform keeps. The test over a bad line starts this
 * same program again as the second player and hands it what it needs through an environment
 * variable. Another test keeps the second player in its own process, to control exactly when a
 * message arrives. States are compared only at equal message sequence numbers, as a client may lag
 * behind.
 */
#include "client/ports/menu/Games.h"
#include "tests/client/online/OnlineSeat.h"
#include "tests/platform/PlatformServer.h"
#include "tests/support/platform/OnlineClient.h"

#include <QLoggingCategory>
#include <QProcess>

namespace ulvar {
namespace {

/// Two people, each with a client in a process of its own, play against two computers. The platform is in the first.
class WholeGamesTest : public OnlineSeat {
protected:
    // Each of the many failures is logged.
    WholeGamesTest() { QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false")); }
    // The filter rules hold for the whole process, so they are reset for the tests that follow.
    ~WholeGamesTest() override { QLoggingCategory::setFilterRules({}); }
};

TEST_F(WholeGamesTest, StayTheSameOverABadLine) {
    PlatformServer platform;
    platform.MillisecondsBetweenPings = 20;  // The clients' time runs fast.
    const auto signedIn = [&](const char* name) {
        const Guid id = platform.People.Register(QString(name) + "@example.org", name, name)->Profile.HalvexId;
        return std::pair(id, QString(platform.People.Issue(id, QDateTime::currentSecsSinceEpoch())));
    };
    const auto [ann, annsToken] = signedIn("Ann");
    const auto [ben, bensToken] = signedIn("Ben");
    SignIn(platform.HubUrl(), ann, annsToken);

    int timesCompared = 0;
    for (int seed = 1; seed <= 2; ++seed) {
        SCOPED_TRACE(seed);
        CustomGameDescription request = RequestFor(2, 2, seed);
        request.Invitees->front().HalvexAccountID = ben;
        HostedGame& host = platform.Games.StartCustomGame({.Id = ann, .Name = "Ann"}, request);
        platform.GoOnWith(host);
        platform.Faults = {.Lost = 5, .Doubled = 5, .Mixed = 5, .Cut = 4, .Milliseconds = 3};

        QProcess guest;
        guest.setProcessChannelMode(QProcess::ForwardedChannels);
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        // Guest splits this at the spaces and reads the hub's address, Ben's id, his token and the
        // game's id in this order, so no value may contain a space.
        environment.insert("GUEST", QStringList{platform.HubUrl(), QString::fromStdString(ben.ToString()), bensToken,
                                                QString::fromStdString(host.State().Id.ToString())}
                                        .join(' '));
        // With the sharding variables inherited, the child might leave Guest to another shard, run
        // nothing and still report success.
        environment.remove("GTEST_TOTAL_SHARDS");
        environment.remove("GTEST_SHARD_INDEX");
        guest.setProcessEnvironment(environment);
        guest.start(QCoreApplication::applicationFilePath(),
                    {"--gtest_brief=1", "--gtest_filter=WholeGamesTest.Guest"});

        // A failed ASSERT in here ends only this callback, not the test.
        Play(host.State().Id, [&](const Game& here) {
            const Game& there = host.State();
            if (here.MetaGameInfos.CurrentMessageSequence != there.MetaGameInfos.CurrentMessageSequence) return;
            ASSERT_TRUE(LooksTheSame(here, there));
            ++timesCompared;
        });
        Leave();
        // The platform lives in this process, so the test must not end before the guest has
        // finished its game.
        ASSERT_TRUE(Until([&] { return guest.state() == QProcess::NotRunning; }, 100'000));
        // Failed expectations in the other process show up here only as an exit code other than 0.
        ASSERT_EQ(guest.exitCode(), 0);
    }
    // Without this the test would also pass if the sequence numbers never matched and nothing was
    // compared.
    EXPECT_GT(timesCompared, 100);
}

TEST_F(WholeGamesTest, TheMenuCountsAGameThatWasLeftDuringTheOthersMoves) {
    PlatformServer platform;
    const auto signUp = [&](const char* name) {
        return platform.People.Register(QString(name) + "@example.org", name, name)->Profile.HalvexId;
    };
    const Guid ann = signUp("Ann"), ben = signUp("Ben");
    SignIn(platform.HubUrl(), ann, platform.People.Issue(ann, QDateTime::currentSecsSinceEpoch()));
    // Notes that the menu was told of a change in a game.
    struct Badge : ports::OnlinePlayManager {
        void UpdateGame(const Guid&) override { isUpdated = true; }
        bool isUpdated = false;
    } badge;
    CustomGameDescription request = RequestFor(2, 0, 1);
    request.Invitees->front().HalvexAccountID = ben;
    HostedGame& host = platform.Games.StartCustomGame({.Id = ann, .Name = "Ann"}, request);
    OnlineClient guest(ben, host, 1);
    platform.OnPush = [&](const Guid& account, const std::string& message) {
        if (account == ben) guest.Receive(message);
    };
    const auto playGuest = [&] {
        guest.PlayTurn();
        platform.GoOnWith(host);
    };

    // During the set-up Ben has two turns in a row. Ann is on her way out when the first one arrives.
    Open(host.State().Id);
    // Ann answers when it is her turn. Before Ben plays, playback is paused so that his messages
    // stay in the queue. If he is not awaited again afterwards, it was a single turn, so playback
    // resumes and the search goes on; otherwise the loop ends with playback still paused and his
    // second turn open.
    ASSERT_TRUE(Until([&] {
        if (games.CurrentGameOrNull() && IsAtRest()) AnswerIfAwaited(ann, ++decisions);
        if (!guest.IsAwaited() || !IsAtRest()) return false;
        dispatcher.SetMessagePlaybackPause(true);
        playGuest();
        if (!guest.IsAwaited()) dispatcher.SetMessagePlaybackPause(false);
        return guest.IsAwaited();
    }));
    ASSERT_TRUE(Until([this] { return !dispatcher.AreQueuesEmpty(); }));
    Leave();
    // Cleared after leaving, so that only Ben's second turn can set it.
    badge.isUpdated = false;
    playGuest();
    EXPECT_TRUE(Until([&] { return badge.isUpdated; }));
}

/// The other process, which nobody else has a game for. What it sees is compared with what the platform has recorded.
TEST_F(WholeGamesTest, Guest) {
    const QStringList values = qEnvironmentVariable("GUEST").split(' ');
    // In an ordinary run GUEST is not set, so the test ends here and passes.
    if (values.size() != 4) return;
    SignIn(values[0], Guid::Parse(values[1].toStdString()).value(), values[2]);
    const Guid gameId = Guid::Parse(values[3].toStdString()).value();
    int timesCompared = 0, frames = 0;
    Play(gameId, [&](const Game&) {
        // Asks the platform on the 50th call, the 100th and so on, not on each one.
        if (++frames % 50 != 0) return;
        hub.Call(GameCalls::GameAsTurnSteps, GuidSignal(gameId)).Done([&](const GameAsTurnStepsReplySignal& reply) {
            // The reply comes some time after the question. By then the game may have been left,
            // be in motion or hold moves that the platform has not got yet, and then there is
            // nothing fair to compare.
            if (!games.CurrentGameOrNull() || !IsAtRest() || !games.CurrentGame().Unsent.empty()) return;
            const Game& here = *games.CurrentGame().Data;
            const Game there = RebuildGame(reply.GameAsTurnSteps.value(), FrameLoop::UtcNow);
            if (here.MetaGameInfos.CurrentMessageSequence != there.MetaGameInfos.CurrentMessageSequence) return;
            EXPECT_TRUE(LooksTheSame(here, there));
            ++timesCompared;
        });
    });
    EXPECT_GT(timesCompared, 0);
}

}  // namespace
}  // namespace ulvar
