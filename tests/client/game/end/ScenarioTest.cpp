/*
 * Follows a scenario through the room: its description, the panel for a win, the panel for a loss,
 * and the ranking after each. The test keeps the shared game it opens and changes it between the
 * steps, so Init or UpdateView has to be called before the room is read again.
 */
#include "client/ports/tutorial/Tutorial.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/support/GameFixtures.h"

namespace ulvar {
namespace {

TEST_F(GameRoomTest, AScenarioTellsItsGoalAndHowItEnded) {
    struct : ports::ScenariosManager {
        // Gives the same text for any scenario and number of stars.
        QString DescriptionOf(ChallengeType, int) const override { return "Your income has to grow."; }
    } scenarios;
    auto game = std::make_shared<Game>(GameFixture("round-4"));
    game->CurrentChallenge = ChallengeType::PropertyTax;
    game->CurrentChallengeStars = 2;
    Open(game);
    Click("Scenario");
    loop.RunFor(0.5);
    Look("scenario");
    EXPECT_TRUE(Find("Your income has to grow."));
    Click("close");
    loop.RunFor(0.5);

    room.ChallengeComplete.Init(ChallengeType::PropertyTax, true);
    room.ChallengeComplete.Show();
    // At 0.4 seconds the button must still be disabled; the three seconds after that are enough
    // for the click to work.
    loop.RunFor(0.4);
    EXPECT_FALSE(Find("See the scores")->isEnabled()) << "the stars are still coming";
    loop.RunFor(3);
    Look("scenario-won");
    Click("See the scores");
    loop.RunFor(0.5);
    Look("scenario-scores");
    EXPECT_TRUE(room.Scores.Shown() && !room.ChallengeComplete.Shown());

    // The text names the rival's total and the player's own, 104 to 89, so the totals have to be
    // worked out before Init writes it.
    for (auto& [id, player] : game->Players) player.ScorePlayer();
    room.ChallengeComplete.Init(ChallengeType::PropertyTax, false);
    EXPECT_EQ(room.ChallengeComplete.Text().toStdString(),
              "The rent was too high after all.<br>Credits per round: 7 of 20<br>Tomas has more points: 104 to 89.");
    Press(Qt::Key_Tab);
    room.ChallengeComplete.Show();
    loop.RunFor(1);
    Look("scenario-lost");
    EXPECT_TRUE(Find("Try again")->isEnabled());

    // Also with the most points: nobody wins a scenario that was lost.
    game->GamePhase = GamePhase::EndPhase;
    // 300 is well above the rival's 104, yet the title must still speak of failure.
    game->Players[game->PlayerGuidsSorted.at(0)].ScoreDetail.TotalScore = 300;
    room.Scores.UpdateView();
    // Without a pointer, the first press may come unawares. It begins no other game.
    Press(Qt::Key_Return);
    loop.RunFor(1);
    Look("scenario-lost-scores");
    EXPECT_EQ(room.Bar.Title(), "Scenario failed");
    EXPECT_EQ(room.Bar.Text(), "Credits per round: 7 of 20");
}

}  // namespace
}  // namespace ulvar
