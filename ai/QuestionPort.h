#pragma once

#include "ai/Question.h"
#include "rules/actions/IUlvarMessageManager.h"

namespace ulvar {

struct Game;

/// The port of a game that runs by itself. It keeps the questions of the rules until a loop takes them, one after the
/// other, and brings the answers into the game at once. Nobody watches, unless a derived port shows the reports.
///
///     while (!game.MetaGameInfos.GameEnded)
///         Answer(game, port.TakeQuestion(), player, port);
class QuestionPort : public IUlvarMessageManager {
public:
    explicit QuestionPort(Game& game) : game_(&game) {}

    /// Turns to another game, or to the same one set back to an earlier position, and forgets what was asked.
    void Serve(Game& game);

    bool HasQuestion() const;
    /// The decision that the rules need next. In an auction where all bid at once, bids that nobody asked for again
    /// are taken up by themselves. "No Action to Do" when nothing is open.
    Question TakeQuestion();

    Guid GameId() const override;
    bool WantsReports() const override { return false; }
    /// Computers take nothing back.
    bool WantsSavePoints() const override { return false; }

    void InteractionEndTurn(const Guid& playerId) override;
    void InteractionPlayerTurn(const Guid& playerId) override;
    void InteractionOptional(const Guid& playerId, const ActionPtr& optionalAction) override;
    void InteractionSelectFaction(const Guid& playerId) override;
    void InteractionUseBrainstoneAsTokenLost(const Guid& playerId) override;
    void InteractionSpendBrainstone(const Guid& playerId, int amountOwed) override;
    void InteractionAcceptPower(const Guid& playerId, int amount) override;
    void InteractionAdvanceResearch(const Guid& playerId) override;
    void InteractionBuildMine(const Guid& playerId, int freeSteps, int bonusRange) override;
    void InteractionUpgradeToTradingStation(const Guid& playerId) override;
    void InteractionUpgradeToResearchLab(const Guid& playerId) override;
    void InteractionDowngradeResearchLab(const Guid& playerId) override;
    void InteractionUpgradeToPlanetaryInstitute(const Guid& playerId) override;
    void InteractionUpgradeToAcademy(const Guid& playerId) override;
    void InteractionCoverTechTile(const Guid& playerId) override;
    void InteractionSwapPlanetaryInstitute(const Guid& playerId) override;
    void InteractionGainFederationToken(const Guid& playerId) override;
    void InteractionGainTechTile(const Guid& playerId) override;
    void InteractionGainTerranResources(const Guid& playerId, int powerAmount) override;
    void InteractionPlaceLostPlanet(const Guid& playerId) override;
    void InteractionPlaceSpaceStation(const Guid& playerId) override;
    void InteractionPlaceStructureFreely(const Guid& playerId, Structure structureType) override;
    void InteractionRescoreFederation(const Guid& playerId) override;
    void InteractionSelectAction(const Guid& playerId, const ActionList& actionsToSelectFrom) override;
    void InteractionSelectRoundBooster(const Guid& playerId) override;
    void InteractionStartVessaProject(const Guid& playerId, int bonusRange) override;
    void InteractionUpgradeLowestResearch(const Guid& playerId) override;
    void InteractionFormFederation(const Guid& playerId) override;
    void InteractionZivavVessaPhase(const Guid& playerId, int maxAmount) override;
    void InteractionRotateSector(const Guid& playerId) override;
    void InteractionFactionBid(const Guid& playerId, const std::vector<Faction>& factionsForAuction) override;
    void InteractionExchangeBeforeBuying(const Guid& playerId, const ResourceList& toBePaid) override;
    void InteractionDestroyPlanet(const Guid& playerId) override;
    void InteractionConvertTransdim(const Guid& playerId) override;

    /// Answers go into the port's own game, whatever id they carry.
    void RequestCompleteBoolean(const Guid& playerId, bool boolean, const Guid& gameId) override;
    void RequestCompleteInteger(const Guid& playerId, int integer, const Guid& gameId) override;
    void RequestCompleteIntegerList(const Guid& playerId, const std::vector<int>& list, const Guid& gameId) override;
    void RequestCompleteEnumList(const Guid& playerId, const std::vector<Enumerated>& enumeratedActions,
                                 const Guid& gameId) override;
    void RequestEndTurn(const Guid& playerId, const Guid& gameId) override;
    /// Computer players enter nothing ahead of their turn: these fail.
    void RequestSavedBoolean(const Guid& playerId, bool boolean) override;
    void RequestSavedInteger(const Guid& playerId, int integer) override;
    void RequestSavedIntegerList(const Guid& playerId, const std::vector<int>& list) override;
    void RequestSavedEnumList(const Guid& playerId, const std::vector<Enumerated>& actions) override;
    void RequestProcessNextOfflineAction(const Guid& playerId) override;
    void RequestClearOfflineActions(const Guid& playerId) override;

private:
    void Ask(Question question);

    Game* game_;
    /// The next one first.
    std::vector<Question> waiting_;
    /// How many of them were asked since the last answer.
    std::size_t newQuestions_ = 0;
};

}  // namespace ulvar
