/*
 * Copies of a game are compared with their source as parsed JSON, which lets a test name the
 * members that differ. The fixture starts from a game filled by Filler, so a member that is
 * forgotten in copying stands out. Comparisons of pointers then tell records that were copied from
 * records that are shared. Both ways to a copy are covered, the constructor and the refresh by
 * ValueCopyBase, and after them CopyAction and the sum of a player's score.
 */
#include "rules/model/Json.h"
#include "tests/support/FilledRecord.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace ulvar {
namespace {

using nlohmann::ordered_json;

// The ordered form keeps the members in the order in which they were written, so a change of order
// counts as a difference too.
ordered_json Tree(const Game& game) { return ordered_json::parse(ToJson(game)); }

class GameCopyTest : public testing::Test {
protected:
    GameCopyTest() { Filler().Fill(game); }

    Game game;
};

TEST_F(GameCopyTest, TakesEveryMemberButThoseThatStayBehind) {
    const ordered_json source = Tree(game);
    const ordered_json copy = Tree(Game(game, false, false));

    std::vector<std::string> changed;
    for (const auto& [name, value] : source.items())
        if (copy.at(name) != value) changed.push_back(name);
    EXPECT_THAT(changed, testing::UnorderedElementsAre("FinalBonusRankings", "GameHistory", "SavePoints",
                                                       "MetaGameInfos", "NetworkGameInfos", "TurnSteps",
                                                       "RoundDescription", "StoredOfflineActions"));
    // These two members differ as a whole, yet the parts checked here do come along.
    EXPECT_EQ(copy["NetworkGameInfos"]["Version"], source["NetworkGameInfos"]["Version"]);
    EXPECT_EQ(copy["RoundDescription"]["EnqueuedActions"], source["RoundDescription"]["EnqueuedActions"]);
    // The copy keeps the same date and time but loses the mark for UTC, so its text lacks the
    // final Z.
    EXPECT_EQ(source["MetaGameInfos"]["GameStartDate"],
              copy["MetaGameInfos"]["GameStartDate"].get<std::string>() + "Z");
}

TEST_F(GameCopyTest, WithHistoryTakesDecisionsAndSavePoints) {
    const Game copy(game, true, false);
    EXPECT_EQ(Tree(copy)["GameHistory"], Tree(game)["GameHistory"]);
    // Equal content above and different pointers here: the entries are copied, not shared.
    EXPECT_NE(copy.GameHistory[0], game.GameHistory[0]);
    EXPECT_EQ(copy.SavePoints, game.SavePoints);
    EXPECT_TRUE(copy.StoredOfflineActions);
}

TEST_F(GameCopyTest, CanSeatComputerPlayersEverywhere) {
    // Set to false first, so that true in the copy can only come from the last argument of the
    // constructor.
    for (auto& [id, player] : game.Players) player.IsAI = false;
    const Game copy(game, false, true);
    for (const auto& [id, player] : copy.Players) {
        EXPECT_TRUE(player.IsAI);
        EXPECT_FALSE(player.DroppedOut);
        EXPECT_EQ(player.AuctionBids, (std::vector{0, 0}));
    }
}

TEST_F(GameCopyTest, RefreshedEqualsAFreshOne) {
    const ordered_json source = Tree(game);
    const ordered_json fresh = Tree(Game(game, false, false));

    // Play changes everything, with more entries and with fewer.
    for (int listSize : {3, 1}) {
        Game worn(game, false, false);
        Filler(listSize).Fill(worn);
        // Members that are empty must also get back what a fresh copy holds, not just those that
        // can be overwritten in place.
        worn.SavePoints.reset();
        worn.TurnSteps.reset();
        worn.StoredOfflineActions.reset();
        worn.ValueCopyBase(game, false, false);
        EXPECT_EQ(Tree(worn), fresh) << listSize;
    }
    // A refresh that wrote into a record shared with the source would show up here.
    EXPECT_EQ(Tree(game), source);
}

// A copy in play can hold records that are not its own, and hold one in several places.
TEST_F(GameCopyTest, RefreshesOnlyRecordsThatNobodyElseHolds) {
    const ordered_json source = Tree(game);
    Game copy(game, false, false);
    const ordered_json fresh = Tree(copy);

    Player& player = copy.Players[copy.Players.begin()->first];
    // The player now holds a record that belongs to a tech tile. Overwriting it in place with the
    // player's own values would change the tile as well.
    player.VessaPhaseAction = copy.AllStandardTechTiles[0]->ActionWhenTaken;
    player.AdditionalActions[0]->Exhausted = false;
    // The same record now sits in this pointer, in the player and in the queue. The refresh has to
    // give player and queue other records, since somebody else still holds this one.
    const ActionPtr held = player.BuildMineAction;
    copy.RoundDescription.EnqueuedActions.Records()[+ActionType::BuildMine] = held;
    copy.ValueCopyBase(game, false, false);

    EXPECT_EQ(Tree(copy), fresh);
    EXPECT_EQ(Tree(game), source);
    EXPECT_NE(player.BuildMineAction, held);
    EXPECT_NE(copy.RoundDescription.EnqueuedActions[+ActionType::BuildMine], held);
}

// The inner Action and the FollowUpActions become new records, while Preconditions and
// ActionsToSelectFrom keep pointing to the old ones. UndoPlayer is not taken over and comes back
// empty. A null action gives null.
TEST(CopyActionTest, SharesPreconditionsAndOptionsOnly) {
    const auto mine = std::make_shared<BuildMineAction>();
    mine->FreeSteps = 1;
    mine->UndoPlayer = Guid{1, 1};
    mine->Preconditions = {std::make_shared<HasUpgradableMinePrecondition>()};
    const auto choice = std::make_shared<SelectActionAction>();
    choice->ActionsToSelectFrom = {mine};
    const auto optional = std::make_shared<OptionalAction>();
    optional->Action = mine;
    optional->FollowUpActions = {choice};

    const auto copy = CopyAction(optional);
    EXPECT_NE(copy->Action, mine);
    EXPECT_EQ(copy->Action->Preconditions, mine->Preconditions);
    EXPECT_EQ(copy->Action->UndoPlayer, Guid::Empty);
    EXPECT_EQ(As<BuildMineAction>(copy->Action).FreeSteps, 1);
    EXPECT_NE(copy->FollowUpActions[0], choice);
    EXPECT_EQ(As<SelectActionAction>(copy->FollowUpActions[0]).ActionsToSelectFrom, choice->ActionsToSelectFrom);
    EXPECT_EQ(CopyAction(ActionPtr()), nullptr);
}

TEST(PlayerTest, ScoresWithoutFractions) {
    Player player;
    player.Score = 57.9f;
    player.ScoreDetail.EndBonusScores = {6, 3};
    player.ScoreDetail.ResearchScore = 8;
    player.ScoreDetail.ResourceScore = 2;
    player.ScoreDetail.AuctionScore = -4;
    player.ScoreDetail.FactionScore = 100;
    // 57 from the score without its fraction, then 6 + 3 + 8 + 2 - 4, makes 72. FactionScore is
    // not part of the sum, or it would be 172.
    EXPECT_EQ(player.ScorePlayer(), 72.0f);
    EXPECT_EQ(player.ScoreDetail.TotalScore, 72);
}

}  // namespace
}  // namespace ulvar
