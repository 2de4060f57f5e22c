/*
 * Checks what finished games leave behind: statistics, rewards and the games still to be sent to
 * the platform. The tests hand games to a RewardsManager and then mostly read the folder again
 * through LocalResults or a second manager, so that what was saved counts and not what is held in
 * memory. The current account decides whose results are seen and sent, and a test can change it
 * between two calls. Damaged, locked or full storage is set up with real files in a temporary
 * folder.
 */
#include "client/core/ParameterHolder.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Profile.h"
#include "client/tutorial/scenarios/RewardsManager.h"
#include "client/tutorial/scenarios/Scenarios.h"
#include "tests/client/support/ClientTest.h"
#include "tests/client/support/FullDisk.h"
#include "tests/client/support/PlatformStandIn.h"

#include <QDir>
#include <QFileInfo>
#include <QTemporaryDir>

namespace ulvar {
namespace {

class RewardsTest : public ClientTest {
protected:
    // The account can be changed in the middle of a test, and the next question for it gets the
    // new one.
    struct Identity : ports::HalvexIdentityManager {
        Guid HalvexId() const override { return account; }
        Guid account{0, 1};
    };

    /// One person against computers of this name, by points.
    static GamePtr Finished(int persons, const char* computer, std::vector<int> computers) {
        // The first number is the person's points. The kind of computer is told by its name alone,
        // such as "Juno (Hard)".
        const auto game = std::make_shared<Game>();
        game->Id = Guid::NewGuid();
        game->MetaGameInfos.GameType = GameType::Local;
        const auto add = [&](const std::string& name, bool isAI, int points) {
            Player player;
            player.Id = Guid::NewGuid();
            player.Name = name;
            player.IsAI = isAI;
            player.ScoreDetail.TotalScore = points;
            // Copied before the call below, which moves the player away.
            const Guid id = player.Id;
            game->Players.Set(id, std::move(player));
        };
        add("Ada", false, persons);
        for (const int points : computers) add(computer, true, points);
        return game;
    }
    static GamePtr FinishedScenario(ChallengeType scenario, int level) {
        // By points the person leads 90 to 80, yet whether the scenario is won is told by the flag
        // given to ProcessGame.
        const GamePtr game = Finished(90, "Pip (Easy)", {80, 70});
        game->CurrentChallenge = scenario;
        game->CurrentChallengeStars = level;
        return game;
    }

    QStringList Earned(const RewardsManager&) {
        QStringList earned;
        // Read from the folder, so a reward counts here once it has been saved.
        for (const Reward& reward : LocalResults(folder.path()).Rewards) earned << QString::fromStdString(reward.Id);
        return earned;
    }

