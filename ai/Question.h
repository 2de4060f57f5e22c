#pragma once

#include "rules/model/ActionRecords.h"

namespace ulvar {

/// What the rules can ask of a player.
ULVAR_ENUM(QuestionKind, AcceptPower, AdvanceResearch, BuildMine, CoverTechTile, DowngradeResearchLab, EndTurn,
           FormFederation, GainFederationToken, GainTechTile, GainTerranResources, ZivavVessaPhase, Optional,
           PlaceLostPlanet, PlaceSpaceStation, PlaceStructureFreely, PlayerTurn, RescoreFederation, RotateSector,
           SelectAction, SelectFaction, SelectRoundBooster, SpendBrainstone, StartVessaProject, SwapPlanetaryInstitute,
           UpgradeLowestResearch, UpgradeToAcademy, UpgradeToPlanetaryInstitute, UpgradeToResearchLab,
           UpgradeToTradingStation, UseBrainstoneAsTokenLost, FactionBid, ExchangeBeforeBuying, DestroyPlanet,
           ConvertTransdim)

/// A decision that waits for a player, as a value that can be kept, sent to another thread and answered later.
struct Question {
    QuestionKind Kind{};
    Guid PlayerId;
    /// The power offered or owed, the power to convert, or the most tech tiles that can be paid for.
    int Amount = 0;
    /// The terraforming steps and the range that come free with a mine or a Vessa project.
    int FreeSteps = 0;
    int BonusRange = 0;
    Structure StructureType = Structure::None;
    /// The actions to select from, or the one that can be declined.
    ActionList Actions;
    /// What is about to be paid.
    ResourceList Price;
};

}  // namespace ulvar
