/*
 * Checks that CheckConsistency accepts a sound game and names what is wrong once a single piece of
 * state has been changed. Each case builds a new game, passes the check, is spoiled by its lambda
 * and must then throw a std::logic_error with the expected complaint.
 */
#include "rules/engine/Consistency.h"

#include "tests/support/SettledGame.h"

#include <gmock/gmock.h>

#include <functional>

namespace ulvar {
namespace {

TEST(ConsistencyTest, NamesWhatDisagrees) {
    // The same fact is kept in several places, so changing one copy makes them disagree: raising
    // Mines gives a count of 2 while the board still holds one.
    const struct {
        std::string complaint;
        std::function<void(SettledGame&)> spoil;
    } cases[] = {
        {"mines: 2 instead of 1", [](SettledGame& play) { ++play.player.Resources[Resource::Mines]; }},
        {"buildings of kind Mine wrongly hold hex 141",
         [](SettledGame& play) { play.player.StructureBitboards[Structure::Mine].turnOn(141); }},
        {"Power level of hex 120: 0 instead of 1", [](SettledGame& play) { play.game.Map.Hexes[120].PowerLevel = 0; }},
        {"Terra planets lack hex 141",
         [](SettledGame& play) { play.game.Map.PlanetTypeBitboards[PlanetType::Terra].turnOff(141); }},
        {"federations wrongly hold hex 120", [](SettledGame& play) { play.player.FederationsBitboard.turnOn(120); }},
        {"31 Credits", [](SettledGame& play) { play.player.Resources[Resource::Credits] = 31; }},
        {"score: 11 instead of 10", [](SettledGame& play) { ++play.player.Score; }},
        {"level in Economy", [](SettledGame& play) { ++play.player.ResearchLevels[ResearchArea::Economy]; }},
        {"Federation tokens 1: 4 instead of 3", [](SettledGame& play) { ++play.game.FederationTilesLeft[1]; }},
        {"range: 2 instead of 1", [](SettledGame& play) { ++play.player.BasicRange; }},
        {"wrong price of UpgradeToAcademy", [](SettledGame& play) { play.player.AcademyCost[0].Amount = 1; }},
        {"round boosters: 1 instead of 0",
         [](SettledGame& play) { play.game.RoundBoosters[0].Owner = play.player.Id; }},
    };
    for (const auto& c : cases) {
        SettledGame play(Faction::Revorov);
        play.Build(0, 120);
        // Shows that the setup itself passes, so the exception below can only come from the
        // spoiling.
        EXPECT_NO_THROW(CheckConsistency(play.game));
        c.spoil(play);
        // Looks for a part of the message only, since one change may upset several checks at once.
        EXPECT_THAT([&] { CheckConsistency(play.game); },
                    testing::ThrowsMessage<std::logic_error>(testing::HasSubstr(c.complaint)));
    }
}

}  // namespace
}  // namespace ulvar
