#pragma once

#include "rules/model/ActionRecords.h"
#include "rules/model/UlvarMap.h"

namespace ulvar {

/// What the platform needs of any game's port.
class IMessageManagerBase {
public:
    virtual ~IMessageManagerBase() = default;
    /// The game that the port serves; nobody's for one that serves any.
    virtual Guid GameId() const { return Guid::Empty; }
    /// The computer takes over this seat.
    virtual void DisplayAITakeover(const Guid& /*surrenderid*/) {}
};

/// The one channel between the rules and whoever runs them. The rules report through Display, after the game has
/// changed, and ask through Interaction, once the decision is pending; no operation returns anything. Whoever decides
/// answers through the Request operations, and the port brings the answer to the game in its own way. A question is
/// the last thing that the rules do before they return, except in an auction where all players bid at once; so a port
/// may store it and let a loop outside the rules answer it.
///
/// Every operation does nothing unless a port overrides it.
class IUlvarMessageManager : public IMessageManagerBase {
public:
    /// Whether anybody listens to Display; reports that cost time to put together are left out otherwise.
    virtual bool WantsReports() const { return true; }
    /// Whether the game keeps copies of itself from its start and from the start of each round.
    virtual bool WantsSavePoints() const { return true; }

    // Reports, in the order of the platform's list.
    virtual void DisplayPlayerTurnEnded(const Guid& /*playerId*/) {}
    virtual void DisplayVictory(const std::vector<Guid>& /*scoreorder*/) {}
    virtual void DisplayStartTutorial(int /*tutorialIndex*/) {}
    virtual void DisplayChangeCurrentPlayer(const Guid& /*newId*/) {}
    virtual void DisplayPlayerChoseFaction(const Guid& /*playerId*/, Faction /*choice*/) {}
    virtual void DisplayRoundStart(int /*roundIndex*/) {}
    virtual void DisplayGainResource(const Guid& /*playerId*/, const ResourceList& /*resources*/, int /*bowl1to2*/,
                                     int /*bowl2to3*/, int /*oldBrainstoneLocation*/, int /*newBrainstoneLocation*/) {}
    virtual void DisplaySpendResource(const Guid& /*playerId*/, const ResourceList& /*resources*/) {}
    virtual void DisplaySpendPower(const Guid& /*playerId*/, int /*powerSpent*/, int /*movedTokens*/) {}
    virtual void DisplaySpendPowerTokens(const Guid& /*playerId*/, const std::array<int, 3>& /*amounts*/) {}
    virtual void DisplayBurnPower(const Guid& /*playerId*/, int /*amount*/, bool /*toVessa*/) {}
    virtual void DisplayMovePower(const Guid& /*playerId*/, int /*amount*/, Resource /*fromResource*/,
                                  Resource /*toResource*/) {}
    virtual void DisplayLosingExcessResources(const Guid& /*playerId*/, ResourceAndAmount /*resources*/) {}
    virtual void DisplaySpendBrainstone(const Guid& /*playerId*/) {}
    virtual void DisplayBurnBrainstone(const Guid& /*playerId*/) {}
    virtual void DisplayAdvanceResearch(const Guid& /*playerId*/, ResearchArea /*area*/, int /*newRank*/) {}
    virtual void DisplayFlipFederation(const Guid& /*playerId*/, int /*index*/) {}
    virtual void DisplayBuildMine(const Guid& /*playerId*/, Coordinate /*location*/) {}
    virtual void DisplayBuildSecondaryMine(const Guid& /*playerId*/, Coordinate /*location*/) {}
    virtual void DisplayUpgradeToTradingStation(const Guid& /*playerId*/, Coordinate /*location*/) {}
    virtual void DisplayUpgradeToResearchLab(const Guid& /*playerId*/, Coordinate /*location*/) {}
    virtual void DisplayDowngradeResearchLab(const Guid& /*playerId*/, Coordinate /*location*/) {}
    virtual void DisplayUpgradeToPlanetaryInstitute(const Guid& /*playerId*/, Coordinate /*location*/) {}
    virtual void DisplaySwapPlanetaryInstitute(const Guid& /*playerId*/, int /*oldLocation*/, int /*newLocation*/) {}
    virtual void DisplayUpgradeToAcademy(const Guid& /*playerId*/, Coordinate /*location*/, bool /*academy2*/) {}
    virtual void DisplayUnableToGainQIC(const Guid& /*playerId*/) {}
    virtual void DisplayUnableToGainNavigation(const Guid& /*playerId*/) {}
    virtual void DisplayFederationExpansion(const Guid& /*playerId*/, Coordinate /*location*/) {}
    virtual void DisplayNewRange(const Guid& /*playerId*/, int /*newValue*/) {}
    virtual void DisplayNewTerraformingCost(const Guid& /*playerId*/, int /*newValue*/) {}
    virtual void DisplayConvertTransdim(const Guid& /*playerId*/, Coordinate /*location*/) {}
    virtual void DisplayGainStandardTechTile(const Guid& /*playerId*/, SpecificStandardTechTile /*techID*/) {}
    virtual void DisplayGainAdvancedTechTile(const Guid& /*playerId*/, SpecificAdvancedTechTile /*techID*/) {}
    virtual void DisplayPlaceVessaformerInVessaArea(const Guid& /*playerId*/) {}
    virtual void DisplayReturnVessaformerFromVessaArea(const Guid& /*playerId*/, int /*amount*/) {}
    virtual void DisplayPlaceLostPlanet(const Guid& /*playerId*/, Coordinate /*location*/) {}
    virtual void DisplayPlaceSpaceStation(const Guid& /*playerId*/, Coordinate /*location*/) {}
    virtual void DisplayPlaceStructureFreely(const Guid& /*playerId*/, Structure /*structureType*/,
                                             Coordinate /*location*/) {}
    virtual void DisplaySelectRoundBooster(const Guid& /*playerId*/, int /*oldIndex*/, int /*newIndex*/) {}
    virtual void DisplayStartVessaProject(const Guid& /*playerId*/, Coordinate /*location*/) {}
    virtual void DisplayFormFederation(const Guid& /*playerId*/, const std::vector<Coordinate>& /*locations*/) {}
    virtual void DisplayZivavVessaPhase(const Guid& /*playerId*/, int /*times*/) {}
    virtual void DisplayColonizeNewType(const Guid& /*playerId*/, PlanetType /*type*/) {}
    virtual void DisplayRotateSector(const Guid& /*playerId*/, int /*sectorLocation*/, bool /*clockwise*/) {}
    virtual void DisplayMoveBrainstoneToVessa(const Guid& /*playerId*/) {}
    virtual void DisplayPassiveCharge(const Guid& /*buildingId*/, const Guid& /*chargingId*/,
                                      Coordinate /*buildLocation*/, Coordinate /*chargeLocation*/, int /*amount*/) {}
    virtual void DisplayFactionChoiceForAuction(const Guid& /*playerId*/, Faction /*choice*/) {}
    virtual void DisplayFinalAuctionResults(const std::vector<int>& /*factionIndicies*/,
                                            const std::vector<int>& /*finalBids*/) {}
    virtual void DisplayGainFederationToken(const Guid& /*playerId*/, SpecificFederation /*federation*/) {}
    virtual void DisplayExhaustAction(const Guid& /*playerId*/, const ActionPtr& /*action*/) {}
    virtual void DisplayDestroyPlanet(const Guid& /*playerId*/, Coordinate /*location*/, const Guid& /*owner*/,
                                      Structure /*lostStructure*/) {}
    virtual void DisplayChallengeResult(ChallengeType /*currentChallenge*/, bool /*success*/) {}
    virtual void DisplayWarning(const Guid& /*playerId*/, WarningType /*warningType*/) {}
    virtual void DisplayInGameHelp(const Guid& /*playerId*/, InGameHelpType /*helpType*/) {}

