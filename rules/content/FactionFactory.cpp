/*
 * Turns the base player board into a faction's board by overwriting what differs: starting
 * resources, incomes, limits and available actions. AddFactionToPlayer records the faction and its
 * home, then hands over to one Create function per faction. Abilities arrive in three ways: fields
 * and actions set at once, follow-ups hung on the action that builds the institute, and research
 * queued in the game. The player must therefore already have its base board, including
 * BuildPlanetaryInstituteAction. Give a player a faction once, since queued actions and follow-ups
 * add up.
 */
#include "rules/content/FactionFactory.h"

#include "rules/content/ContentBuilder.h"
#include "rules/economy/PlayerController.h"

/// A faction is what it changes on the base player board.
namespace ulvar::FactionFactory {

namespace {

using namespace content;
using enum Resource;

// The advance is queued, not carried out, so the track has not moved yet when the faction is set
// up. It goes to the front: if Vavirud is added and then Vevizo, the Science step of Vevizo stands
// ahead of the Terraforming step of Vavirud.
void StartWithResearch(Game& game, ResearchArea area) {
    game.RoundDescription.EnqueuedActions.PushFront(Do<AdvanceResearchAction>()
                                                        .With(&AdvanceResearchAction::restrictedTrack, true)
                                                        .With(&AdvanceResearchAction::trackIndex, area));
}

// Appends to the existing build action, which must not be null. Several calls for one player add
// up in call order, which is how three credit exchanges can hang on one institute.
void WhenInstituteIsBuilt(Player& player, ActionPtr action) {
    player.BuildPlanetaryInstituteAction->FollowUpActions.push_back(std::move(action));
}

Draft<ChangeVessaPhaseActionAction> ChangeVessaPhase(ActionPtr newAction) {
    return Do<ChangeVessaPhaseActionAction>().With(&ChangeVessaPhaseActionAction::NewAction, std::move(newAction));
}

// Moves a single token, so larger moves are chains of these. The burn of Zivav is two: with 2
// tokens in Power2, one goes to PowerVessa and the next to Power3, leaving Power2 at 0.
Draft<MovePowerAction> MovePower(Resource from, Resource to) {
    return Do<MovePowerAction>()
        .With(&MovePowerAction::FromArea, from)
        .With(&MovePowerAction::ToArea, to)
        .With(&MovePowerAction::Amount, 1);
}

// Terra

void CreateRevorov(Game& game, Player& player) {
    player.Resources[Power1] = 4;
    player.VessaTokensReturnToArea = Power2;
    StartWithResearch(game, ResearchArea::VessaProject);
    WhenInstituteIsBuilt(player, ChangeVessaPhase(Do<GainTerranResourcesAction>().Then(
                                     Do<EndTurnAction>(), Do<VessaPhaseNonZivavAction>())));
}

void CreateDerarid(Player& player) {
    player.Resources[Credits] = 13;
    player.Resources[Power1] = 4;
    player.Resources[Power2] = 0;
    player.PlanetaryInstituteIncomeAction = Gain({{PowerAmount, 4}});
    // The institute adds the trigger, so secondary mines built before it bring no knowledge.
    WhenInstituteIsBuilt(
        player, AddTrigger(ActionType::BuildSecondaryMine, Gain({{Knowledge, 2}}).From(Source::PlanetaryInstitute)));
}

// Oxide

void CreateRezideRevedu(Game& game, Player& player) {
    player.TradingStationIncomeActions = IncomeByBuildings(Credits, {3, 6, 10, 14, 19});
    StartWithResearch(game, ResearchArea::Economy);
    AddCreditExchangesToPlanetaryInstitute(player);
}

void CreateRurud(Player& player) {
    player.SatelliteResource = QIC;
    player.AdditionalIncomeActions.push_back(Gain({{QIC, 1}}).From(Source::Faction));
    // This action is on the list from the start and held back by its condition, unlike abilities
    // hung on the build action. Without the condition the station could be placed before the
    // institute stands.
    player.AdditionalActions.push_back(
        Do<PlaceSpaceStationAction>().OncePerRound().From(Source::Faction).If(Has({{PlanetaryInstitute, 1}})));
}

// Volcanic

void CreateVavirud(Game& game, Player& player) {
    StartWithResearch(game, ResearchArea::Terraforming);
    WhenInstituteIsBuilt(
        player, AddTrigger(ActionType::ColonizeNewType, Gain({{Knowledge, 3}}).From(Source::PlanetaryInstitute)));
}

void CreateZizOvid(Game& game, Player& player) {
    player.Resources[QIC] = 0;
    player.Resources[Power2] = 2;
    // Belongs together with the ChangeUnableToGainNavigationAction below, which deals with this
    // flag when the institute is built.
    player.UnableToGainNavigation = true;
    StartWithResearch(game, ResearchArea::VessaProject);
    // There is no OncePerRound here; the one limit set is having a Vessaformer.
    player.AdditionalActions.push_back(Do<PlaceVessaformerInVessaAreaAction>()
                                           .ChosenAs(Enumerated::PlayerFactionExhaustableAction)
                                           .From(Source::Faction)
                                           .If(Has({{Vessaformer, 1}}))
                                           .Then(Gain({{QIC, 1}})));
    player.Academy2WhenBuiltAction = AddSpecialAction(Gain({{Credits, 4}}).OncePerRound().From(Source::Academy));
    WhenInstituteIsBuilt(player, Do<ChangeUnableToGainNavigationAction>());
}

// Desert

void CreateZerid(Game& game, Player& player) {
    player.PlanetaryInstituteIncomeAction = Gain({{PowerAmount, 4}, {QIC, 1}});
    StartWithResearch(game, ResearchArea::Intelligence);
    WhenInstituteIsBuilt(player,
                         Do<ChangeFederationPowerLevelAction>().With(&ChangeFederationPowerLevelAction::NewValue, 6));
}

void CreateVevuvu(Game& game, Player& player) {
    // The stock is set to 0 and the flag bars later gains, so both lines are needed for a start
    // without QIC. VessaPlanetResource and the institute's income are set to ore.
    player.Resources[QIC] = 0;
    player.UnableToGainQIC = true;
    player.VessaPlanetResource = Ore;
    player.PlanetaryInstituteIncomeAction = Gain({{PowerAmount, 4}, {Ore, 1}});
    StartWithResearch(game, ResearchArea::Navigation);
    // Active from the start, while the triggers of Derarid and Vavirud wait for the institute.
    player.TriggerActions.Set(ActionType::BuildVessaMine, {Gain({{Score, 2}}).From(Source::Faction)});
    // Then belongs to AddSpecialAction, not to the Gain inside it. The flag is thus changed once,
    // as the academy is built; moved inside the parentheses, the change would follow each use of
    // the QIC action.
    player.Academy2WhenBuiltAction =
        AddSpecialAction(Gain({{QIC, 1}}).OncePerRound().From(Source::Academy)).Then(Do<ChangeUnableToGainQICAction>());
    WhenInstituteIsBuilt(player, Do<GainFederationTokenAction>().With(&GainFederationTokenAction::VevuvUpecial, true));
}

// Swamp

void CreateVazerod(Player& player) {
    player.BrainstoneLocation = 0;
    player.ExchangeActions.push_back(
        Exchange(Enumerated::Exch3pw3c, {{PowerAmount, 3}}, {{Credits, 3}}).From(Source::Faction));
}

void CreateDizav(Game& game, Player& player) {
    // The 4 that stands twice is a step that adds no ore.
    player.MineIncomeActions = IncomeByBuildings(Ore, {2, 3, 4, 4, 5, 6, 7, 8, 9});
    player.PlanetaryInstituteIncomeAction = Gain({{PowerAmount, 4}, {PowerToken, 2}});
    StartWithResearch(game, ResearchArea::Navigation);
    // OncePerRound and If sit on the swap, inside AddSpecialAction, so they govern its use and not
    // the building of the institute.
    WhenInstituteIsBuilt(
        player,
        AddSpecialAction(
            Do<SwapPlanetaryInstituteAction>().OncePerRound().From(Source::PlanetaryInstitute).If(Has({{Mines, 1}}))));
}

// Titanium

void CreateZerura(Player& player) {
    player.Resources[Ore] = 3;
    player.Resources[Knowledge] = 2;
    player.ResearchLabIncomeActions = IncomeByBuildings(Knowledge, {2, 3, 4, 5});
    // Needs a lab to take down and at most 3 trading stations: with 3 the action is open, with 4
    // it is closed. The advance that follows is optional and has its own check, so a player with
    // no track left to climb can still downgrade.
    WhenInstituteIsBuilt(player, AddSpecialAction(Do<DowngradeResearchLabAction>()
                                                      .OncePerRound()
                                                      .From(Source::PlanetaryInstitute)
                                                      .If(Has({{ResearchLabs, 1}}), HasAtMost({{TradingStations, 3}}))
                                                      .Then(Do<AdvanceResearchAction>().Optional().If(
                                                          Check<CanAdvanceAnyResearchPrecondition>()))));
}

void CreateRarudir(Player& player) {
    player.Resources[Knowledge] = 1;
    // Stations and labs pay the other way round from RezideRevedu and Zerura, where stations bring
    // credits and labs knowledge.
    player.TradingStationIncomeActions = IncomeByBuildings(Knowledge, {0, 1, 2, 3, 4});
    player.ResearchLabIncomeActions = IncomeByBuildings(Credits, {0, 3, 7, 12});
    player.PlanetaryInstituteIncomeAction = Gain({{PowerAmount, 4}, {PowerToken, 2}});
    player.AdditionalActions.push_back(Do<UpgradeLowestResearchAction>()
                                           .OncePerRound()
                                           .From(Source::Faction)
                                           .If(Check<CanAdvanceAnyResearchPrecondition>()));
    // Institute and academies trade places on the way up.
    player.PlanetaryInstituteUpgradesFrom = Structure::ResearchLab;
    player.AcademyUpgradesFrom = Structure::TradingStation;
    // Runs after both UpgradesFrom fields are set, so that it sees the swapped values, and before
    // the institute's follow-up is attached, so that the follow-up lands on the action the player
    // ends up with.
    PlayerController::CreateUpgradeActions(player);
    WhenInstituteIsBuilt(player, Do<ChangePlanetTypeBonusAction>());
}

// Ice

void CreateZivav(Player& player) {
    player.Resources[Ore] = 5;
    player.Resources[Power1] = 4;
    player.Academy1IncomeAction = Gain({{Knowledge, 3}});
    player.AdditionalIncomeActions.push_back(Gain({{PowerToken, 1}}).From(Source::Faction));
    // A burnt token is not lost: it goes to the Vessa area.
    player.BurnPowerAction = MovePower(Power2, PowerVessa)
                                 .ChosenAs(Enumerated::PlayerBurn)
                                 .If(Has({{Power2, 2}}, WithoutExchanges))
                                 .Then(MovePower(Power2, Power3));
    WhenInstituteIsBuilt(player, ChangeVessaPhase(Do<ZivavVessaPhaseAction>().Then(Do<VessaPhaseNonZivavAction>())));
}

void CreateVevizo(Game& game, Player& player) {
    player.Resources[Knowledge] = 2;
    // Each row repeats the one before and adds a charge of 2. The charges stay separate entries,
    // so the last row has three of them and not a single 6.
    player.ResearchLabIncomeActions = {
        Gain({{Knowledge, 1}}),
        Gain({{Knowledge, 1}, {PowerAmount, 2}}),
        Gain({{Knowledge, 1}, {PowerAmount, 2}, {PowerAmount, 2}}),
        Gain({{Knowledge, 1}, {PowerAmount, 2}, {PowerAmount, 2}, {PowerAmount, 2}}),
    };
    StartWithResearch(game, ResearchArea::Science);
    // Repeatable, as there is no OncePerRound: each use takes one token out of Power3, so 3 tokens
    // there allow 3 uses.
    player.AdditionalActions.push_back(MovePower(Power3, PowerVessa)
                                           .ChosenAs(Enumerated::PlayerFactionExhaustableAction)
                                           .From(Source::Faction)
                                           .If(Has({{Power3, 1}}, WithoutExchanges))
                                           .Then(Gain({{Knowledge, 1}})));
    // The spend value changes first, so the exchange is created with the 2 already in place.
    WhenInstituteIsBuilt(player, Do<ChangeSpendPowerValueAction>()
                                     .With(&ChangeSpendPowerValueAction::newValue, 2)
                                     .Then(Do<CreateVevizoExchangeAction>()));
}

}  // namespace

// Faction and HomePlanet are written before the switch, so the Create functions can rely on them.
// The default branch throws after those writes, which leaves the player half set up.
void AddFactionToPlayer(Game& game, Player& player, Faction factionType) {
    player.Faction = factionType;
    player.HomePlanet = HomePlanetOf(factionType);
    switch (factionType) {
    case Faction::Revorov: return CreateRevorov(game, player);
    case Faction::Derarid: return CreateDerarid(player);
    case Faction::RezideRevedu: return CreateRezideRevedu(game, player);
    case Faction::Rurud: return CreateRurud(player);
    case Faction::Vavirud: return CreateVavirud(game, player);
    case Faction::ZizOvid: return CreateZizOvid(game, player);
    case Faction::Zerid: return CreateZerid(game, player);
    case Faction::Vevuvu: return CreateVevuvu(game, player);
    case Faction::Vazerod: return CreateVazerod(player);
    case Faction::Dizav: return CreateDizav(game, player);
    case Faction::Zerura: return CreateZerura(player);
    case Faction::Rarudir: return CreateRarudir(player);
    case Faction::Zivav: return CreateZivav(player);
    case Faction::Vevizo: return CreateVevizo(game, player);
    default: throw RulesError("Unrecognized faction");
    }
}

// Does not look at the faction, so it works for another player with a base board too. Each pass
// hangs one more follow-up on the institute: 4 credits buy a QIC, 3 an ore and 4 a knowledge.
void AddCreditExchangesToPlanetaryInstitute(Player& player) {
    for (const auto& [id, price, gain] : {
             std::tuple{Enumerated::Exch4c1q, 4, QIC},
             std::tuple{Enumerated::Exch3c1o, 3, Ore},
             std::tuple{Enumerated::Exch4c1k, 4, Knowledge},
         })
        WhenInstituteIsBuilt(
            player, AddExchange(Exchange(id, {{Credits, price}}, {{gain, 1}}).From(Source::PlanetaryInstitute)));
}

}  // namespace ulvar::FactionFactory
