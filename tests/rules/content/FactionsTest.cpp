/*
 * Checks what a player owns right after a faction is added, and how the player board is built and
 * reset. One table holds the expected start of the factions, and a single loop runs FactionFactory
 * for each row on a new game and player. A faction may also put a research step into the game's
 * action queue, so the queue is checked together with the player. The remaining tests cover
 * upgrade actions, which are built from the player's own costs, and the reset by
 * CreatePlayerInfo's base step in PlayerController.
 */
#include "rules/content/FactionFactory.h"
#include "rules/economy/PlayerController.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

using enum Resource;

// The id is a fixed one, as an empty id would be replaced by a new one.
Player NewPlayer() { return PlayerController::CreatePlayer("Somebody", {0, 1}); }

// One row of the table. Members left out at the end of a row keep their defaults.
struct Start {
    Faction faction;
    PlanetType home;
    /// Credits, ore, knowledge, QIC.
    std::array<int, 4> stock;
    // The amounts in Power1, Power2 and Power3, in this order.
    std::array<int, 3> bowls;
    /// The track on which the faction starts with a step.
    std::optional<ResearchArea> research;
    // Tests what the numbers above do not show. The default accepts any player, for rows with
    // nothing more to check. A plain function pointer is enough because the lambdas capture
    // nothing.
    bool (*hasItsOwnWays)(const Player&) = [](const Player&) { return true; };
};

TEST(Factions, StartAsTheirBoardsSay) {
    const Start starts[] = {
        {Faction::Revorov,
         PlanetType::Terra,
         {15, 4, 3, 1},
         {4, 4, 0},
         ResearchArea::VessaProject,
         [](const Player& p) { return p.VessaTokensReturnToArea == Power2; }},
        {Faction::Derarid, PlanetType::Terra, {13, 4, 3, 1}, {4, 0, 0}, {}},
        {Faction::RezideRevedu,
         PlanetType::Oxide,
         {15, 4, 3, 1},
         {2, 4, 0},
         ResearchArea::Economy,
         [](const Player& p) {
             return p.TradingStationIncomeActions[0]->ResourcesAndAmounts == ResourceList{{Credits, 3}};
         }},
        {Faction::Rurud,
         PlanetType::Oxide,
         {15, 4, 3, 1},
         {2, 4, 0},
         {},
         [](const Player& p) { return p.SatelliteResource == QIC && p.AdditionalIncomeActions.size() == 1; }},
        {Faction::Vavirud, PlanetType::Volcanic, {15, 4, 3, 1}, {2, 4, 0}, ResearchArea::Terraforming},
        {Faction::ZizOvid,
         PlanetType::Volcanic,
         {15, 4, 3, 0},
         {2, 2, 0},
         ResearchArea::VessaProject,
         [](const Player& p) { return p.UnableToGainNavigation; }},
        {Faction::Zerid, PlanetType::Desert, {15, 4, 3, 1}, {2, 4, 0}, ResearchArea::Intelligence},
        {Faction::Vevuvu,
         PlanetType::Desert,
         {15, 4, 3, 0},
         {2, 4, 0},
         ResearchArea::Navigation,
         [](const Player& p) { return p.UnableToGainQIC && p.VessaPlanetResource == Ore; }},
        {Faction::Vazerod,
         PlanetType::Swamp,
         {15, 4, 3, 1},
         {2, 4, 0},
         {},
         [](const Player& p) { return p.BrainstoneLocation == 0 && p.ExchangeActions.size() == 9; }},
        {Faction::Dizav,
         PlanetType::Swamp,
         {15, 4, 3, 1},
         {2, 4, 0},
         ResearchArea::Navigation,
         [](const Player& p) {
             // Index 8 is the ninth entry, so the list must hold at least nine.
             return p.MineIncomeActions[8]->ResourcesAndAmounts == ResourceList{{Ore, 9}};
         }},
        {Faction::Zerura, PlanetType::Titanium, {15, 3, 2, 1}, {2, 4, 0}, {}},
        {Faction::Rarudir,
         PlanetType::Titanium,
         {15, 4, 1, 1},
         {2, 4, 0},
         {},
         [](const Player& p) { return !p.TradingStationIncomeActions[0] && !p.ResearchLabIncomeActions[0]; }},
        {Faction::Zivav,
         PlanetType::Ice,
         {15, 5, 3, 1},
         {4, 4, 0},
         {},
         [](const Player& p) { return p.BurnPowerAction->Type == ActionType::MovePower; }},
        {Faction::Vevizo, PlanetType::Ice, {15, 4, 2, 1}, {2, 4, 0}, ResearchArea::Science},
    };

    for (const Start& start : starts) {
        SCOPED_TRACE(NameOf(start.faction));
        Game game;
        // One action already waits, so the test can tell a step put in front from one added at the
        // end.
        game.RoundDescription.EnqueuedActions.Append(std::make_shared<EndTurnAction>());
        Player player = NewPlayer();
        FactionFactory::AddFactionToPlayer(game, player, start.faction);

        EXPECT_EQ(player.Faction, start.faction);
        EXPECT_EQ(player.HomePlanet, start.home);
        const auto& has = player.Resources;
        EXPECT_EQ((std::array{has[Credits], has[Ore], has[Knowledge], has[QIC]}), start.stock);
        EXPECT_EQ((std::array{has[Power1], has[Power2], has[Power3]}), start.bowls);
        EXPECT_TRUE(start.hasItsOwnWays(player));

        // The step of research goes before whatever waits already.
        const ActionQueue& queue = game.RoundDescription.EnqueuedActions;
        // The size is 2 with a research step and 1 without. It is asserted because queue[0] is
        // read next.
        ASSERT_EQ(queue.size(), start.research ? 2u : 1u);
        if (start.research) {
            // The cast to a reference throws if another kind of action stands in front, and that
            // fails the test.
            const auto& step = dynamic_cast<AdvanceResearchAction&>(*queue[0]);
            EXPECT_TRUE(step.restrictedTrack);
            EXPECT_EQ(step.trackIndex, *start.research);
        }
    }
}

