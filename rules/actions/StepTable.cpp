#include "rules/actions/StepTable.h"

#include "rules/actions/FinalScoring.h"

namespace ulvar::ActionController {
namespace {

Next EndGame(const ActionPtr&, Game& game, Player&, IUlvarMessageManager& messageManager) {
    GameLogicController::EndPhase(game, messageManager);
    return Next::Wait();
}

/// The chosen exchanges run first, then the payment that waits at the front of the queue.
Next CompleteExchangesBeforePaying(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    AddToEnumsToEnqueuedActions(game, activeplayer, game.RoundDescription.EnumListReply.value(), true);
    return Next::Queue(activeplayer);
}

constexpr Steps AllSteps[] = {
    {ActionType::Optional, ExecuteOptionalAction, CompleteOptionalAction},
    {ActionType::Continue, ExecuteContinueAction},
    {ActionType::StartGame, ExecuteStartGameAction},
    {ActionType::ScoringAndEndGame, EndGame},
    {ActionType::ChangeGamePhase, ExecuteChangeGamePhaseAction},
    {ActionType::SelectFaction, ExecuteSelectFactionAction, CompleteSelectFactionAction},
    {ActionType::StartInitialMinePlacements, ExecuteStartInitialMinePlacementsAction},
    {ActionType::ChangeVessaPhaseAction, ExecuteChangeVessaPhaseActionAction},
    {ActionType::ChangePlanetTypeBonus, ExecuteChangePlanetTypeBonusAction},
    {ActionType::ZivavVessaPhase, ExecuteZivavVessaPhaseAction, CompleteZivavVessaPhaseAction},
    {ActionType::SelectAction, ExecuteSelectActionAction, CompleteSelectActionAction},
    {ActionType::GainResource, ExecuteGainResourceAction},
    {ActionType::SpendResource, ExecuteSpendResourceAction, CompleteExchangesBeforePaying},
    {ActionType::ChangeSpendPowerValue, ExecuteChangeSpendPowerValueAction},
    {ActionType::CreateVevizoExchange, ExecuteCreateVevizoExchangeAction},
    {ActionType::AddIncome, ExecuteAddIncomeAction},
    {ActionType::AddTrigger, ExecuteAddTriggerAction},
    {ActionType::AddSpecialAction, ExecuteAddSpecialActionAction},
    {ActionType::RemoveIncome, ExecuteRemoveIncomeAction},
    {ActionType::RemoveTrigger, ExecuteRemoveTriggerAction},
    {ActionType::RemoveSpecial, ExecuteRemoveSpecialAction},
    {ActionType::GainResourcePerStructure, ExecuteGainResourcePerStructureAction},
    {ActionType::GainResourcePerPlanet, ExecuteGainResourcePerPlanetAction},
    {ActionType::GainResourcePerPlanetType, ExecuteGainResourcePerPlanetTypeAction},
    {ActionType::GainResourcePerSector, ExecuteGainResourcePerSectorAction},
    {ActionType::GainResourcePerVessaPlanet, ExecuteGainResourcePerVessaPlanetAction},
    {ActionType::GainResourcePerFederation, ExecuteGainResourcePerFederationAction},
    {ActionType::GainResourcePerFederationStructure, ExecuteGainResourcePerFederationStructureAction},
    {ActionType::GainResourcePerSatellite, ExecuteGainResourcePerSatelliteAction},
    {ActionType::BurnPower, ExecuteBurnPowerAction},
    {ActionType::MovePower, ExecuteMovePowerAction, CompleteExchangesBeforePaying},
    {ActionType::RoundStart, ExecuteRoundStartAction},
    {ActionType::RoundEnd, ExecuteRoundEndAction},
    {ActionType::VessaPhaseNonZivav, ExecuteVessaPhaseNonZivavAction},
    {ActionType::StepPlanet, ExecuteStepPlanetAction},
    {ActionType::ColonizeNewType, ExecuteColonizeNewTypeAction},
    {ActionType::BuildMine, ExecuteBuildMineAction, CompleteBuildMineAction},
    {ActionType::BuildVessaMine, ExecuteBuildVessaMineAction, CompleteBuildVessaMineAction},
    {ActionType::BuildSecondaryMine, ExecuteBuildSecondaryMineAction, CompleteBuildSecondaryMineAction},
    {ActionType::UpgradeToTradingStation, ExecuteUpgradeToTradingStationAction, CompleteUpgradeToTradingStationAction},
    {ActionType::UpgradeToResearchLab, ExecuteUpgradeToResearchLabAction, CompleteUpgradeToResearchLabAction},
    {ActionType::UpgradeToPlanetaryInstitute, ExecuteUpgradeToPlanetaryInstituteAction,
     CompleteUpgradeToPlanetaryInstituteAction},
    {ActionType::UpgradeToAcademy, ExecuteUpgradeToAcademyAction, CompleteUpgradeToAcademyAction},
    {ActionType::StartVessaProject, ExecuteStartVessaProjectAction, CompleteStartVessaProjectAction},
    {ActionType::SelectRoundBooster, ExecuteSelectRoundBoosterAction, CompleteSelectRoundBoosterAction},
    {ActionType::ConvertTransdim, ExecuteConvertTransdimAction, CompleteConvertTransdimAction},
    {ActionType::AcceptPower, ExecuteAcceptPowerAction, CompleteAcceptPowerAction},
    {ActionType::PlaceLostPlanet, ExecutePlaceLostPlanetAction, CompletePlaceLostPlanetAction},
    {ActionType::GainTechTile, ExecuteGainTechTileAction, CompleteGainTechTileAction},
    {ActionType::CoverTechTile, ExecuteCoverTechTileAction, CompleteCoverTechTileAction},
    {ActionType::FormFederation, ExecuteFormFederationAction, CompleteFormFederationAction},
    {ActionType::GainFederationToken, ExecuteGainFederationTokenAction, CompleteGainFederationTokenAction},
    {ActionType::AdvanceResearch, ExecuteAdvanceResearchAction, CompleteAdvanceResearchAction},
    {ActionType::RescoreFederation, ExecuteRescoreFederationAction, CompleteRescoreFederationAction},
    {ActionType::Pass, ExecutePassAction},
    {ActionType::PlaceStructureFreely, ExecutePlaceStructureFreelyAction, CompletePlaceStructureFreelyAction},
    {ActionType::RotateSector, ExecuteRotateSectorAction, CompleteRotateSectorAction},
    {ActionType::ChangeTerraformingCost, ExecuteChangeTerraformingCostAction},
    {ActionType::ChangeVessaProjectCost, ExecuteChangeVessaProjectCostAction},
    {ActionType::ChangeRange, ExecuteChangeRangeAction},
    {ActionType::GainTerranResources, ExecuteGainTerranResourcesAction, CompleteGainTerranResourcesAction},
    {ActionType::ChangeFederationPowerLevel, ExecuteChangeFederationPowerLevelAction},
    {ActionType::ChangeInstituteAcademyPowerLevel, ExecuteChangeInstituteAcademyPowerLevelAction},
    {ActionType::ChangeUnableToGainQIC, ExecuteChangeUnableToGainQICAction},
    {ActionType::UseBrainstoneOnPowerSpend, ExecuteUseBrainstoneOnPowerSpendAction,
     CompleteUseBrainstoneOnPowerSpendAction},
    {ActionType::UseBrainstoneAsTokenLost, ExecuteUseBrainstoneAsTokenLostAction,
     CompleteUseBrainstoneAsTokenLostAction},
    {ActionType::SwapPlanetaryInstitute, ExecuteSwapPlanetaryInstituteAction, CompleteSwapPlanetaryInstituteAction},
    {ActionType::PlaceSpaceStation, ExecutePlaceSpaceStationAction, CompletePlaceSpaceStationAction},
    {ActionType::ChangeUnableToGainNavigation, ExecuteChangeUnableToGainNavigationAction},
    {ActionType::PlaceVessaformerInVessaArea, ExecutePlaceVessaformerInVessaAreaAction},
    {ActionType::DowngradeResearchLab, ExecuteDowngradeResearchLabAction, CompleteDowngradeResearchLabAction},
    {ActionType::UpgradeLowestResearch, ExecuteUpgradeLowestResearchAction, CompleteUpgradeLowestResearchAction},
    {ActionType::PlayerTurn, ExecutePlayerTurnAction, CompletePlayerTurnAction},
    {ActionType::EndTurn, ExecuteEndTurnAction, CompleteEndTurnStep},
    {ActionType::ChangePlayer, ExecuteChangePlayerAction},
    {ActionType::CheckForOpponentGainPower, ExecuteCheckForOpponentGainPowerAction},
    {ActionType::FactionBid, ExecuteFactionBidAction, CompleteFactionBidAction},
    {ActionType::ResolveAuction, ExecuteResolveAuctionAction},
    {ActionType::DestroyPlanet, ExecuteDestroyPlanetAction, CompleteDestroyPlanetAction},
};

static_assert(std::size(AllSteps) == +ActionType::DestroyPlanet + 1);
static_assert([] {
    for (int i = 0; const Steps& steps : AllSteps)
        if (+steps.type != i++) return false;
    return true;
}());

}  // namespace

const Steps* FindSteps(ActionType type) {
    return +type >= 0 && +type < static_cast<int>(std::size(AllSteps)) ? &AllSteps[+type] : nullptr;
}

}  // namespace ulvar::ActionController
