/*
 * Builds a player's starting board: the stock, the costs and the action records.
 * CreateBasePlayerInfo fills in the plain values first and then calls the functions that make the
 * actions, because some of those read costs and upgrade sources from the player. CreatePlayer uses
 * it for a new seat, and it can equally reset one that has already played. CreateUpgradeActions
 * lies outside the unnamed namespace, so its four actions can also be made again after a cost or
 * source has changed.
 */
#include "rules/content/ContentBuilder.h"
#include "rules/economy/PlayerController.h"

namespace ulvar::PlayerController {

namespace {

using namespace content;
using enum Resource;

void CreateStandardActions(Player& player) {
    // The limit is tested before building, so at most 7 mines allows an eighth, the last count
    // that MineIncomeActions has an entry for.
    player.BuildMineAction = BuildMine().AsMainAction().If(HasAtMost({{Mines, 7}}), CanPlaceMine());
    CreateUpgradeActions(player);
    player.AdvanceResearchAction = Spend({{Knowledge, 4}})
                                       .AsMainAction()
                                       .If(Has({{Knowledge, 4}}), Check<CanAdvanceAnyResearchPrecondition>())
                                       .Then(Do<AdvanceResearchAction>());
    // Its cost is set by the Vessa project track.
    player.StartVessaProjectAction = Do<StartVessaProjectAction>().AsMainAction().If(CanStartVessaProject());
    player.AcceptPowerAction = Do<AcceptPowerAction>();
    // Not marked as a main action. The 2 of Power2 must be there already, as exchanges don't count
    // towards them.
    player.BurnPowerAction = Do<BurnPowerAction>()
                                 .With(&BurnPowerAction::Amount, 1)
                                 .ChosenAs(Enumerated::PlayerBurn)
                                 .If(Has({{Power2, 2}}, WithoutExchanges));
    player.FormFederationAction = Do<FormFederationAction>().AsMainAction().If(Check<CanFormFederationPrecondition>());
    player.VessaPhaseAction = Do<VessaPhaseNonZivavAction>();
}

void CreateExchanges(Player& player) {
    using enum Enumerated;
    // None of these is marked as a main action. Each price serves both as the payment and as the
    // condition for it.
    player.ExchangeActions = {
        Exchange(Exch4pw1q, {{PowerAmount, 4}}, {{QIC, 1}}),
        Exchange(Exch3pw1o, {{PowerAmount, 3}}, {{Ore, 1}}),
        Exchange(Exch4pw1k, {{PowerAmount, 4}}, {{Knowledge, 1}}),
        Exchange(Exch1pw1c, {{PowerAmount, 1}}, {{Credits, 1}}),
        Exchange(Exch1q1o, {{QIC, 1}}, {{Ore, 1}}),
        Exchange(Exch1k1c, {{Knowledge, 1}}, {{Credits, 1}}),
        Exchange(Exch1o1c, {{Ore, 1}}, {{Credits, 1}}),
        Exchange(Exch1o1t, {{Ore, 1}}, {{PowerToken, 1}}),
    };
}

void CreateIncomes(Player& player) {
    // The index is the number of mines, from 0 to 8. Without a mine there is still 1 ore, and the
    // third mine adds nothing, as entries 2 and 3 are both 3.
    player.MineIncomeActions = IncomeByBuildings(Ore, {1, 2, 3, 3, 4, 5, 6, 7, 8});
    // An amount of 0 makes no record, so entry 0 is a null pointer here.
    player.TradingStationIncomeActions = IncomeByBuildings(Credits, {0, 3, 7, 11, 16});
    player.ResearchLabIncomeActions = IncomeByBuildings(Knowledge, {1, 2, 3, 4});
    player.PlanetaryInstituteIncomeAction = Gain({{PowerAmount, 4}, {PowerToken, 1}});
    player.Academy1IncomeAction = Gain({{Knowledge, 2}});
    // This hands the player a special action, not the QIC itself. The QIC comes when that action
    // is used, at most once per round.
    player.Academy2WhenBuiltAction = AddSpecialAction(Gain({{QIC, 1}}).OncePerRound().From(Source::Academy));
}

}  // namespace

Player CreatePlayer(const std::string& playerName, const Guid& playerID) {
    Player player;
    // Id, name and faction are set before the call below, which carries them over its reset.
    player.Id = playerID.IsEmpty() ? Guid::NewGuid() : playerID;
    player.Name = playerName;
    player.Faction = Faction::None;
    CreateBasePlayerInfo(player);
    return player;
}

// Whatever isn't copied back from the old record falls to its default, so a new field that belongs
// to the person needs a line here or is lost with the reset. The faction stays too, yet the values
// below don't depend on it.
void CreateBasePlayerInfo(Player& player) {
    // The person in the seat stays, everything on the board starts anew.
    Player seat = std::exchange(player, Player());
    player.Id = seat.Id;
    player.Name = std::move(seat.Name);
    player.AvatarElements = std::move(seat.AvatarElements);
    player.AvatarRank = seat.AvatarRank;
    player.ImageUrl = std::move(seat.ImageUrl);
    player.IsAI = seat.IsAI;
    player.DroppedOut = seat.DroppedOut;
    player.Stats = seat.Stats;
    player.Faction = seat.Faction;

    // The starting score also stands in the breakdown, so the two numbers have to change together.
    player.Score = 10;
    player.ScoreDetail.InitialScore = 10;
    player.Resources[Credits] = 15;
    player.Resources[Ore] = 4;
    player.Resources[Knowledge] = 3;
    player.Resources[QIC] = 1;
    player.Resources[Power1] = 2;
    player.Resources[Power2] = 4;
    player.BrainstoneLocation = Player::NoBrainstone;
    player.SpendPowerValue = 1;
    player.BasicRange = 1;
    player.HomePlanet = PlanetType::None;
    player.CurrentRoundBoosterIndex = -1;
    player.TerraformingStepCost = 3;
    player.VessaPlanetResource = QIC;
    player.SatelliteResource = PowerToken;
    player.FederationPowerLevel = 7;
    player.PlanetaryInstituteUpgradesFrom = Structure::TradingStation;
    player.AcademyUpgradesFrom = Structure::ResearchLab;
    player.VessaTokensReturnToArea = Power1;

    player.StructurePowerLevels = {{1, 2, 2, 3, 3, 3}};
    player.MineCost = {{Ore, 1}, {Credits, 2}};
    player.StandardTradingStationCost = {{Ore, 2}, {Credits, 6}};
    player.DiscountedTradingStationCost = {{Ore, 2}, {Credits, 3}};
    player.ResearchLabCost = {{Ore, 3}, {Credits, 5}};
    player.PlanetaryInstituteCost = {{Ore, 4}, {Credits, 6}};
    player.AcademyCost = {{Ore, 6}, {Credits, 6}};

    CreateStandardActions(player);
    CreateExchanges(player);
    CreateIncomes(player);
}

// Replaces all four upgrade actions with new records. Costs and upgrade sources are read at this
// moment, and anything added to the earlier records is dropped.
void CreateUpgradeActions(Player& player) {
    const auto hasOneToReplace = [](Structure structure) { return Has({{CounterOf(structure), 1}}); };
    auto opponentNearby = std::make_shared<HasOpponentWithinRangeOfUpgradableMinePrecondition>();
    // Only the cheaper price asks for an opponent within this range. With 2 ore, 4 credits and
    // nothing to exchange, the upgrade is open only if one is near.
    opponentNearby->Range = 2;

    // The payment depends on the mine that is replaced, so the upgrade itself takes it.
    player.BuildTradingStationAction = Do<UpgradeToTradingStationAction>().AsMainAction().If(
        Check<HasUpgradableMinePrecondition>(), HasAtMost({{TradingStations, 3}}),
        AnyOf({Has(player.StandardTradingStationCost),
               AllOf({Has(player.DiscountedTradingStationCost), opponentNearby})}));
    // The steps run from the upgrade to the payment to the tech tile. If there is no tile to take,
    // only that last step is skipped.
    player.BuildResearchLabAction =
        Do<UpgradeToResearchLabAction>()
            .AsMainAction()
            .If(Has({{TradingStations, 1}}), HasAtMost({{ResearchLabs, 2}}), Has(player.ResearchLabCost))
            .Then(Spend(player.ResearchLabCost), GainTechTile());
    player.BuildPlanetaryInstituteAction =
        Do<UpgradeToPlanetaryInstituteAction>()
            .AsMainAction()
            .If(hasOneToReplace(player.PlanetaryInstituteUpgradesFrom), HasAtMost({{PlanetaryInstitute, 0}}),
                Has(player.PlanetaryInstituteCost))
            .Then(Spend(player.PlanetaryInstituteCost));
    // It is enough that one of the two academies is still missing, so a player can build both, one
    // of each kind.
    player.BuildAcademyAction =
        Do<UpgradeToAcademyAction>()
            .AsMainAction()
            .If(hasOneToReplace(player.AcademyUpgradesFrom),
                AnyOf({HasAtMost({{Academy1, 0}}), HasAtMost({{Academy2, 0}})}), Has(player.AcademyCost))
            .Then(Spend(player.AcademyCost), GainTechTile());
}

}  // namespace ulvar::PlayerController
