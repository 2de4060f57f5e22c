#pragma once

#include "rules/actions/ActionController.h"

/// What each kind of action does. An execute step starts a record: it applies it, or asks and waits. A complete step
/// applies the answer. Each ends by telling the driver how to go on.
namespace ulvar::ActionController {

/// How the driver goes on after a step.
class [[nodiscard]] Next {
public:
    enum class Kind { Wait, Ask, Follow, Complete };

    /// Stops: what waits for a player has been asked, or the game is over.
    static Next Wait() { return {Kind::Wait, nullptr, nullptr}; }
    /// Asks for the parked decision, and stops.
    static Next Ask(Player& player) { return {Kind::Ask, nullptr, &player}; }
    /// Goes on after the finished record: its triggers and follow-ups first, then the queue.
    static Next After(ActionPtr finished, Player& player) { return {Kind::Follow, std::move(finished), &player}; }
    /// Goes on with the queue alone: after a skipped record, or an answer that only queued records.
    static Next Queue(Player& player) { return {Kind::Follow, nullptr, &player}; }
    /// Completes the pending record now, because its answer has just been given (see AnswerItself).
    static Next Complete(Player& player) { return {Kind::Complete, nullptr, &player}; }

    Kind kind;
    ActionPtr finished;
    Player* player;

private:
    Next(Kind k, ActionPtr f, Player* p) : kind(k), finished(std::move(f)), player(p) {}
};

using ExecuteStep = Next(const ActionPtr& action, Game& game, Player& activeplayer,
                         IUlvarMessageManager& messageManager);
using CompleteStep = Next(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager);

/// Parks a record: the player now owes an answer of this type. The caller then lets it be asked for, or answers itself.
void Park(Game& game, const ActionPtr& action, ReplyType replyType);

/// Answers the parked decision in the player's place. The answer passes the facade's checks and is recorded like any
/// other, and the driver completes it right after the step.
Next AnswerItself(Game& game, Player& player, bool boolean);
Next AnswerItself(Game& game, Player& player, int integer);

// Turns
ExecuteStep ExecuteOptionalAction, ExecuteContinueAction, ExecuteChangeGamePhaseAction, ExecutePassAction,
    ExecutePlayerTurnAction, ExecuteEndTurnAction, ExecuteChangePlayerAction;
CompleteStep CompleteOptionalAction, CompleteSelectActionAction, CompletePlayerTurnAction, CompleteEndTurnStep;
/// Queues the other players' pending power offers, then the return to `playerWhenDone`.
void ProcessAllPendingPowerGains(Game& game, const Guid& buildingPlayer, const Guid& playerWhenDone);
Guid GetNextUnpassedPlayer(const Game& game);

// Set-up, factions and auction
ExecuteStep ExecuteStartGameAction, ExecuteStartInitialMinePlacementsAction, ExecuteSelectFactionAction,
    ExecuteFactionBidAction, ExecuteResolveAuctionAction;
CompleteStep CompleteRotateSectorAction, CompleteSelectFactionAction, CompleteFactionBidAction;

/// Keeps a copy of the game as it stands, unless the game is a copy itself or nobody wants it.
void TakeSavePoint(Game& game, const IUlvarMessageManager& messageManager);

// Rounds
ExecuteStep ExecuteRoundStartAction, ExecuteRoundEndAction, ExecuteVessaPhaseNonZivavAction,
    ExecuteZivavVessaPhaseAction;
CompleteStep CompleteZivavVessaPhaseAction, CompleteSelectRoundBoosterAction;

// Changes to a player's abilities
ExecuteStep ExecuteChangeVessaPhaseActionAction, ExecuteChangePlanetTypeBonusAction, ExecuteChangeSpendPowerValueAction,
    ExecuteAddIncomeAction, ExecuteAddTriggerAction, ExecuteAddSpecialActionAction, ExecuteRemoveIncomeAction,
    ExecuteRemoveTriggerAction, ExecuteRemoveSpecialAction, ExecuteColonizeNewTypeAction,
    ExecuteChangeTerraformingCostAction, ExecuteChangeVessaProjectCostAction, ExecuteChangeRangeAction,
    ExecuteChangeFederationPowerLevelAction, ExecuteChangeInstituteAcademyPowerLevelAction,
    ExecuteChangeUnableToGainQICAction, ExecuteChangeUnableToGainNavigationAction;

// Resources
ExecuteStep ExecuteGainResourceAction, ExecuteSpendResourceAction, ExecuteCreateVevizoExchangeAction,
    ExecuteGainResourcePerStructureAction, ExecuteGainResourcePerPlanetAction, ExecuteGainResourcePerPlanetTypeAction,
    ExecuteGainResourcePerSectorAction, ExecuteGainResourcePerVessaPlanetAction, ExecuteGainResourcePerFederationAction,
    ExecuteGainResourcePerFederationStructureAction, ExecuteGainResourcePerSatelliteAction,
    ExecuteGainTerranResourcesAction;
CompleteStep CompleteGainTerranResourcesAction;

// Power
ExecuteStep ExecuteBurnPowerAction, ExecuteMovePowerAction, ExecuteAcceptPowerAction,
    ExecuteCheckForOpponentGainPowerAction, ExecuteUseBrainstoneOnPowerSpendAction;
CompleteStep CompleteAcceptPowerAction, CompleteUseBrainstoneOnPowerSpendAction, CompleteUseBrainstoneAsTokenLostAction;

// The board
ExecuteStep ExecuteStepPlanetAction, ExecuteBuildVessaMineAction, ExecuteBuildSecondaryMineAction,
    ExecutePlaceLostPlanetAction, ExecutePlaceStructureFreelyAction, ExecuteStartVessaProjectAction,
    ExecuteConvertTransdimAction, ExecutePlaceVessaformerInVessaAreaAction;
CompleteStep CompleteBuildMineAction, CompleteBuildVessaMineAction, CompleteBuildSecondaryMineAction,
    CompletePlaceLostPlanetAction, CompletePlaceSpaceStationAction, CompletePlaceStructureFreelyAction,
    CompleteDestroyPlanetAction, CompleteUpgradeToTradingStationAction, CompleteUpgradeToResearchLabAction,
    CompleteUpgradeToPlanetaryInstituteAction, CompleteUpgradeToAcademyAction, CompleteDowngradeResearchLabAction,
    CompleteSwapPlanetaryInstituteAction, CompleteStartVessaProjectAction, CompleteConvertTransdimAction;

// Research, tech tiles and federations
ExecuteStep ExecuteAdvanceResearchAction, ExecuteCoverTechTileAction, ExecuteGainFederationTokenAction;
CompleteStep CompleteAdvanceResearchAction, CompleteUpgradeLowestResearchAction, CompleteGainTechTileAction,
    CompleteCoverTechTileAction, CompleteFormFederationAction, CompleteGainFederationTokenAction,
    CompleteRescoreFederationAction;

}  // namespace ulvar::ActionController
