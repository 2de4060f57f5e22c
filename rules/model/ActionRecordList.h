/*
 * Puts the record structs into one compile-time list whose order carries meaning: the position of
 * a struct equals the number of its ActionType. OptionalAction is at 0, ContinueAction at 1 and
 * StartGameAction at 2. ActionRecords.cpp builds its table from this list and indexes it by type,
 * and it refuses to compile when the order or the length disagrees with the enum. A new kind
 * therefore goes to the same position in both.
 */
#pragma once

#include "rules/model/ActionRecords.h"

namespace ulvar {

/// Every kind of action record, at the index that is its type.
using ActionRecordList = TypeList<
    OptionalAction, ContinueAction, StartGameAction, ScoringAndEndGameAction, ChangeGamePhaseAction,
    SelectFactionAction, StartInitialMinePlacementsAction, ChangeVessaPhaseActionAction, ChangePlanetTypeBonusAction,
    ZivavVessaPhaseAction, SelectActionAction, GainResourceAction, SpendResourceAction, ChangeSpendPowerValueAction,
    CreateVevizoExchangeAction, AddIncomeAction, AddTriggerAction, AddSpecialActionAction, RemoveIncomeAction,
    RemoveTriggerAction, RemoveSpecialAction, GainResourcePerStructureAction, GainResourcePerPlanetAction,
    GainResourcePerPlanetTypeAction, GainResourcePerSectorAction, GainResourcePerVessaPlanetAction,
    GainResourcePerFederationAction, GainResourcePerFederationStructureAction, GainResourcePerSatelliteAction,
    BurnPowerAction, MovePowerAction, RoundStartAction, RoundEndAction, VessaPhaseNonZivavAction, StepPlanetAction,
    ColonizeNewTypeAction, BuildMineAction, BuildVessaMineAction, BuildSecondaryMineAction,
    UpgradeToTradingStationAction, UpgradeToResearchLabAction, UpgradeToPlanetaryInstituteAction,
    UpgradeToAcademyAction, StartVessaProjectAction, SelectRoundBoosterAction, ConvertTransdimAction, AcceptPowerAction,
    PlaceLostPlanetAction, GainTechTileAction, CoverTechTileAction, FormFederationAction, GainFederationTokenAction,
    AdvanceResearchAction, RescoreFederationAction, PassAction, PlaceStructureFreelyAction, RotateSectorAction,
    ChangeTerraformingCostAction, ChangeVessaProjectCostAction, ChangeRangeAction, GainTerranResourcesAction,
    ChangeFederationPowerLevelAction, ChangeInstituteAcademyPowerLevelAction, ChangeUnableToGainQICAction,
    UseBrainstoneOnPowerSpendAction, UseBrainstoneAsTokenLostAction, SwapPlanetaryInstituteAction,
    PlaceSpaceStationAction, ChangeUnableToGainNavigationAction, PlaceVessaformerInVessaAreaAction,
    DowngradeResearchLabAction, UpgradeLowestResearchAction, PlayerTurnAction, EndTurnAction, ChangePlayerAction,
    CheckForOpponentGainPowerAction, FactionBidAction, ResolveAuctionAction, DestroyPlanetAction>;

// The return type is what matters here: decltype of a call with a UlvarActionBase pointer yields
// the list without running anything. Argument-dependent lookup finds the function from other
// namespaces, and a pointer to a derived record converts to the parameter.
ActionRecordList DerivedRecords(const UlvarActionBase*);

}  // namespace ulvar
