/*
 * Runs the actions that give a player lasting abilities, take them away or change them, and then
 * reads the result from the player and the map. Each test sets up a ResourceGame of its own, so
 * nothing carries over between them. Where the rules depend on the game's version, the version is
 * set before the first action runs.
 */
#include "tests/support/ResourceGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using namespace content;

TEST(AbilitiesTest, LastUntilTheirSourceIsGivenBack) {
    const struct {
        int version;
        // How many of the three abilities of each kind remain. Version 42 removes only what came
        // from tile 3 and leaves 2. Version 6 goes by the source alone, so tile 5 loses its
        // abilities too and 1 is left.
        std::size_t left;
    } cases[] = {{42, 2}, {6, 1}};
    for (const auto& c : cases) {
        ResourceGame play;
        play.game.NetworkGameInfos->Version = c.version;
        // Two entries share their Source and differ only in the tile, which is what tells the two
        // versions apart.
        const std::pair<Source, int> sources[] = {
            {Source::StandardTechTile, 3}, {Source::RoundBooster, 0}, {Source::StandardTechTile, 5}};
        for (const auto& [source, tile] : sources) {
            const ActionPtr given = Gain({{Resource::Ore, 1}}).From(source, tile);
            play.Run(AddIncome({{Resource::Ore, 1}}).From(source, tile));
            play.Run(AddSpecialAction(given));
            play.Run(AddTrigger(ActionType::BuildMine, given));
        }

        const Source covered = Source::StandardTechTile;
        // Incomes and special actions take the tile from the number in From, whose own Source is
        // None. The trigger removal below has a separate field for it.
        play.Run(Do<RemoveIncomeAction>().With(&RemoveIncomeAction::SourceToRemove, covered).From(Source::None, 3));
        play.Run(Do<RemoveSpecialAction>().With(&RemoveSpecialAction::SourceToRemove, covered).From(Source::None, 3));
        play.Run(Do<RemoveTriggerAction>()
                     .With(&RemoveTriggerAction::SourceToRemove, covered)
                     .With(&RemoveTriggerAction::FromTechTileId, 3));

        SCOPED_TRACE(c.version);
        const Player& player = play.player;
        EXPECT_EQ(player.AdditionalIncomeActions.size(), c.left);
        EXPECT_EQ(player.AdditionalActions.size(), c.left);
        EXPECT_EQ(player.TriggerActions[ActionType::BuildMine].size(), c.left);
        // The booster stood second. It moves to the front in both versions, because the entry of
        // tile 3 before it is gone.
        EXPECT_EQ(player.AdditionalActions[0]->Source, Source::RoundBooster);
    }
}

TEST(AbilitiesTest, AddExchangesAndOneSpaceStation) {
    ResourceGame play;
    const ActionPtr station = Do<PlaceSpaceStationAction>();
    play.Run(AddSpecialAction(station));
    // A second station is dropped without an error, so the size below stays 1.
    play.Run(AddSpecialAction(station));
    play.Run(AddExchange(Exchange(Enumerated::Exch1o1c, {{Resource::Ore, 1}}, {{Resource::Credits, 1}})));
    EXPECT_EQ(play.player.AdditionalActions.size(), 1);
    // The player holds an object of its own, so what happens to it later doesn't touch the action
    // that was handed in.
    EXPECT_NE(play.player.AdditionalActions[0], station);
    EXPECT_EQ(play.player.ExchangeActions.size(), 1);
}

TEST(AbilitiesTest, RaiseThePowerOfStandingBuildings) {
    ResourceGame play;
    play.player.HomePlanet = PlanetType::Ice;
    PlaceStructure(play.game, play.player, 65, Structure::Mine);  // on ice
    PlaceStructure(play.game, play.player, 66, Structure::PlanetaryInstitute);
    PlaceStructure(play.game, play.player, 85, Structure::Academy);
    PlaceStructure(play.game, play.player, 86, Structure::Mine);
    // Reads the map anew on each call, so the same lambda serves before and after each action.
    const auto power = [&] {
        const auto& hexes = play.game.Map.Hexes;
        return std::vector{hexes[65].PowerLevel, hexes[66].PowerLevel, hexes[85].PowerLevel, hexes[86].PowerLevel};
    };
    EXPECT_EQ(power(), (std::vector{1, 3, 3, 1}));

    // The new level reaches buildings that already stand, here the institute and the academy.
    // Mines keep theirs.
    play.Run(Do<ChangeInstituteAcademyPowerLevelAction>().With(&ChangeInstituteAcademyPowerLevelAction::NewLevel, 4));
    EXPECT_EQ(power(), (std::vector{1, 4, 4, 1}));
    play.Run(Do<ChangePlanetTypeBonusAction>());
    // Only the mine on the home planet's type gains, from 1 to 2. The mine on 86 keeps 1, and the
    // two large buildings keep 4.
    EXPECT_EQ(power(), (std::vector{2, 4, 4, 1}));
}

TEST(AbilitiesTest, LiftARestrictionOnce) {
    ResourceGame play;
    // Both restrictions have to be there first, as lifting one that isn't set is an error, which
    // the second runs show.
    play.player.UnableToGainQIC = play.player.UnableToGainNavigation = true;
    const ActionPtr qic = Do<ChangeUnableToGainQICAction>();
    const ActionPtr navigation = Do<ChangeUnableToGainNavigationAction>();
    play.Run(qic);
    play.Run(navigation);
    EXPECT_THAT([&] { play.Run(qic); }, testing::ThrowsMessage<RulesError>("Player was already able to gain QIC"));
    EXPECT_THAT([&] { play.Run(navigation); },
                testing::ThrowsMessage<RulesError>("Player was already able to gain navigation"));
}

}  // namespace
}  // namespace ulvar