    QTemporaryDir folder;
    Identity identity;
};

TEST_F(RewardsTest, CountsGamesOfOnePersonAgainstComputersOfOneKind) {
    RewardsManager rewards(folder.path());
    // Level with the best computer at 80 points, and still counted as a win: it is the one in Won
    // below.
    rewards.ProcessGame(Finished(80, "Juno (Hard)", {80, 70}), false);
    const GamePtr lost = Finished(60, "Juno (Hard)", {80, 70});
    rewards.ProcessGame(lost, false);
    // The same game a second time must not count again, which its Id can tell.
    rewards.ProcessGame(lost, false);

    const GamePtr mixed = Finished(90, "Pip (Easy)", {80, 70});
    // With the first player turned into a computer as well, no person is left and the game is not
    // counted.
    mixed->Players.begin()->second.IsAI = true;
    rewards.ProcessGame(mixed, false);
    // The other person has won, but against no computer.
    const GamePtr givenUp = Finished(90, "Ben", {80});
    givenUp->Players.begin()->second.DroppedOut = true;
    // Swaps the roles: whoever dropped out is now run by the computer, and Ben, created as a
    // computer, becomes a person.
    for (auto& [id, player] : givenUp->Players) player.IsAI = player.DroppedOut;
    rewards.ProcessGame(givenUp, false);
    const GamePtr online = Finished(90, "Pip (Easy)", {80});
    online->MetaGameInfos.GameType = GameType::Casual;
    rewards.ProcessGame(online, false);

    const RewardsManager again(folder.path());
    ASSERT_EQ(again.Statistics().size(), 1u);
    const LocalAiStatistics record = again.Statistics().front();
    EXPECT_EQ(record.AiLevel, 2);
    EXPECT_EQ(record.AiCount, 2);
    EXPECT_EQ(record.Won, 1);
    EXPECT_EQ(record.Highscore, 80);
    // The win and the loss against Juno; the repeated game and the three others added nothing.
    EXPECT_EQ(LocalResults(folder.path()).PendingGames.size(), 2u);
}

TEST_F(RewardsTest, ScenariosRewardWinsAtSeveralLevels) {
    RewardsManager rewards(folder.path());
    rewards.ProcessGame(FinishedScenario(ChallengeType::RingWorld, 1), true);
    // Winning the same level twice counts as one level, and the lost game at level 2 adds none, so
    // nothing is earned yet.
    rewards.ProcessGame(FinishedScenario(ChallengeType::RingWorld, 1), true);
    rewards.ProcessGame(FinishedScenario(ChallengeType::RingWorld, 2), false);
    EXPECT_EQ(Earned(rewards), QStringList());
    rewards.ProcessGame(FinishedScenario(ChallengeType::RingWorld, 2), true);
    EXPECT_EQ(Earned(rewards), QStringList({"AvatarRingWorld", "avatars/ulvar_34"}));
    rewards.ProcessGame(FinishedScenario(ChallengeType::RingWorld, 3), true);
    rewards.ProcessGame(FinishedScenario(ChallengeType::RingWorld, 4), true);
    // After four levels there is one reward more, and the first two are not given again.
    EXPECT_EQ(Earned(rewards), QStringList({"AvatarRingWorld", "avatars/ulvar_34", "RingWorld"}));
    const LocalResults kept(folder.path());
    // Nothing has been sent, so what is waiting equals what was earned.
    EXPECT_TRUE(kept.PendingRewards == kept.Rewards && kept.Rewards.size() == 3);
    for (const char* name : {"rewards.json", "rewardsToSendToServer.json"}) {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        const QByteArray text = file.readAll();
        // Compares the raw text, which fixes the spelling and order of the keys, with "$type" at
        // the head of each entry.
        EXPECT_TRUE(text.startsWith(R"([{"$type":"AchievementReward","Type":0,"Id":"AvatarRingWorld")")) << name;
        EXPECT_TRUE(text.contains(R"({"$type":"AvatarElementReward","Type":1,"Id":"avatars/ulvar_34")")) << name;
    }

    for (const Scenario& scenario : Scenarios::All())
        for (const int level : {1, 2, 3, 4}) rewards.ProcessGame(FinishedScenario(scenario.Challenge, level), true);
    const QStringList all = Earned(rewards);
    // 47 in all: three for each scenario, as for RingWorld above, and five more, among them the
    // two named below. RingWorld is played again here without adding to the number.
    EXPECT_EQ(all.size(), 14 * 3 + 5);
    EXPECT_TRUE(all.contains("AvatarCollector") && all.contains("Unstoppable"));
}

TEST_F(RewardsTest, EachGameReachesThePlatformOnceAndForWhoeverPlayedIt) {
    {
        // Lives in its own block, so the three games reach the next manager through the files.
        RewardsManager offline(folder.path());
        for (const int points : {70, 80, 90}) offline.ProcessGame(Finished(points, "Pip (Easy)", {60}), false);
    }
    PlatformStandIn platform;
    platform.Accept(GameCalls::Achievements, GameCalls::InsertLocalAiStatistics, GameCalls::LocalAiStatistics,
                    GameCalls::UnlockAchievements, SocialCalls::GetAvailableAvatarElements,
                    SocialCalls::UnlockAvatarElements);
    std::vector<int> sent;
    std::vector<Deferred<EmptySignal>> replies;
    // The answers are kept open, so the test decides when each game is accepted or refused.
    platform.On(GameCalls::InsertLocalAiStatistics, [&](const InsertLocalAiStatisticsSignal& game) {
        sent.push_back(game.Score);
        return replies.emplace_back();
    });
    RewardsManager rewards(folder.path());
    // The games were played by another account and must not be sent for this one.
    identity.account = {0, 2};
    rewards.Init();
    EXPECT_TRUE(sent.empty());

    identity.account = {0, 1};
    rewards.Init();
    // The second call comes while the first run is waiting for an answer. It must not send 70
    // again but has to wait for its turn.
    rewards.Init();
    EXPECT_EQ(sent, (std::vector{70}));
    // One game is under way at a time: accepting 70 sends 80, refusing 80 sends 90, and accepting
    // 90 ends the first run.
    replies[0].Resolve();
    replies[1].Reject();
    replies[2].Resolve();
    // The second run has begun: it tries the one that was refused.
    EXPECT_EQ(sent, (std::vector{70, 80, 90, 80}));
    replies[3].Resolve();
    EXPECT_EQ(sent.size(), 4u);
    EXPECT_TRUE(LocalResults(folder.path()).PendingGames.empty());
}

TEST_F(RewardsTest, EachAccountHasItsOwn) {
    struct Announced : ports::AchievementsManager {
        void UnlockAchievement(const std::string& name) override { Told.push_back(name); }
        std::vector<std::string> Told;
    } announced;
    const auto win = [](RewardsManager& rewards) {
        for (const int level : {1, 2}) rewards.ProcessGame(FinishedScenario(ChallengeType::RingWorld, level), true);
    };
    const auto hasEarned = [](const RewardsManager& rewards) {
        return rewards.HasEarned(Reward::Achievement, "AvatarRingWorld");
    };
    const Guid first = identity.account;
    const Guid second{0, 2};
    RewardsManager rewards(folder.path());
    win(rewards);
    // The manager stays the same, so it has to notice the change of account by itself.
    identity.account = second;
    EXPECT_FALSE(hasEarned(rewards));
    EXPECT_TRUE(rewards.Statistics().empty());
    win(rewards);
    EXPECT_TRUE(hasEarned(rewards));
    // Two equal entries: the second account hears of the reward although the first has had it
    // already.
    EXPECT_EQ(announced.Told, std::vector<std::string>(2, "AvatarRingWorld")) << "once for each account";

    // What the platform knows of one changes nothing for the other.
    PlatformStandIn platform;
    platform.Accept(GameCalls::Achievements, GameCalls::InsertLocalAiStatistics, GameCalls::LocalAiStatistics,
                    GameCalls::UnlockAchievements, SocialCalls::GetAvailableAvatarElements,
                    SocialCalls::UnlockAvatarElements);
    rewards.Init();
    // After Init the second account no longer has the reward, which it had won here. The first
    // account's must survive that in the files, which is why a new manager is asked.
    EXPECT_FALSE(hasEarned(rewards));
    identity.account = first;
    EXPECT_TRUE(hasEarned(RewardsManager(folder.path())));
}

TEST_F(RewardsTest, AFullDiskTakesNothingAway) {
    RewardsManager rewards(folder.path());
    rewards.ProcessGame(Finished(80, "Pip (Easy)", {70}), false);
    {
        // The disk is full as long as this object lives; the block ends before the files are read
        // again.
        const FullDisk disk(100);
        rewards.ProcessGame(Finished(90, "Pip (Easy)", {70}), false);
    }
    const LocalResults results(folder.path());
    EXPECT_EQ(results.Statistics.size(), 1u);
    // The second game could not be saved, but the first must still be there. The statistics alone
    // would not show the difference, since both games belong to the same record.
    EXPECT_EQ(results.PendingGames.size(), 1u);
}

TEST_F(RewardsTest, FilesThatMayOnlyBeReadTakeNewResultsAndUnreadableOnesStay) {
    const QString file = folder.filePath("statsToSendToServer.json");
    // A new manager for each game, so the files are read and written afresh every time.
    const auto play = [&] { RewardsManager(folder.path()).ProcessGame(Finished(80, "Pip (Easy)", {70}), false); };
    play();
    ASSERT_TRUE(QFile::setPermissions(file, QFile::ReadOwner));
    play();
    // The file that could only be read has taken the second game all the same.
    EXPECT_EQ(LocalResults(folder.path()).PendingGames.size(), 2u);

    // Not even root can open a folder as if it were a file. A link to one can be replaced like any file.
    ASSERT_TRUE(QFile::remove(file) && QFile::link(folder.path(), file));
    play();
    // Had the manager written its results there, a plain file would now stand in place of the
    // link.
    EXPECT_TRUE(QFileInfo(file).isSymLink());
}

TEST_F(RewardsTest, EachDamagedFileIsSetAsideAndTheOthersStay) {
    RewardsManager(folder.path()).ProcessGame(Finished(80, "Pip (Easy)", {70}), false);
    for (const int damaged : {1, 2}) {
        QFile file(folder.path() + "/stats.json");
        // Empties the file, or creates it in the second round, after the first damaged one has
        // been moved away.
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        // Breaks off in the middle of a key, as a write that was cut short would.
        file.write("[{\"AiLev");
        file.close();

        const LocalResults results(folder.path());
        EXPECT_TRUE(results.Statistics.empty());
        // The waiting game lies in a file of its own and is not touched by the damage.
        EXPECT_EQ(results.PendingGames.size(), 1u);
        // One after the first round and two after the second: each damaged file gets its own name
        // and replaces none before it.
        EXPECT_EQ(QDir(folder.path()).entryList({"stats.json.*.damaged"}).size(), damaged);
    }
}

}  // namespace
}  // namespace ulvar