    // Questions. Each is answered through the reply entry point that the pending decision's ReplyType names.
    virtual void InteractionEndTurn(const Guid& /*playerId*/) {}
    virtual void InteractionPlayerTurn(const Guid& /*playerId*/) {}
    virtual void InteractionOptional(const Guid& /*playerId*/, const ActionPtr& /*optionalAction*/) {}
    virtual void InteractionSelectFaction(const Guid& /*playerId*/) {}
    virtual void InteractionUseBrainstoneAsTokenLost(const Guid& /*playerId*/) {}
    virtual void InteractionSpendBrainstone(const Guid& /*playerId*/, int /*amountOwed*/) {}
    virtual void InteractionAcceptPower(const Guid& /*playerId*/, int /*amount*/) {}
    virtual void InteractionAdvanceResearch(const Guid& /*playerId*/) {}
    virtual void InteractionBuildMine(const Guid& /*playerId*/, int /*freeSteps*/, int /*bonusRange*/) {}
    virtual void InteractionUpgradeToTradingStation(const Guid& /*playerId*/) {}
    virtual void InteractionUpgradeToResearchLab(const Guid& /*playerId*/) {}
    virtual void InteractionDowngradeResearchLab(const Guid& /*playerId*/) {}
    virtual void InteractionUpgradeToPlanetaryInstitute(const Guid& /*playerId*/) {}
    virtual void InteractionUpgradeToAcademy(const Guid& /*playerId*/) {}
    virtual void InteractionCoverTechTile(const Guid& /*playerId*/) {}
    virtual void InteractionSwapPlanetaryInstitute(const Guid& /*playerId*/) {}
    virtual void InteractionGainFederationToken(const Guid& /*playerId*/) {}
    virtual void InteractionGainTechTile(const Guid& /*playerId*/) {}
    virtual void InteractionGainTerranResources(const Guid& /*playerId*/, int /*powerAmount*/) {}
    virtual void InteractionPlaceLostPlanet(const Guid& /*playerId*/) {}
    virtual void InteractionPlaceSpaceStation(const Guid& /*playerId*/) {}
    virtual void InteractionPlaceStructureFreely(const Guid& /*playerId*/, Structure /*structureType*/) {}
    virtual void InteractionRescoreFederation(const Guid& /*playerId*/) {}
    virtual void InteractionSelectAction(const Guid& /*playerId*/, const ActionList& /*actionsToSelectFrom*/) {}
    virtual void InteractionSelectRoundBooster(const Guid& /*playerId*/) {}
    virtual void InteractionStartVessaProject(const Guid& /*playerId*/, int /*bonusRange*/) {}
    virtual void InteractionUpgradeLowestResearch(const Guid& /*playerId*/) {}
    virtual void InteractionFormFederation(const Guid& /*playerId*/) {}
    virtual void InteractionZivavVessaPhase(const Guid& /*playerId*/, int /*maxAmount*/) {}
    virtual void InteractionRotateSector(const Guid& /*playerId*/) {}
    virtual void InteractionFactionBid(const Guid& /*playerId*/, const std::vector<Faction>& /*factionsForAuction*/) {}
    virtual void InteractionExchangeBeforeBuying(const Guid& /*playerId*/, const ResourceList& /*toBePaid*/) {}
    virtual void InteractionDestroyPlanet(const Guid& /*playerId*/) {}
    virtual void InteractionConvertTransdim(const Guid& /*playerId*/) {}

