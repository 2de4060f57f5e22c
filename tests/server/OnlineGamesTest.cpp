/*
 * Plays whole games on a simulated platform and checks that the host, the devices and a game
 * replayed from the record reach the same state. In the first part, rounds of playing, delivering
 * and comparing hashes repeat over many seeds, so that a difference shows at the turn where it
 * arises. The later cases look at what happens when games end, such as announcements, ratings and
 * achievements, and at the status that Steam shows.
 */
#include "ai/TreeSearchPlayer.h"
#include "rules/engine/RecordedGame.h"
#include "rules/model/Json.h"
#include "rules/protocol/Messages.h"
#include "tests/support/platform/GameHash.h"
#include "tests/support/platform/OnlineTable.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

/// The game as its recorded messages tell it, from the beginning.
class Follower {
public:
    // Builds a game of its own from the host's record; the host itself is just referred to and has
    // to outlive the follower.
    explicit Follower(const HostedGame& host) : host_(host), game_(RebuildGame(host.Stored(), PlatformTime)) {}

    // Plays what was recorded since the last call, so that following a long game doesn't begin
    // anew after each turn.
    const Game& Follow() {
        const std::vector<std::shared_ptr<HalvexMessageBase>>& messages = host_.Stored().TurnSteps->at(0).Actions;
        for (; next_ < messages.size(); ++next_) port_.HandleMessage(*messages[next_]);
        return game_;
    }

private:
    const HostedGame& host_;
    Game game_;
    // Works on game_, which is declared before it and therefore exists when the port is built.
    ReloadMessageManager port_{game_};
    std::size_t next_ = 0;
};

TEST(RecordedGamesTest, ArePlayedAgainToTheSameStateAfterEveryTurn) {
    // Seeds also vary the number of computers, from one to three beside one person.
    for (int seed = 1; seed <= 80; ++seed) {
        Table table(1, 1 + seed % 3, seed);
        Follower follower(table.host);
        // The comparison comes first in the loop, so the state before the first turn and the final
        // one are checked too.
        do {
            table.Deliver();
            ASSERT_EQ(HashOf(follower.Follow()), HashOf(table.host.State())) << "seed " << seed;
        } while (table.PlayTurn());
    }
}

// Only its answers reach the other copies of the game.
TEST(RecordedGamesTest, HoldNothingOfWhatComputersThink) {
    // The clock is a counter that moves on by one each time it is asked, so thinking doesn't
    // depend on the speed of the machine.
    const auto thinkBriefly = [](int) -> std::shared_ptr<ComputerPlayer> {
        return std::make_shared<TreeSearchPlayer>(ThinkingBudget{.Simulations = 4},
                                                  [time = 0.0]() mutable { return ++time; });
    };
    Table table(1, 3, 4, thinkBriefly);
    Follower follower(table.host);
    for (int turn = 0; turn < 40; ++turn) {
        ASSERT_TRUE(table.PlayTurn());
        table.Deliver();
        ASSERT_EQ(HashOf(follower.Follow()), HashOf(table.host.State())) << "turn " << turn;
    }
}

// Another thread may be reading the record.
TEST(RecordedGamesTest, StayAsTheyAreWhenTheyArePlayedAgain) {
    Table table(1, 1, 4);
    while (table.PlayTurn()) table.Deliver();
    const TurnStepAdditionalDataTuple& stored = table.host.Stored();
    // Older records lack the game's id where nobody else had to hear of an answer.
    for (const auto& message : stored.TurnSteps->front().Actions) message->GameId = {};
    const std::string before = ToJson(stored);
    const Game game = RebuildGame(stored, PlatformTime);
    // The stored record must keep its empty ids, while the rebuilt game fills them in its own
    // messages.
    EXPECT_TRUE(ToJson(stored) == before);
    for (const auto& message : game.TurnSteps->front().Actions) EXPECT_EQ(message->GameId, game.Id);
}

// The parameter tells whether the network is faulty.
class OnlineGamesTest : public testing::TestWithParam<bool> {};

TEST_P(OnlineGamesTest, AllCopiesAgreeAfterEveryTurn) {
    int compared = 0, reloads = 0, turns = 0;
    for (int seed = 1; seed <= 50; ++seed) {
        Table table(2, seed % 3, seed);
        table.faulty = GetParam();
        Follower follower(table.host);
        do {
            ++turns;
            table.Deliver();
            const Game& game = table.host.State();
            const std::uint64_t hash = HashOf(game);
            ASSERT_EQ(HashOf(follower.Follow()), hash) << "seed " << seed;
            for (const auto& client : table.clients) {
                // A copy can lag behind for a while.
                if (client->Copy().MetaGameInfos.CurrentMessageSequence != game.MetaGameInfos.CurrentMessageSequence)
                    continue;
                ++compared;
                ASSERT_EQ(HashOf(client->Copy()), hash) << "seed " << seed;
            }
        } while (table.PlayTurn());
        for (const auto& client : table.clients) reloads += client->NumReloads();
    }
    // Only bids that cross each other on the way make a device load its game again.
    EXPECT_EQ(reloads > 0, GetParam());
    // Guards against skipping too much: with two clients, more copies than turns must have been
    // compared.
    EXPECT_GT(compared, turns);
}

