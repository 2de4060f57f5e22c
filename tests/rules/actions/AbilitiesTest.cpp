#include "tests/support/ResourceGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

template <class Record>
std::shared_ptr<Record> From(Source source, int techTile = 0) {
    auto record = std::make_shared<Record>();
    record->Source = source;
    record->FromTechTileId = techTile;
    return record;
}

TEST(AbilitiesTest, LastUntilTheirSourceIsGivenBack) {
    const struct {
        int version;
        std::size_t left;
    } cases[] = {{42, 2}, {6, 1}};
    for (const auto& c : cases) {
        ResourceGame play;
        play.game.NetworkGameInfos->Version = c.version;
        const std::pair<Source, int> sources[] = {
            {Source::StandardTechTile, 3}, {Source::RoundBooster, 0}, {Source::StandardTechTile, 5}};
        for (const auto& [source, tile] : sources) {
            const auto income = From<AddIncomeAction>(source, tile);
            income->ResourcesAndAmounts = {{Resource::Ore, 1}};
            play.Run(income);
            const auto special = From<AddSpecialActionAction>(source, tile);
            special->ActionToAdd = From<GainResourceAction>(source, tile);
            play.Run(special);
            const auto trigger = From<AddTriggerAction>(source, tile);
            trigger->ActionToAdd = From<GainResourceAction>(source, tile);
            trigger->Trigger = ActionType::BuildMine;
            play.Run(trigger);
        }

        const auto noIncome = From<RemoveIncomeAction>(Source::None, 3);
        noIncome->SourceToRemove = Source::StandardTechTile;
        play.Run(noIncome);
        const auto noSpecial = From<RemoveSpecialAction>(Source::None, 3);
        noSpecial->SourceToRemove = Source::StandardTechTile;
        play.Run(noSpecial);
        const auto noTrigger = std::make_shared<RemoveTriggerAction>();
        noTrigger->SourceToRemove = Source::StandardTechTile;
        noTrigger->FromTechTileId = 3;
        play.Run(noTrigger);

        SCOPED_TRACE(c.version);
        const Player& player = play.player;
        EXPECT_EQ(player.AdditionalIncomeActions.size(), c.left);
        EXPECT_EQ(player.AdditionalActions.size(), c.left);
        EXPECT_EQ(player.TriggerActions[ActionType::BuildMine].size(), c.left);
        EXPECT_EQ(player.AdditionalActions[0]->Source, Source::RoundBooster);
    }
}

TEST(AbilitiesTest, AddExchangesAndOneSpaceStation) {
    ResourceGame play;
    const auto addition = std::make_shared<AddSpecialActionAction>();
    addition->ActionToAdd = std::make_shared<PlaceSpaceStationAction>();
    play.Run(addition);
    play.Run(addition);
    EXPECT_EQ(play.player.AdditionalActions.size(), 1);
    EXPECT_NE(play.player.AdditionalActions[0], addition->ActionToAdd);

    addition->ActionToAdd = Spend({{Resource::Ore, 1}});
    addition->AddToExchange = true;
    play.Run(addition);
    EXPECT_EQ(play.player.AdditionalActions.size(), 1);
    EXPECT_EQ(play.player.ExchangeActions.size(), 1);
}

TEST(AbilitiesTest, RaiseThePowerOfStandingBuildings) {
    ResourceGame play;
    play.player.HomePlanet = PlanetType::Ice;
    PlaceStructure(play.game, play.player, 65, Structure::Mine);  // on ice
    PlaceStructure(play.game, play.player, 66, Structure::PlanetaryInstitute);
    PlaceStructure(play.game, play.player, 85, Structure::Academy);
    PlaceStructure(play.game, play.player, 86, Structure::Mine);
    const auto power = [&] {
        const auto& hexes = play.game.Map.Hexes;
        return std::vector{hexes[65].PowerLevel, hexes[66].PowerLevel, hexes[85].PowerLevel, hexes[86].PowerLevel};
    };
    EXPECT_EQ(power(), (std::vector{1, 3, 3, 1}));

    const auto raise = std::make_shared<ChangeInstituteAcademyPowerLevelAction>();
    raise->NewLevel = 4;
    play.Run(raise);
    EXPECT_EQ(power(), (std::vector{1, 4, 4, 1}));
    play.Run(std::make_shared<ChangePlanetTypeBonusAction>());
    EXPECT_EQ(power(), (std::vector{2, 4, 4, 1}));
}

TEST(AbilitiesTest, LiftARestrictionOnce) {
    ResourceGame play;
    play.player.UnableToGainQIC = play.player.UnableToGainNavigation = true;
    const auto qic = std::make_shared<ChangeUnableToGainQICAction>();
    const auto navigation = std::make_shared<ChangeUnableToGainNavigationAction>();
    play.Run(qic);
    play.Run(navigation);
    EXPECT_THAT([&] { play.Run(qic); }, testing::ThrowsMessage<RulesError>("Player was already able to gain QIC"));
    EXPECT_THAT([&] { play.Run(navigation); },
                testing::ThrowsMessage<RulesError>("Player was already able to gain navigation"));
}

}  // namespace
}  // namespace ulvar