    // Answers, given by players. The rules never call these.
    virtual void RequestCompleteBoolean(const Guid& /*playerId*/, bool /*boolean*/, const Guid& /*gameId*/) {}
    virtual void RequestCompleteInteger(const Guid& /*playerId*/, int /*integer*/, const Guid& /*gameId*/) {}
    virtual void RequestCompleteIntegerList(const Guid& /*playerId*/, const std::vector<int>& /*list*/,
                                            const Guid& /*gameId*/) {}
    virtual void RequestCompleteEnumList(const Guid& /*playerId*/, const std::vector<Enumerated>& /*enumeratedActions*/,
                                         const Guid& /*gameId*/) {}
    virtual void RequestEndTurn(const Guid& /*playerId*/, const Guid& /*gameId*/) {}
    virtual void RequestSavedBoolean(const Guid& /*playerId*/, bool /*boolean*/) {}
    virtual void RequestSavedInteger(const Guid& /*playerId*/, int /*integer*/) {}
    virtual void RequestSavedIntegerList(const Guid& /*playerId*/, const std::vector<int>& /*list*/) {}
    virtual void RequestSavedEnumList(const Guid& /*playerId*/, const std::vector<Enumerated>& /*actions*/) {}
    virtual void RequestProcessNextOfflineAction(const Guid& /*playerId*/) {}
    virtual void RequestClearOfflineActions(const Guid& /*playerId*/) {}
};

/// Nobody watches and nobody answers: for rebuilding games and for answers whose effects alone matter.
class UlvarDummyMessageManager final : public IUlvarMessageManager {
public:
    bool WantsReports() const override { return false; }
};

}  // namespace ulvar
