/*
 * Follows a Vessa project from its start on a transdim planet, through the conversion of the
 * planet, to the mine that returns the Vessaformer. Steps are completed one after another in the
 * same game, so each expected text depends on what the earlier ones left behind. Further tests
 * cover the warnings given to the player and the rules that make an action throw.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/engine/Consistency.h"
#include "tests/support/SettledGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using namespace content;

/// From the start of the project to the mine that gives the Vessaformer back.
TEST(VessaProjectsTest, MakeTransdimPlanetsHabitable) {
    for (const int version : {6, 42}) {
        SettledGame play(Faction::Revorov);
        play.game.NetworkGameInfos->Version = version;
        play.Build(0, 120);
        play.player.StartVessaProjectAction->Cost = 6;
        play.player.Resources[Resource::Vessaformer] = 1;

        // Hex 158 lies four steps from the mine on 120. The bonus of 1 does not bridge that alone,
        // so 1 QIC is still due.
        const ActionPtr project = Do<StartVessaProjectAction>().With(&StartVessaProjectAction::RangeBonus, 1);
        EXPECT_EQ(play.Complete(project, 155), "Must be a transdim planet");
        EXPECT_EQ(play.Complete(project, 158), "pay 1 QIC, pay 1 Vessaformer, move 6");
        EXPECT_EQ(play.Complete(project, 158), "Must be unowned");
        EXPECT_EQ(play.Complete(BuildMine(), 158), "Can't build mine on typeTransdim");

        const ActionPtr conversion = Do<ConvertTransdimAction>();
        // The conversion runs twice to show that repeating it on a planet already converted does
        // no harm. Clearing the queue first keeps steps left by earlier actions out of the way.
        for (int round = 0; round < 2; ++round) {
            play.queue.clear();
            play.Run(conversion);
            play.Answer(158);
        }
        EXPECT_EQ(play.game.Map.Hexes[158].Planet, PlanetType::Vessa);

        // Early rules did not count the planet as one of a new kind.
        const std::string newKind = version == 6 ? "" : "ColonizeNewType, ";
        EXPECT_EQ(play.Complete(BuildMine(), 158),
                  "BuildVessaMine, " + newKind + "pay 1 Ore 2 Credits, CheckForOpponentGainPower");
        EXPECT_EQ(play.Complete(Do<BuildVessaMineAction>(), 158), "gain 1 Vessaformer");
        EXPECT_NO_THROW(CheckConsistency(play.game));
    }
}

TEST(VessaProjectsTest, BringAdvice) {
    SettledGame play(Faction::Revorov);
    play.Build(0, 141);
    play.game.CurrentRoundIndex = 5;
    const ActionPtr project = Do<StartVessaProjectAction>().With(&StartVessaProjectAction::RangeBonus, 3);
    (void)ActionController::ExecuteStartVessaProjectAction(project, play.game, play.player, play.reports);
    // Hex 158 is next to the mine on 141, so a basic range of 3 reaches it without the bonus.
    play.player.BasicRange = 3;
    play.Complete(project, 158);
    EXPECT_EQ(play.reports.lines,
              (std::vector<std::string>{"warning VessaProjectLastRound", "warning DontNeedToTakeSpecialAction"}));
}

TEST(VessaProjectsTest, NeedAVessaformerOnAPlanetOfOnesOwn) {
    SettledGame play(Faction::ZizOvid);
    play.Build(1, 120);
    const auto convert = [&](int hex) {
        play.Run(Do<ConvertTransdimAction>().With(&ConvertTransdimAction::Location, hex));
    };
    // Hex 120 belongs to the opponent, and on 158 the player has no project.
    EXPECT_THROW(convert(120), RulesError);
    EXPECT_THROW(convert(158), RulesError);
    EXPECT_THROW(play.Run(Do<PlaceVessaformerInVessaAreaAction>()), RulesError);
    play.player.Resources[Resource::Vessaformer] = 1;
    play.Run(Do<PlaceVessaformerInVessaAreaAction>());
    EXPECT_EQ(play.player.VessaformersInVessaArea, 1);
    EXPECT_EQ(play.player.Resources[Resource::Vessaformer], 0);
}

}  // namespace
}  // namespace ulvar
