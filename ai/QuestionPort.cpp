#include "ai/QuestionPort.h"

#include "rules/engine/GameLogicController.h"

namespace ulvar {

void QuestionPort::Serve(Game& game) {
    game_ = &game;
    waiting_.clear();
    newQuestions_ = 0;
}

/// An answer can raise questions of its own, which come before those that are still open. A player's turn comes after
/// everything else.
void QuestionPort::Ask(Question question) {
    if (question.Kind == QuestionKind::PlayerTurn) {
        waiting_.push_back(std::move(question));
        return;
    }
    waiting_.insert(waiting_.begin() + static_cast<std::ptrdiff_t>(newQuestions_), std::move(question));
    ++newQuestions_;
}

bool QuestionPort::HasQuestion() const {
    return !waiting_.empty() ||
           (game_->GamePhase == GamePhase::FactionAuctionPhase && !game_->AwaitingInputFromPlayers.empty());
}

Question QuestionPort::TakeQuestion() {
    if (!HasQuestion()) throw RulesError("No Action to Do");
    newQuestions_ = 0;
    if (waiting_.empty())
        return {.Kind = QuestionKind::FactionBid, .PlayerId = game_->AwaitingInputFromPlayers.front()};
    Question question = std::move(waiting_.front());
    waiting_.erase(waiting_.begin());
    return question;
}

Guid QuestionPort::GameId() const { return game_->Id; }

void QuestionPort::InteractionEndTurn(const Guid& playerId) {
    Ask({.Kind = QuestionKind::EndTurn, .PlayerId = playerId});
}
void QuestionPort::InteractionPlayerTurn(const Guid& playerId) {
    Ask({.Kind = QuestionKind::PlayerTurn, .PlayerId = playerId});
}
void QuestionPort::InteractionOptional(const Guid& playerId, const ActionPtr& optionalAction) {
    Ask({.Kind = QuestionKind::Optional, .PlayerId = playerId, .Actions = {optionalAction}});
}
void QuestionPort::InteractionSelectFaction(const Guid& playerId) {
    Ask({.Kind = QuestionKind::SelectFaction, .PlayerId = playerId});
}
void QuestionPort::InteractionUseBrainstoneAsTokenLost(const Guid& playerId) {
    Ask({.Kind = QuestionKind::UseBrainstoneAsTokenLost, .PlayerId = playerId});
}
void QuestionPort::InteractionSpendBrainstone(const Guid& playerId, int amountOwed) {
    Ask({.Kind = QuestionKind::SpendBrainstone, .PlayerId = playerId, .Amount = amountOwed});
}
void QuestionPort::InteractionAcceptPower(const Guid& playerId, int amount) {
    Ask({.Kind = QuestionKind::AcceptPower, .PlayerId = playerId, .Amount = amount});
}
void QuestionPort::InteractionAdvanceResearch(const Guid& playerId) {
    Ask({.Kind = QuestionKind::AdvanceResearch, .PlayerId = playerId});
}
void QuestionPort::InteractionBuildMine(const Guid& playerId, int freeSteps, int bonusRange) {
    Ask({.Kind = QuestionKind::BuildMine, .PlayerId = playerId, .FreeSteps = freeSteps, .BonusRange = bonusRange});
}
void QuestionPort::InteractionUpgradeToTradingStation(const Guid& playerId) {
    Ask({.Kind = QuestionKind::UpgradeToTradingStation, .PlayerId = playerId});
}
void QuestionPort::InteractionUpgradeToResearchLab(const Guid& playerId) {
    Ask({.Kind = QuestionKind::UpgradeToResearchLab, .PlayerId = playerId});
}
void QuestionPort::InteractionDowngradeResearchLab(const Guid& playerId) {
    Ask({.Kind = QuestionKind::DowngradeResearchLab, .PlayerId = playerId});
}
void QuestionPort::InteractionUpgradeToPlanetaryInstitute(const Guid& playerId) {
    Ask({.Kind = QuestionKind::UpgradeToPlanetaryInstitute, .PlayerId = playerId});
}
void QuestionPort::InteractionUpgradeToAcademy(const Guid& playerId) {
    Ask({.Kind = QuestionKind::UpgradeToAcademy, .PlayerId = playerId});
}
void QuestionPort::InteractionCoverTechTile(const Guid& playerId) {
    Ask({.Kind = QuestionKind::CoverTechTile, .PlayerId = playerId});
}
void QuestionPort::InteractionSwapPlanetaryInstitute(const Guid& playerId) {
    Ask({.Kind = QuestionKind::SwapPlanetaryInstitute, .PlayerId = playerId});
}
void QuestionPort::InteractionGainFederationToken(const Guid& playerId) {
    Ask({.Kind = QuestionKind::GainFederationToken, .PlayerId = playerId});
}
void QuestionPort::InteractionGainTechTile(const Guid& playerId) {
    Ask({.Kind = QuestionKind::GainTechTile, .PlayerId = playerId});
}
void QuestionPort::InteractionGainTerranResources(const Guid& playerId, int powerAmount) {
    Ask({.Kind = QuestionKind::GainTerranResources, .PlayerId = playerId, .Amount = powerAmount});
}
void QuestionPort::InteractionPlaceLostPlanet(const Guid& playerId) {
    Ask({.Kind = QuestionKind::PlaceLostPlanet, .PlayerId = playerId});
}
void QuestionPort::InteractionPlaceSpaceStation(const Guid& playerId) {
    Ask({.Kind = QuestionKind::PlaceSpaceStation, .PlayerId = playerId});
}
void QuestionPort::InteractionPlaceStructureFreely(const Guid& playerId, Structure structureType) {
    Ask({.Kind = QuestionKind::PlaceStructureFreely, .PlayerId = playerId, .StructureType = structureType});
}
void QuestionPort::InteractionRescoreFederation(const Guid& playerId) {
    Ask({.Kind = QuestionKind::RescoreFederation, .PlayerId = playerId});
}
void QuestionPort::InteractionSelectAction(const Guid& playerId, const ActionList& actionsToSelectFrom) {
    Ask({.Kind = QuestionKind::SelectAction, .PlayerId = playerId, .Actions = actionsToSelectFrom});
}
void QuestionPort::InteractionSelectRoundBooster(const Guid& playerId) {
    Ask({.Kind = QuestionKind::SelectRoundBooster, .PlayerId = playerId});
}
void QuestionPort::InteractionStartVessaProject(const Guid& playerId, int bonusRange) {
    Ask({.Kind = QuestionKind::StartVessaProject, .PlayerId = playerId, .BonusRange = bonusRange});
}
void QuestionPort::InteractionUpgradeLowestResearch(const Guid& playerId) {
    Ask({.Kind = QuestionKind::UpgradeLowestResearch, .PlayerId = playerId});
}
void QuestionPort::InteractionFormFederation(const Guid& playerId) {
    Ask({.Kind = QuestionKind::FormFederation, .PlayerId = playerId});
}
void QuestionPort::InteractionZivavVessaPhase(const Guid& playerId, int maxAmount) {
    Ask({.Kind = QuestionKind::ZivavVessaPhase, .PlayerId = playerId, .Amount = maxAmount});
}
void QuestionPort::InteractionRotateSector(const Guid& playerId) {
    Ask({.Kind = QuestionKind::RotateSector, .PlayerId = playerId});
}
void QuestionPort::InteractionFactionBid(const Guid& playerId, const std::vector<Faction>&) {
    Ask({.Kind = QuestionKind::FactionBid, .PlayerId = playerId});
}
void QuestionPort::InteractionExchangeBeforeBuying(const Guid& playerId, const ResourceList& toBePaid) {
    Ask({.Kind = QuestionKind::ExchangeBeforeBuying, .PlayerId = playerId, .Price = toBePaid});
}
void QuestionPort::InteractionDestroyPlanet(const Guid& playerId) {
    Ask({.Kind = QuestionKind::DestroyPlanet, .PlayerId = playerId});
}
void QuestionPort::InteractionConvertTransdim(const Guid& playerId) {
    Ask({.Kind = QuestionKind::ConvertTransdim, .PlayerId = playerId});
}

void QuestionPort::RequestCompleteBoolean(const Guid& playerId, bool boolean, const Guid&) {
    GameLogicController::RequestCompleteBoolean(*game_, playerId, *this, boolean);
}
void QuestionPort::RequestCompleteInteger(const Guid& playerId, int integer, const Guid&) {
    GameLogicController::RequestCompleteInteger(*game_, playerId, *this, integer);
}
void QuestionPort::RequestCompleteIntegerList(const Guid& playerId, const std::vector<int>& list, const Guid&) {
    GameLogicController::RequestCompleteIntegerList(*game_, playerId, *this, list);
}
void QuestionPort::RequestCompleteEnumList(const Guid& playerId, const std::vector<Enumerated>& enumeratedActions,
                                           const Guid&) {
    GameLogicController::RequestCompleteEnumList(*game_, playerId, *this, enumeratedActions);
}
void QuestionPort::RequestEndTurn(const Guid& playerId, const Guid&) {
    GameLogicController::RequestEndTurn(*game_, playerId, *this);
}

namespace {

[[noreturn]] void FailToStore() { throw std::logic_error("Computer players enter no decisions ahead of their turn"); }

}  // namespace

void QuestionPort::RequestSavedBoolean(const Guid&, bool) { FailToStore(); }
void QuestionPort::RequestSavedInteger(const Guid&, int) { FailToStore(); }
void QuestionPort::RequestSavedIntegerList(const Guid&, const std::vector<int>&) { FailToStore(); }
void QuestionPort::RequestSavedEnumList(const Guid&, const std::vector<Enumerated>&) { FailToStore(); }
void QuestionPort::RequestProcessNextOfflineAction(const Guid&) { FailToStore(); }
void QuestionPort::RequestClearOfflineActions(const Guid&) { FailToStore(); }

}  // namespace ulvar