TEST(Factions, RefuseToBeNone) {
    Game game;
    Player player = NewPlayer();
    // None is refused with an error instead of leaving a player without a home planet or stock.
    EXPECT_THROW(FactionFactory::AddFactionToPlayer(game, player, Faction::None), RulesError);
}

TEST(PlayerBoard, UpgradesFollowThePlayersOwnCostsAndOrderOfBuildings) {
    Game game;
    Player player = NewPlayer();
    FactionFactory::AddFactionToPlayer(game, player, Faction::Rarudir);
    // The cost changes after the faction was added, so CreateUpgradeActions has to run afterwards
    // to carry the new price into the action.
    player.AcademyCost = {{Ore, 6}, {Credits, 8}};
    PlayerController::CreateUpgradeActions(player);

    const UpgradeToAcademyAction& academy = *player.BuildAcademyAction;
    const auto conditionPrice = [&](std::size_t i) {
        return dynamic_cast<HasMinResourcesPrecondition&>(*academy.Preconditions.at(i)).ResourcesAndAmounts;
    };
    // For Rarudir the academy replaces a trading station, so that is the building the player must
    // own.
    EXPECT_EQ(conditionPrice(0), (ResourceList{{TradingStations, 1}}));
    EXPECT_EQ(conditionPrice(2), player.AcademyCost);
    // The price is held twice, as a condition and as the spending that follows. Both must come
    // from AcademyCost, or the check and the payment would drift apart.
    EXPECT_EQ(As<SpendResourceAction>(academy.FollowUpActions.at(0)).ResourcesAndAmounts, player.AcademyCost);
}

TEST(PlayerBoard, StartsAnewButKeepsThePerson) {
    // An empty id makes CreatePlayer choose a new one.
    Player player = PlayerController::CreatePlayer("Somebody", Guid::Empty);
    EXPECT_FALSE(player.Id.IsEmpty());
    const Guid id = player.Id;
    player.IsAI = true;
    player.Resources[Mines] = 3;
    player.StandardTechTileIds = {4};
    player.Score = 77;

    // The player is reset in place. Id, name and IsAI outlast the call, while faction, resources,
    // tiles and score return to their start values, so a score of 77 becomes 10.
    PlayerController::CreateBasePlayerInfo(player);
    EXPECT_EQ(player.Id, id);
    EXPECT_EQ(player.Name, "Somebody");
    EXPECT_TRUE(player.IsAI);
    EXPECT_EQ(player.Faction, Faction::None);
    EXPECT_EQ(player.Resources[Mines], 0);
    EXPECT_TRUE(player.StandardTechTileIds.empty());
    EXPECT_EQ(player.Score, 10);
}

}  // namespace
}  // namespace ulvar