TEST(FinishedGamesTest, AreAnnouncedWithAchievementsOnce) {
    Platform platform(PlatformTime, PlayAtRandom);
    std::vector<int> wins;
    // Statistics are read while the end is being reported, so they must already include the game
    // that just ended.
    platform.OnGameEnded.push_back([&](const Game& game) {
        ASSERT_TRUE(game.MetaGameInfos.GameEnded);
        wins.push_back(platform.Records().StatisticsOf(Creator().Id).WonFriendlyMatches);
    });
    // Plays a game of two that ends when the second person gives up, and counts the messages of
    // both kinds. A kind that wasn't sent counts as 0.
    const auto announcements = [&](int seed) {
        HostedGame& host = platform.StartCustomGame(Creator(), RequestFor(2, 0, seed));
        host.Surrender(host.State().PlayerGuidsSorted[1]);
        std::map<std::string, int> counts;
        for (const HostedGame::Push& push : host.TakePushes()) ++counts[*MessageFromJson(push.Message)->MessageType];
        return std::pair(counts["Halvex.Logic.Base.HalvexMessaging.NotifyEndOfGameRanking"],
                         counts["Halvex.Logic.Base.HalvexMessaging.NotifyAchievementUnlocked"]);
    };
    // Both people hear of the ranking each time, but the achievements of the first game are not
    // announced again after the second.
    EXPECT_EQ(announcements(1), std::pair(2, 2));
    EXPECT_EQ(announcements(2), std::pair(2, 0));
    EXPECT_EQ(wins, (std::vector{1, 2}));
}

TEST(FinishedGamesTest, LetWhoeverWasTooLateBeAsUncertainAsBefore) {
    Platform platform(PlatformTime, PlayAtRandom);
    HostedGame& host = StartRankedGame(platform, {{.HalvexId = {7, 1}}, {.HalvexId = {7, 2}}});
    // Who moves first is up to the game, so the roles are taken from its state.
    const Guid late = host.State().AwaitingInputFromPlayers.at(0);
    const Guid inTime = late == Guid{7, 1} ? Guid{7, 2} : Guid{7, 1};
    // The rating has to be set before the game ends, because it is changed at that moment.
    platform.Records().Of(late).Rating = {.Uncertainty = 100, .HiddenRating = 1800, .PublicRating = 1500};
    // Far past the due time, whatever the game allowed for a turn.
    platformTime = platformTime + TimeSpan::FromMinutes(100'000);
    host.EndGameBecauseOfDueTime(inTime);

    ASSERT_TRUE(host.State().MetaGameInfos.GameEnded);
    const PlayerRank& rating = platform.Records().Of(late).Rating;
    // Losing by being late lowers the hidden rating but leaves the uncertainty alone, while the
    // winner becomes less uncertain as usual.
    EXPECT_EQ(rating.Uncertainty, 100);
    EXPECT_LT(rating.HiddenRating, 1800);
    EXPECT_LT(platform.Records().Of(inTime).Rating.Uncertainty, 350);
    EXPECT_EQ(host.Stored().EloMatchResults->size(), 2u);
    EXPECT_TRUE(platform.Records().Of(inTime).Achievements.contains("DavidGoliath"));
    EXPECT_FALSE(platform.Records().Of(late).Achievements.contains("DavidGoliath"));
}

TEST(SteamSessionsTest, TellPeopleWhoseTurnItIs) {
    Platform platform(PlatformTime, PlayAtRandom);
    // Without Steam sessions a game keeps no status for anybody.
    EXPECT_EQ(platform.StartCustomGame(Creator(), RequestFor(2, 0, 1)).SteamStatus().size(), 0u);
    platform.UsesSteamSessions = true;
    const HostedGame& host = platform.StartCustomGame(Creator(), RequestFor(2, 1, 1));
    const Guid& awaited = host.State().AwaitingInputFromPlayers.at(0);
    // Of the three seats, the two people have a status and the computer has none.
    EXPECT_EQ(host.SteamStatus().size(), 2u);
    for (const auto& [person, status] : host.SteamStatus())
        EXPECT_EQ(status, person == awaited ? "Your turn" : "Nothing to do");
}

// Runs the test once with each kind of network and puts the kind into its name.
INSTANTIATE_TEST_SUITE_P(Network, OnlineGamesTest, testing::Bool(),
                         [](const auto& faulty) { return faulty.param ? "Faulty" : "Reliable"; });

}  // namespace
}  // namespace ulvar
