/*
 * Checks the panel of rounds and boosters, the order of turns and the points of the final scoring.
 * Cases with a room open a stored game, act on the panel or change the game's data, and read the
 * result from the panel, the bar or the game. Changed data shows only after the game is opened
 * again or the panels are updated. The standings are computed from a game alone, without a room.
 */
#include "client/game/end/Standings.h"
#include "client/ports/foundation/Widgets.h"
#include "tests/client/support/OnlineRoomTest.h"
#include "tests/support/GameFixtures.h"

namespace ulvar {
namespace {

class RoundsTest : public GameRoomTest {};

TEST_F(RoundsTest, WhoPassesTakesABooster) {
    const Game& game = Open("round-4");
    const Guid player = game.PlayerGuidsSorted.front();
    const auto isFree = [](const RoundBooster& booster) { return booster.Owner.IsEmpty(); };
    // The first booster without an owner. Its Id is kept, because the booster has to be found
    // again by it once the game has handed it over.
    const int booster = std::ranges::find_if(game.RoundBoosters, isFree)->Id;
    for (const RoundBoosterEntry& entry : room.Rounds.Boosters())
        EXPECT_EQ(entry.Highlight > 0, entry.Holders.isEmpty());
    Click("Pass");
    loop.RunFor(0.5);
    EXPECT_TRUE(room.Rounds.Shown());
    // The first booster that has an owner. Choosing it only tells whose it is; the free one
    // clicked next is what Confirm takes.
    const RoundBooster& held = *std::ranges::find_if_not(game.RoundBoosters, isFree);
    room.Rounds.chooseBooster(held.Id);
    EXPECT_EQ(room.Bar.Note().toStdString(), "Owner: " + game.Players[held.Owner].Name);
    Click("Booster" + QString::number(booster));
    loop.RunFor(0.5);
    Look("rounds-booster");
    Click("Confirm");
    loop.RunFor(1);
    EXPECT_EQ(std::ranges::find(Current().RoundBoosters, booster, &RoundBooster::Id)->Owner, player);
}

TEST_F(RoundsTest, TheRoundsCanBeReadLarge) {
    Open("round-4");
    Click("RoundBar");
    loop.RunFor(0.5);
    Click("FinalScoring2");
    loop.RunFor(0.5);
    Look("rounds");
    EXPECT_TRUE(Find("In federations"));
    Click("close");
    loop.RunFor(0.5);
    EXPECT_FALSE(room.Rounds.Shown());
}

TEST_F(RoundsTest, ScenariosRewardInTheirOwnWay) {
    const auto game = std::make_shared<Game>(GameFixture("round-4"));
    const auto reward = [&](int round) {
        const EffectPart gain = room.Rounds.Rewards()[round].Effect[0].Gain[0];
        return gain.Sign.toStdString() + ' ' + gain.Number.toStdString();
    };
    // A reference into the game's own table, so the assignment below puts a copy there. Changing
    // the amount in place would also change it for everyone else who holds the same scoring.
    auto& first = game->AllRoundScorings[game->RoundScorings[0]];
    first = std::make_shared<RoundScoring>(*first);
    first->ScoreAmount = 4;
    Open(game);
    EXPECT_EQ(reward(0), "points 4");
    // The amount stays 4 while its sign turns from points into power, so only the challenge can
    // have made the difference.
    game->CurrentChallenge = ChallengeType::AllHailTheBugKing;
    Open(game);
    EXPECT_EQ(reward(0), "power-gain 4");
    // The last round keeps its points even under this challenge. Only the sign is compared, as the
    // amount depends on the stored game.
    EXPECT_EQ(reward(Game::LastRound).substr(0, 6), "points");
    room.Rounds.chooseRound(0);
    EXPECT_TRUE(room.Bar.Text().contains("gain 4 power for")) << room.Bar.Text().toStdString();
}

TEST_F(RoundsTest, TheFirstWhoPassesBeginsTheNextRound) {
    const auto game = std::make_shared<Game>(GameFixture("round-4"));
    const auto next = [&] {
        std::string seats;
        // Writes each seat's number, with a p behind those who have passed: "1p230" is seat 1,
        // passed, followed by seats 2, 3 and 0.
        for (const TurnPlace& place : room.Rounds.Next())
            seats += std::to_string(place.Seat) + (place.Passed ? "p" : "");
        return seats;
    };
    Open(game);
    EXPECT_EQ(next(), "1p") << "the order of passing counts";
    game->OptionalRules[OptionalRuleOptions::PassingPlayerOrder] = false;
    Open(game);
    // Without the rule the seats simply follow round the table from the first who passed, so all
    // four are known at once. With it, only those who have passed have a place.
    EXPECT_EQ(next(), "1p230");
    game->CurrentRoundIndex = Game::LastRound;
    room.Panels.UpdateAll();
    loop.RunFor(0.1);
    EXPECT_EQ(room.Rounds.Round(), 6);
    EXPECT_EQ(next(), "1p230") << "players who have passed stand apart in the last round, too";
}

TEST_F(OnlineRoomTest, EverybodySeesThatTheGameWaitsForAPlayerWhoHasPassed) {
    Game& game = OpenOnline("round-4");
    game.AwaitingInputFromPlayers = {game.PlayerGuidsSorted[1]};
    // Makes sure the stored game still has this player as passed; otherwise "Playing" on the chip
    // would prove nothing.
    ASSERT_TRUE(game.Players[game.PlayerGuidsSorted[1]].HasPassed);
    room.Players.UpdatePlayerInfos();
    loop.RunFor(0.1);
    EXPECT_EQ(room.Players.strip(1)->Chip().Text, "Playing");
    EXPECT_TRUE(Find("Awaited1"));
}

TEST_F(RoundsTest, TheBoardIsReadyBeforeTheFirstRound) {
    Open("factions");
    Look("rounds-setup");
    EXPECT_TRUE(Find("Set-up"));
    EXPECT_FALSE(room.Rounds.FreeBoosters().isEmpty());

    // An empty order of players is how the game looks before the draw, so the boosters listed a
    // moment ago must vanish.
    Current().CurrentPlayerOrder.clear();
    room.Panels.UpdateAll();
    loop.RunFor(0.1);
    EXPECT_TRUE(room.Rounds.FreeBoosters().isEmpty()) << "they have not been drawn yet";
}

class PhoneRoundsTest : public GameRoomTest {
protected:
    struct Phone : ports::DesktopViewManager {
        bool DesktopViewEnabled() const override { return false; }
    };

