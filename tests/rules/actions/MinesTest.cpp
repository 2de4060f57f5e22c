/*
 * Tests what building a mine costs and which further actions it brings, on a board where each test
 * first places a few buildings. Complete runs an action with a hex as the answer and returns the
 * actions that follow as text, or the message if a rule refuses it. BuildMine lists the price and
 * the follow-up steps, and CheckConsistency then confirms that the board and the players still
 * agree, after refusals too.
 */
#include "rules/engine/Consistency.h"
#include "tests/support/SettledGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using namespace content;

TEST(MinesTest, CostWhatTheSiteAsksFor) {
    const std::string mine = "pay 1 Ore 2 Credits, CheckForOpponentGainPower";
    const struct {
        int hex;
        BuildingBonus bonus;
        // A step costs 3 ore, so hex 102 with three steps costs 9, or 6 if one is free. Free steps
        // are still listed as StepPlanet and just lower the payment.
        std::string result;
    } cases[] = {
        {102, {}, "StepPlanet, StepPlanet, StepPlanet, pay 9 Ore, ColonizeNewType, " + mine},
        {102, {.freeSteps = 1}, "StepPlanet, StepPlanet, StepPlanet, pay 6 Ore, ColonizeNewType, " + mine},
        {102, {.freeSteps = 3}, "StepPlanet, StepPlanet, StepPlanet, ColonizeNewType, " + mine},
        {83, {}, "StepPlanet, pay 3 Ore, pay 1 QIC, ColonizeNewType, " + mine},
        {83, {.range = 1}, "StepPlanet, pay 3 Ore, pay 1 QIC, ColonizeNewType, " + mine},
        {83, {.range = 2}, "StepPlanet, pay 3 Ore, ColonizeNewType, " + mine},
        // The player already lives on such a planet.
        {141, {}, "pay 2 QIC, " + mine},
        {155, {}, "BuildVessaMine, pay 1 QIC, ColonizeNewType, " + mine},
        {158, {}, "Can't build mine on typeTransdim"},
        {121, {}, "Can't build mine on typeNone"},
        {120, {}, "Planet is occupied"},
        {117, {}, "Planet is occupied"},
        {0, {}, "Hex 0 is not in play"},
        {306, {}, "The board has no hex 306"},
        {-1, {}, "The board has no hex -1"},
    };
    for (const auto& c : cases) {
        SettledGame play(Faction::Revorov);
        play.Build(0, 120);
        play.Build(1, 117);
        EXPECT_EQ(play.Complete(BuildMine(c.bonus), c.hex), c.result) << "hex " << c.hex;
        EXPECT_NO_THROW(CheckConsistency(play.game));
    }
}

TEST(MinesTest, OfTheDeraridStandBesideThoseOfOthers) {
    SettledGame play(Faction::Derarid);
    play.Build(0, 120);
    play.Build(1, 102);
    EXPECT_EQ(play.Complete(BuildMine(), 120), "Can't build secondary mine on your own planet");
    EXPECT_EQ(play.Complete(BuildMine(), 102), "BuildSecondaryMine, pay 1 Ore 2 Credits, CheckForOpponentGainPower");
    // BuildMine has only listed this step so far; running it adds the mine. The other player
    // remains the primary owner, and the guest pays for no steps or range.
    EXPECT_EQ(play.Complete(Do<BuildSecondaryMineAction>(), 102), "");
    EXPECT_EQ(play.game.Map.Hexes[102].PrimaryOwner, play.Seat(1).Id);
    EXPECT_EQ(play.player.Resources[Resource::Mines], 2);
    EXPECT_NO_THROW(CheckConsistency(play.game));
    EXPECT_EQ(play.Complete(BuildMine(), 102), "Planet is occupied");

    // A finished project is not for sharing.
    Hex& project = play.game.Map.Hexes[155];
    // The finished project is made by changing the hex alone, so the bitboards no longer match it
    // and consistency isn't checked after this.
    ASSERT_EQ(project.Planet, PlanetType::Vessa);
    project.PrimaryOwner = play.Seat(1).Id;
    project.HasVessaformer = true;
    EXPECT_EQ(play.Complete(BuildMine(), 155), "Planet is occupied");
}

TEST(MinesTest, BringAdviceAboutSpecialActions) {
    const struct {
        int hex;
        BuildingBonus bonus;
        SpecificRoundBooster booster;
        std::vector<std::string> advice;
    } cases[] = {
        {102, {.range = 3}, SpecificRoundBooster::IncomeKnowledgeOre, {"warning DontNeedToTakeSpecialAction"}},
        {141, {.freeSteps = 1}, SpecificRoundBooster::IncomeKnowledgeOre, {"warning DontNeedToTakeSpecialAction"}},
        {83, {}, SpecificRoundBooster::Income2Power_TempRange3, {"warning ShouldUseSpecialAction"}},
        {83, {}, SpecificRoundBooster::Income2Credits_FreeStep, {"warning ShouldUseSpecialAction"}},
        {83, {.range = 3}, SpecificRoundBooster::Income2Credits_FreeStep, {}},
        {102, {}, SpecificRoundBooster::Income2Power_TempRange3, {}},
    };
    for (const bool isAI : {false, true})
        for (const auto& c : cases) {
            SettledGame play(Faction::Revorov);
            play.Build(0, 120);
            play.player.IsAI = isAI;
            play.game.RoundBoosters[0].Id = +c.booster;
            play.player.CurrentRoundBoosterIndex = 0;
            // Stands for the booster's special action, still open to the player; its source ties
            // it to the booster.
            play.player.AdditionalActions.push_back(Do<ContinueAction>().From(Source::RoundBooster));
            play.Complete(BuildMine(c.bonus), c.hex);
            // Computer players get no advice in the same situations.
            EXPECT_EQ(play.reports.lines, isAI ? std::vector<std::string>() : c.advice) << "hex " << c.hex;
        }
}

}  // namespace
}  // namespace ulvar
