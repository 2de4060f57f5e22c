/*
 * Checks the actions that turn one building into another, and the swap of a Planetary Institute
 * with a mine. Buildings are set up on bare hex ids, then an action is completed with an answer,
 * which is the chosen hex and, for an academy, also its kind. The text that comes back names the
 * follow-up steps or the reason for a refusal, and is empty when a swap succeeds. The board tests
 * end with a consistency check, because an upgrade must leave the game's own records in agreement.
 */
#include "rules/engine/Consistency.h"
#include "tests/support/SettledGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using namespace content;

TEST(UpgradesTest, ReplaceOneBuildingByAnother) {
    const ActionPtr station = Do<UpgradeToTradingStationAction>();
    const ActionPtr lab = Do<UpgradeToResearchLabAction>();
    const ActionPtr institute = Do<UpgradeToPlanetaryInstituteAction>();
    const ActionPtr academy = Do<UpgradeToAcademyAction>();
    const ActionPtr downgrade = Do<DowngradeResearchLabAction>();
    const struct {
        ActionPtr upgrade;
        std::vector<int> answer;
        std::string result;
    } cases[] = {
        // The neighbour at 102 makes the first one cheaper.
        {station, {120}, "CheckForOpponentGainPower, pay 2 Ore 3 Credits"},
        {station, {204}, "CheckForOpponentGainPower, pay 2 Ore 6 Credits"},
        {station, {102}, "Planet does not belong to player"},
        {station, {141}, "Planet does not have a mine"},
        {lab, {141}, "CheckForOpponentGainPower"},
        {lab, {120}, "Planet does not have a trading station"},
        {institute, {141}, "CheckForOpponentGainPower"},
        {institute, {120}, "Planet does not have a TradingStation"},
        {academy, {279, 0}, "CheckForOpponentGainPower"},
        {academy, {279, 1}, "AddSpecialAction, CheckForOpponentGainPower"},
        {academy, {279, 2}, "There are only two kinds of academy"},
        {academy, {141, 0}, "Planet does not have a ResearchLab"},
        {downgrade, {279}, "CheckForOpponentGainPower"},
        {downgrade, {120}, "Planet does not have a research lab"},
    };
    // Each case needs a new game, since a successful upgrade changes the board. In a shared game
    // the first case would leave a trading station on 120, and the later refusal "Planet does not
    // have a trading station" could not come.
    for (const auto& c : cases) {
        SettledGame play(Faction::Revorov);
        play.Build(0, 120);
        play.Build(0, 204);
        play.Build(0, 141, Structure::TradingStation);
        play.Build(0, 279, Structure::ResearchLab);
        play.Build(1, 102);
        EXPECT_EQ(c.upgrade == academy ? play.Complete(academy, c.answer) : play.Complete(c.upgrade, c.answer[0]),
                  c.result);
        // This also runs after refusals, so a rejected answer must leave the game consistent too.
        EXPECT_NO_THROW(CheckConsistency(play.game));
    }
}

TEST(UpgradesTest, EndWithThePlayersStock) {
    SettledGame play(Faction::Revorov);
    play.Build(0, 120, Structure::ResearchLab);
    play.Build(0, 141, Structure::TradingStation);
    play.Build(0, 204);
    // A count at its maximum means that no piece of that kind is left to build.
    const auto hasAll = [&](Resource building) {
        play.player.Resources[building] = Player::ResourceMaximums[building];
    };
    hasAll(Resource::TradingStations);
    hasAll(Resource::ResearchLabs);
    hasAll(Resource::PlanetaryInstitute);
    hasAll(Resource::Academy1);
    // The hexes hold the right predecessors (mine on 204, trading station on 141, lab on 120), so
    // only the stock can cause these refusals.
    EXPECT_EQ(play.Complete(Do<UpgradeToTradingStationAction>(), 204),
              "Player doesn't have a trading station available");
    EXPECT_EQ(play.Complete(Do<UpgradeToResearchLabAction>(), 141), "Player doesn't have a research lab available");
    EXPECT_EQ(play.Complete(Do<UpgradeToPlanetaryInstituteAction>(), 141),
              "Player doesn't have a planetary institute available");
    EXPECT_EQ(play.Complete(Do<UpgradeToAcademyAction>(), {120, 0}),
              "Player doesn't have an academy of this kind available");
    EXPECT_EQ(play.Complete(Do<DowngradeResearchLabAction>(), 120), "Player doesn't have a trading station available");
}

TEST(UpgradesTest, LetTheInstituteChangePlacesWithAMine) {
    const ActionPtr swap = Do<SwapPlanetaryInstituteAction>();
    SettledGame play(Faction::Dizav);
    play.Build(0, 102, Structure::PlanetaryInstitute);
    play.Build(0, 171);
    play.Build(1, 120);
    // The refusals come first because the successful swap moves the buildings that they rely on.
    EXPECT_EQ(play.Complete(swap, 120), "Planet does not belong to player");
    EXPECT_EQ(play.Complete(swap, 102), "Planets don't have right types");
    EXPECT_EQ(play.Complete(swap, 171), "");
    // The power levels have to move with the buildings: 3 for the institute, now on 171, and 1 for
    // the mine, now on 102.
    EXPECT_EQ(play.game.Map.Hexes[171].PowerLevel, 3);
    EXPECT_EQ(play.game.Map.Hexes[102].PowerLevel, 1);
    EXPECT_NO_THROW(CheckConsistency(play.game));
}

}  // namespace
}  // namespace ulvar
