/*
 * Links each ActionType with the functions that carry it out. A row of AllSteps names the step
 * that executes an action, the one that puts its question to the player and the one that completes
 * it with the reply. Rows without a question stop after the first. Small templates build the plain
 * cases, so that many rows need no function of their own. FindSteps uses the type's number as the
 * index, which is why the rows must stand in the order of the enum.
 */
#include "rules/actions/StepTable.h"

#include "rules/actions/FinalScoring.h"

namespace ulvar::ActionController {
namespace {

// Reached through the ScoringAndEndGameAction that the end of the last round queues. It returns
// Wait instead of After, since no further action follows the end of the game.
Next EndGame(const ActionPtr&, Game& game, Player&, IUlvarMessageManager& messageManager) {
    GameLogicController::EndPhase(game, messageManager);
    return Next::Wait();
}

/// The chosen exchanges run first, then the payment that waits at the front of the queue.
Next CompleteExchangesBeforePaying(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    // The reply must have been filled in, because value() throws on an empty one. An empty list of
    // exchanges is a different matter and simply adds nothing.
    AddToEnumsToEnqueuedActions(game, activeplayer, game.RoundDescription.EnumListReply.value(), true);
    // Returns Queue and not After with ActionToComplete, as other completing steps do: the payment
    // is not finished but still has to run from the queue.
    return Next::Queue(activeplayer);
}

using Port = IUlvarMessageManager;

// Reads one member of a record through a member pointer, so that the table can name it as a
// template argument. The result refers into the record and is valid only as long as the record
// lives.
template <class Record, class T>
const T& ValueOf(const UlvarActionBase& record, T Record::*member) {
    // The cast is not checked at run time. A row must therefore name members of the very record
    // class that goes with its ActionType; a member of another class would compile and read the
    // wrong memory.
    return static_cast<const Record&>(record).*member;
}

/// Asks at once: the record says all there is to know. Newcomers get the help with the question.
template <ReplyType Answer, InGameHelpType... Help>
Next ParkFor(const ActionPtr& action, Game& game, Player& activeplayer,
             [[maybe_unused]] IUlvarMessageManager& messageManager) {
    // Answer has to match the field that the completing step reads:
    // CompleteSelectRoundBoosterAction takes IntegerReply, so its row parks for
    // ReplyType::Integer. With no help types given, the line below expands to nothing, which is
    // why messageManager may go unused.
    Park(game, action, Answer);
    (messageManager.DisplayInGameHelp(activeplayer.Id, Help), ...);
    // Always asks, so this suits only actions that cannot turn out to need no answer.
    // ZivavVessaPhase has a step of its own for that reason: with fewer than 4 tokens it goes on
    // without a question.
    return Next::Ask(activeplayer);
}

/// Puts the question with these members of the pending record.
template <auto Question, auto... Details>
void Ask(const Game&, const Guid& playerId, const ActionPtr& pending, Port& port) {
    (port.*Question)(playerId, ValueOf(*pending, Details)...);
}

// Hands over the whole pending record and not single members of it, so the general Ask template
// does not fit here.
void AskWhetherToTake(const Game&, const Guid& playerId, const ActionPtr& pending, Port& port) {
    port.InteractionOptional(playerId, pending);
}

// What the player may bid on is kept in the game and not in the pending record, which is therefore
// left unnamed.
void AskForBids(const Game& game, const Guid& playerId, const ActionPtr&, Port& port) {
    port.InteractionFactionBid(playerId, game.FactionsForAuction);
}

// A MovePowerAction holds just a number of tokens, while the question expects a list of prices.
// Wrapping it, so that an Amount of 3 becomes one entry of 3 PowerToken, lets it share the
// question and the completing step with SpendResource.
void AskToExchangeForTokens(const Game&, const Guid& playerId, const ActionPtr& pending, Port& port) {
    port.InteractionExchangeBeforeBuying(playerId, {{Resource::PowerToken, As<MovePowerAction>(pending).Amount}});
}

// The columns are type, execute, ask and complete. Take SelectRoundBooster: ParkFor shows the help
// and parks the action for an integer, Ask calls InteractionSelectRoundBooster with the player's
// id, and CompleteSelectRoundBoosterAction uses the reply. A nullptr in the third place marks
// actions that can be completed but have no question here, such as EndTurn. A new ActionType needs
// its row at the same position as in the enum.
constexpr Steps AllSteps[] = {
    {ActionType::Optional, ExecuteOptionalAction, AskWhetherToTake, CompleteOptionalAction},
    {ActionType::Continue, ExecuteContinueAction},
    {ActionType::StartGame, ExecuteStartGameAction},
    {ActionType::ScoringAndEndGame, EndGame},
    {ActionType::ChangeGamePhase, ExecuteChangeGamePhaseAction},
    {ActionType::SelectFaction, ExecuteSelectFactionAction, Ask<&Port::InteractionSelectFaction>,
     CompleteSelectFactionAction},
    {ActionType::StartInitialMinePlacements, ExecuteStartInitialMinePlacementsAction},
    {ActionType::ChangeVessaPhaseAction, ExecuteChangeVessaPhaseActionAction},
    {ActionType::ChangePlanetTypeBonus, ExecuteChangePlanetTypeBonusAction},
    {ActionType::ZivavVessaPhase, ExecuteZivavVessaPhaseAction,
     Ask<&Port::InteractionZivavVessaPhase, &ZivavVessaPhaseAction::MaxAmount>, CompleteZivavVessaPhaseAction},
    {ActionType::SelectAction, ParkFor<ReplyType::Integer>,
     Ask<&Port::InteractionSelectAction, &SelectActionAction::ActionsToSelectFrom>, CompleteSelectActionAction},
    {ActionType::GainResource, ExecuteGainResourceAction},
    {ActionType::SpendResource, ExecuteSpendResourceAction,
     Ask<&Port::InteractionExchangeBeforeBuying, &SpendResourceAction::ResourcesAndAmounts>,
     CompleteExchangesBeforePaying},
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
    {ActionType::MovePower, ExecuteMovePowerAction, AskToExchangeForTokens, CompleteExchangesBeforePaying},
    {ActionType::RoundStart, ExecuteRoundStartAction},
    {ActionType::RoundEnd, ExecuteRoundEndAction},
    {ActionType::VessaPhaseNonZivav, ExecuteVessaPhaseNonZivavAction},
    {ActionType::StepPlanet, ExecuteStepPlanetAction},
    {ActionType::ColonizeNewType, ExecuteColonizeNewTypeAction},
    {ActionType::BuildMine, ParkFor<ReplyType::Integer>,
     Ask<&Port::InteractionBuildMine, &BuildMineAction::FreeSteps, &BuildMineAction::RangeBonus>,
     CompleteBuildMineAction},
    {ActionType::BuildVessaMine, ExecuteBuildVessaMineAction, nullptr, CompleteBuildVessaMineAction},
    {ActionType::BuildSecondaryMine, ExecuteBuildSecondaryMineAction, nullptr, CompleteBuildSecondaryMineAction},
    {ActionType::UpgradeToTradingStation, ParkFor<ReplyType::Integer>, Ask<&Port::InteractionUpgradeToTradingStation>,
     CompleteUpgradeToTradingStationAction},
    {ActionType::UpgradeToResearchLab, ParkFor<ReplyType::Integer>, Ask<&Port::InteractionUpgradeToResearchLab>,
     CompleteUpgradeToResearchLabAction},
    {ActionType::UpgradeToPlanetaryInstitute, ParkFor<ReplyType::Integer>,
     Ask<&Port::InteractionUpgradeToPlanetaryInstitute>, CompleteUpgradeToPlanetaryInstituteAction},
    {ActionType::UpgradeToAcademy, ParkFor<ReplyType::IntegerList>, Ask<&Port::InteractionUpgradeToAcademy>,
     CompleteUpgradeToAcademyAction},
    {ActionType::StartVessaProject, ExecuteStartVessaProjectAction,
     Ask<&Port::InteractionStartVessaProject, &StartVessaProjectAction::RangeBonus>, CompleteStartVessaProjectAction},
    {ActionType::SelectRoundBooster, ParkFor<ReplyType::Integer, InGameHelpType::SelectRoundBooster>,
     Ask<&Port::InteractionSelectRoundBooster>, CompleteSelectRoundBoosterAction},
    {ActionType::ConvertTransdim, ExecuteConvertTransdimAction, Ask<&Port::InteractionConvertTransdim>,
     CompleteConvertTransdimAction},
    {ActionType::AcceptPower, ExecuteAcceptPowerAction,
     Ask<&Port::InteractionAcceptPower, &AcceptPowerAction::PowerAmount>, CompleteAcceptPowerAction},
    {ActionType::PlaceLostPlanet, ExecutePlaceLostPlanetAction, Ask<&Port::InteractionPlaceLostPlanet>,
     CompletePlaceLostPlanetAction},
    {ActionType::GainTechTile, ParkFor<ReplyType::IntegerList, InGameHelpType::GainTechTile>,
     Ask<&Port::InteractionGainTechTile>, CompleteGainTechTileAction},
    {ActionType::CoverTechTile, ExecuteCoverTechTileAction, Ask<&Port::InteractionCoverTechTile>,
     CompleteCoverTechTileAction},
    {ActionType::FormFederation, ParkFor<ReplyType::IntegerList, InGameHelpType::FormFederation>,
     Ask<&Port::InteractionFormFederation>, CompleteFormFederationAction},
    {ActionType::GainFederationToken, ExecuteGainFederationTokenAction, Ask<&Port::InteractionGainFederationToken>,
     CompleteGainFederationTokenAction},
    {ActionType::AdvanceResearch, ExecuteAdvanceResearchAction, Ask<&Port::InteractionAdvanceResearch>,
     CompleteAdvanceResearchAction},
    {ActionType::RescoreFederation, ParkFor<ReplyType::Integer>, Ask<&Port::InteractionRescoreFederation>,
     CompleteRescoreFederationAction},
    {ActionType::Pass, ExecutePassAction},
    {ActionType::PlaceStructureFreely, ExecutePlaceStructureFreelyAction,
     Ask<&Port::InteractionPlaceStructureFreely, &PlaceStructureFreelyAction::StructureType>,
     CompletePlaceStructureFreelyAction},
    {ActionType::RotateSector, ParkFor<ReplyType::IntegerList, InGameHelpType::RotateSector>,
     Ask<&Port::InteractionRotateSector>, CompleteRotateSectorAction},
    {ActionType::ChangeTerraformingCost, ExecuteChangeTerraformingCostAction},
    {ActionType::ChangeVessaProjectCost, ExecuteChangeVessaProjectCostAction},
    {ActionType::ChangeRange, ExecuteChangeRangeAction},
    {ActionType::GainTerranResources, ExecuteGainTerranResourcesAction,
     Ask<&Port::InteractionGainTerranResources, &GainTerranResourcesAction::PowerAmount>,
     CompleteGainTerranResourcesAction},
    {ActionType::ChangeFederationPowerLevel, ExecuteChangeFederationPowerLevelAction},
    {ActionType::ChangeInstituteAcademyPowerLevel, ExecuteChangeInstituteAcademyPowerLevelAction},
    {ActionType::ChangeUnableToGainQIC, ExecuteChangeUnableToGainQICAction},
    {ActionType::UseBrainstoneOnPowerSpend, ExecuteUseBrainstoneOnPowerSpendAction,
     Ask<&Port::InteractionSpendBrainstone, &UseBrainstoneOnPowerSpendAction::AmountStillOwed>,
     CompleteUseBrainstoneOnPowerSpendAction},
    {ActionType::UseBrainstoneAsTokenLost, ParkFor<ReplyType::Bool>, Ask<&Port::InteractionUseBrainstoneAsTokenLost>,
     CompleteUseBrainstoneAsTokenLostAction},
    {ActionType::SwapPlanetaryInstitute, ParkFor<ReplyType::Integer>, Ask<&Port::InteractionSwapPlanetaryInstitute>,
     CompleteSwapPlanetaryInstituteAction},
    {ActionType::PlaceSpaceStation, ParkFor<ReplyType::Integer>, Ask<&Port::InteractionPlaceSpaceStation>,
     CompletePlaceSpaceStationAction},
    {ActionType::ChangeUnableToGainNavigation, ExecuteChangeUnableToGainNavigationAction},
    {ActionType::PlaceVessaformerInVessaArea, ExecutePlaceVessaformerInVessaAreaAction},
    {ActionType::DowngradeResearchLab, ParkFor<ReplyType::Integer>, Ask<&Port::InteractionDowngradeResearchLab>,
     CompleteDowngradeResearchLabAction},
    {ActionType::UpgradeLowestResearch, ParkFor<ReplyType::Integer>, Ask<&Port::InteractionUpgradeLowestResearch>,
     CompleteUpgradeLowestResearchAction},
    {ActionType::PlayerTurn, ExecutePlayerTurnAction, Ask<&Port::InteractionPlayerTurn>, CompletePlayerTurnAction},
    {ActionType::EndTurn, ExecuteEndTurnAction, nullptr, CompleteEndTurnStep},
    {ActionType::ChangePlayer, ExecuteChangePlayerAction},
    {ActionType::CheckForOpponentGainPower, ExecuteCheckForOpponentGainPowerAction},
    {ActionType::FactionBid, ExecuteFactionBidAction, AskForBids, CompleteFactionBidAction},
    {ActionType::ResolveAuction, ExecuteResolveAuctionAction},
    {ActionType::DestroyPlanet, ParkFor<ReplyType::Integer>, Ask<&Port::InteractionDestroyPlanet>,
     CompleteDestroyPlanetAction},
};

// Catches a new enum member without a row, but not rows in the wrong place; the next check does
// that.
static_assert(std::size(AllSteps) == NumMembers<ActionType>(), "Each kind of action has a row");
// Walks the rows while compiling and demands the number 0 in the first, 1 in the second and so on.
// If the rows of GainResource and SpendResource changed places, the count above would still be
// right, yet FindSteps would hand out the wrong functions; here the build stops instead.
static_assert([] {
    for (int i = 0; const Steps& steps : AllSteps)
        if (+steps.type != i++) return false;
    return true;
}());

}  // namespace

// Returns null for a number outside the table, which an ActionType can hold after a cast from an
// integer, so callers have to test the result. Otherwise the pointer leads into a constant table
// that exists for the whole run of the program, and nobody has to free it.
const Steps* FindSteps(ActionType type) {
    // Both bounds are tested before the index is used, because a built-in array does not check it.
    return +type >= 0 && +type < static_cast<int>(std::size(AllSteps)) ? &AllSteps[+type] : nullptr;
}

}  // namespace ulvar::ActionController
