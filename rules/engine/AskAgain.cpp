#include "rules/engine/AskAgain.h"

namespace ulvar::GameLogicController {
namespace {

using Question = void (IUlvarMessageManager::*)(const Guid& playerId);

/// Null for the decisions that are asked with details, and for what nobody decides.
Question PlainQuestionFor(ActionType decision) {
    using Port = IUlvarMessageManager;
    switch (decision) {
    case ActionType::AdvanceResearch: return &Port::InteractionAdvanceResearch;
    case ActionType::ConvertTransdim: return &Port::InteractionConvertTransdim;
    case ActionType::CoverTechTile: return &Port::InteractionCoverTechTile;
    case ActionType::DestroyPlanet: return &Port::InteractionDestroyPlanet;
    case ActionType::DowngradeResearchLab: return &Port::InteractionDowngradeResearchLab;
    case ActionType::FormFederation: return &Port::InteractionFormFederation;
    case ActionType::GainFederationToken: return &Port::InteractionGainFederationToken;
    case ActionType::GainTechTile: return &Port::InteractionGainTechTile;
    case ActionType::PlaceLostPlanet: return &Port::InteractionPlaceLostPlanet;
    case ActionType::PlaceSpaceStation: return &Port::InteractionPlaceSpaceStation;
    case ActionType::PlayerTurn: return &Port::InteractionPlayerTurn;
    case ActionType::RescoreFederation: return &Port::InteractionRescoreFederation;
    case ActionType::RotateSector: return &Port::InteractionRotateSector;
    case ActionType::SelectFaction: return &Port::InteractionSelectFaction;
    case ActionType::SelectRoundBooster: return &Port::InteractionSelectRoundBooster;
    case ActionType::SwapPlanetaryInstitute: return &Port::InteractionSwapPlanetaryInstitute;
    case ActionType::UpgradeLowestResearch: return &Port::InteractionUpgradeLowestResearch;
    case ActionType::UpgradeToAcademy: return &Port::InteractionUpgradeToAcademy;
    case ActionType::UpgradeToPlanetaryInstitute: return &Port::InteractionUpgradeToPlanetaryInstitute;
    case ActionType::UpgradeToResearchLab: return &Port::InteractionUpgradeToResearchLab;
    case ActionType::UpgradeToTradingStation: return &Port::InteractionUpgradeToTradingStation;
    case ActionType::UseBrainstoneAsTokenLost: return &Port::InteractionUseBrainstoneAsTokenLost;
    default: return nullptr;
    }
}

bool AskWithDetails(const Game& game, const Guid& playerId, const ActionPtr& pending, IUlvarMessageManager& port) {
    switch (pending->Type) {
    case ActionType::AcceptPower:
        port.InteractionAcceptPower(playerId, As<AcceptPowerAction>(pending).PowerAmount);
        return true;
    case ActionType::BuildMine: {
        const auto& build = As<BuildMineAction>(pending);
        port.InteractionBuildMine(playerId, build.FreeSteps, build.RangeBonus);
        return true;
    }
    case ActionType::FactionBid: port.InteractionFactionBid(playerId, game.FactionsForAuction); return true;
    case ActionType::GainTerranResources:
        port.InteractionGainTerranResources(playerId, As<GainTerranResourcesAction>(pending).PowerAmount);
        return true;
    case ActionType::MovePower:
        port.InteractionExchangeBeforeBuying(playerId, {{Resource::PowerToken, As<MovePowerAction>(pending).Amount}});
        return true;
    case ActionType::Optional: port.InteractionOptional(playerId, pending); return true;
    case ActionType::PlaceStructureFreely:
        port.InteractionPlaceStructureFreely(playerId, As<PlaceStructureFreelyAction>(pending).StructureType);
        return true;
    case ActionType::SelectAction:
        port.InteractionSelectAction(playerId, As<SelectActionAction>(pending).ActionsToSelectFrom);
        return true;
    case ActionType::SpendResource:
        port.InteractionExchangeBeforeBuying(playerId, As<SpendResourceAction>(pending).ResourcesAndAmounts);
        return true;
    case ActionType::StartVessaProject:
        port.InteractionStartVessaProject(playerId, As<StartVessaProjectAction>(pending).RangeBonus);
        return true;
    case ActionType::UseBrainstoneOnPowerSpend:
        port.InteractionSpendBrainstone(playerId, As<UseBrainstoneOnPowerSpendAction>(pending).AmountStillOwed);
        return true;
    case ActionType::ZivavVessaPhase:
        port.InteractionZivavVessaPhase(playerId, As<ZivavVessaPhaseAction>(pending).MaxAmount);
        return true;
    default: return false;
    }
}

}  // namespace

bool AskAgain(const Game& game, const Guid& playerId, IUlvarMessageManager& messageManager) {
    if (Contains(game.AwaitingEndTurnFromPlayers, playerId)) {
        messageManager.InteractionEndTurn(playerId);
        return true;
    }
    const ActionPtr& pending = game.RoundDescription.ActionToComplete;
    if (!pending) return false;
    if (const Question ask = PlainQuestionFor(pending->Type)) {
        (messageManager.*ask)(playerId);
        return true;
    }
    return AskWithDetails(game, playerId, pending, messageManager);
}

}  // namespace ulvar::GameLogicController