    PhoneRoundsTest() : GameRoomTest(true) {}
    // Built after the base class, so it does not exist yet while the room's fixture is being
    // constructed.
    Phone phone;
};

TEST_F(PhoneRoundsTest, ABoosterIsChosenOnTheLargePanel) {
    Open("round-4");
    room.Rounds.DoSelectRoundBooster(Current().PlayerGuidsSorted.front());
    Look("rounds-mobile");
    EXPECT_TRUE(room.Rounds.Shown());
    const RoundBooster& taken = *std::ranges::find_if(
        Current().RoundBoosters, [](const RoundBooster& booster) { return !booster.Owner.IsEmpty(); });
    // A taken booster can be looked at but not confirmed: the bar gives a reason instead, and the
    // next key press clears it.
    room.Rounds.chooseBooster(taken.Id);
    room.Bar.confirm();
    EXPECT_EQ(room.Bar.Commit().Reason, "Choose a round booster");
    Press(Qt::Key_Right);
    EXPECT_EQ(room.Bar.Commit().Reason, "") << "people have gone on";

    // Whoever looks at the board first finds question and boosters there.
    room.Rounds.Hide();
    Look("rounds-mobile-closed");
    // Closing the panel takes the choices off the bar but does not drop the question, which is
    // back with its Confirm when the panel opens.
    EXPECT_TRUE(room.Bar.Choices().isEmpty());
    Click("FreeBoosters");
    loop.RunFor(0.5);
    EXPECT_TRUE(room.Rounds.Shown());
    EXPECT_EQ(room.Bar.Commit().Name, "Confirm");
}

TEST_F(PhoneRoundsTest, KeysStayAtTheSameBoosterWhenThePanelClosesAndOpens) {
    Open("round-4");
    room.Rounds.DoSelectRoundBooster(Current().PlayerGuidsSorted.front());
    loop.RunFor(1);
    const QString name = "Booster" + QString::number(room.Rounds.FreeBoosters().back().Booster);
    focus.GoTo(Find(name));
    // The same key closes the panel first and opens it again next. Focus is compared by name, so
    // it may rest on another item as long as that stands for the same booster.
    for (const bool isOpen : {false, true}) {
        Press(Qt::Key_Q);
        loop.RunFor(1);
        ASSERT_EQ(room.Rounds.Shown(), isOpen);
        EXPECT_EQ(focus.GetCurrentSelected()->objectName(), name);
    }
}

/// The seats in the order of turns on the bar, from left to right.
std::string SeatsOn(const QQuickItem& bar) {
    // Items without a place add nothing. A parent comes before its children and these in their
    // child order, not by position, so the result reads from left to right only while both orders
    // agree.
    const QVariant place = bar.property("place");
    std::string seats = place.isValid() ? std::to_string(place.value<TurnPlace>().Seat) : "";
    for (const QQuickItem* child : bar.childItems()) seats += SeatsOn(*child);
    return seats;
}

TEST_F(PhoneRoundsTest, TheBarShowsEverybodyOnce) {
    const auto game = std::make_shared<Game>(GameFixture("round-4"));
    game->OptionalRules[OptionalRuleOptions::PassingPlayerOrder] = false;
    // Seat 1 has passed already in the stored game. The bar then shows 0 and 2, who still play,
    // before 1 and 3.
    game->Players[game->PlayerGuidsSorted[3]].HasPassed = true;
    Open(game);
    Look("rounds-mobile-bar");
    EXPECT_EQ(SeatsOn(*Find("RoundBar")), "0213");
}

std::vector<std::pair<int, int>> ValuesAndPoints(const Game& game) {
    const Standings standings(game);
    std::vector<std::pair<int, int>> places;
    for (const Standings::Place& place : standings.FinalScorings[0]) places.emplace_back(place.Value, place.Points);
    return places;
}

TEST(StandingsTest, TiedPlayersShareThePointsOfTheirPlaces) {
    using Places = std::vector<std::pair<int, int>>;
    Game game = GameFixture("round-4");
    // The places are worth 18, 12, 6 and 0. The two players with 3 share the second and third: (12
    // + 6) / 2 = 9 each.
    EXPECT_EQ(ValuesAndPoints(game), (Places{{5, 18}, {3, 9}, {3, 9}, {2, 0}}));

    // Counts research, so that a test can set it.
    game.EndScorings[0] = +SpecificEndScoring::Research;
    const auto withLevels = [&](std::array<int, 4> levels) {
        for (std::size_t i = 0; i < levels.size(); i++) {
            auto& tracks = game.Players[game.PlayerGuidsSorted[i]].ResearchLevels;
            // Clears the other tracks, so that the level set next is the only one that counts.
            tracks = {};
            tracks[ResearchArea::Economy] = levels[i];
        }
        return ValuesAndPoints(game);
    };
    // Three share the first places: (18 + 12 + 6) / 3 = 12 each.
    EXPECT_EQ(withLevels({4, 4, 1, 4}), (Places{{4, 12}, {4, 12}, {4, 12}, {1, 0}}));
    // Whoever has nothing gets nothing; sharing the last two places would otherwise give (6 + 0) /
    // 2 = 3 each.
    EXPECT_EQ(withLevels({0, 3, 0, 5}), (Places{{5, 18}, {3, 12}, {0, 0}, {0, 0}}));
}

}  // namespace
}  // namespace ulvar
