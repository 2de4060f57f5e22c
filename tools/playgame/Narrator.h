/*
 * Declares the observer that puts a game into words while it is being played. It receives reports
 * through the overridden Display methods and holds them back, one Line per player, until the
 * caller's TellDecision shows that a decision is complete. The caller therefore has to call
 * TellDecision after each answered question, with the question that follows or null, and
 * TellRanking once the scores are final. Text goes straight to the stream given at construction.
 */
#pragma once

#include "ai/QuestionPort.h"
#include "rules/model/Game.h"

#include <ostream>

namespace ulvar {

/// Tells a game in the terminal: a line for what each decision brings each player, and a heading for each round.
class Narrator final : public QuestionPort {
public:
    // Writes the first heading at once, so that everything reported before round 1 stands under
    // it. The game and the stream are kept by reference and must outlive the narrator.
    Narrator(Game& game, std::ostream& out) : QuestionPort(game), game_(game), out_(out) { out_ << "Set-up\n"; }

    /// Writes what a decision brought, once the player has decided everything that belongs to it.
    void TellDecision(const Question& answered, const Question* next);
    // Writes what is still waiting before the ranking, and explains each total by its parts.
    void TellRanking();

    bool WantsReports() const override { return true; }
    // Notes the choices that are worth a deed and then lets the base class handle the call as
    // usual.
    void RequestCompleteEnumList(const Guid& playerId, const std::vector<Enumerated>& enumeratedActions,
                                 const Guid& gameId) override;

    void DisplayRoundStart(int roundIndex) override;
    void DisplayPlayerChoseFaction(const Guid& playerId, Faction choice) override;
    void DisplayFactionChoiceForAuction(const Guid& playerId, Faction choice) override;
    void DisplayFinalAuctionResults(const std::vector<int>& factionIndicies,
                                    const std::vector<int>& finalBids) override;
    void DisplayRotateSector(const Guid& playerId, int sectorLocation, bool clockwise) override;

    // Of these values only the resources are told.
    void DisplayGainResource(const Guid& playerId, const ResourceList& resources, int bowl1to2, int bowl2to3,
                             int oldBrainstoneLocation, int newBrainstoneLocation) override;
    void DisplaySpendResource(const Guid& playerId, const ResourceList& resources) override;
    void DisplaySpendPower(const Guid& playerId, int powerSpent, int movedTokens) override;
    void DisplaySpendPowerTokens(const Guid& playerId, const std::array<int, 3>& amounts) override;
    void DisplayBurnPower(const Guid& playerId, int amount, bool toVessa) override;

    void DisplayBuildMine(const Guid& playerId, Coordinate location) override;
    void DisplayBuildSecondaryMine(const Guid& playerId, Coordinate location) override;
    void DisplayUpgradeToTradingStation(const Guid& playerId, Coordinate location) override;
    void DisplayUpgradeToResearchLab(const Guid& playerId, Coordinate location) override;
    void DisplayDowngradeResearchLab(const Guid& playerId, Coordinate location) override;
    void DisplayUpgradeToPlanetaryInstitute(const Guid& playerId, Coordinate location) override;
    void DisplaySwapPlanetaryInstitute(const Guid& playerId, int oldLocation, int newLocation) override;
    void DisplayUpgradeToAcademy(const Guid& playerId, Coordinate location, bool academy2) override;
    void DisplayPlaceStructureFreely(const Guid& playerId, Structure structureType, Coordinate location) override;
    void DisplayPlaceSpaceStation(const Guid& playerId, Coordinate location) override;
    void DisplayPlaceLostPlanet(const Guid& playerId, Coordinate location) override;
    void DisplayStartVessaProject(const Guid& playerId, Coordinate location) override;
    void DisplayConvertTransdim(const Guid& playerId, Coordinate location) override;
    void DisplayDestroyPlanet(const Guid& playerId, Coordinate location, const Guid& owner,
                              Structure lostStructure) override;

    void DisplayAdvanceResearch(const Guid& playerId, ResearchArea area, int newRank) override;
    void DisplayGainStandardTechTile(const Guid& playerId, SpecificStandardTechTile tile) override;
    void DisplayGainAdvancedTechTile(const Guid& playerId, SpecificAdvancedTechTile tile) override;
    void DisplayFormFederation(const Guid& playerId, const std::vector<Coordinate>& locations) override;
    void DisplayGainFederationToken(const Guid& playerId, SpecificFederation federation) override;
    void DisplaySelectRoundBooster(const Guid& playerId, int oldIndex, int newIndex) override;
    void DisplayChallengeResult(ChallengeType currentChallenge, bool success) override;

private:
    /// What one player did, paid and got.
    struct Line {
        // The key of the line. LineOf looks for it before it adds a line, so no player has two at
        // a time.
        Guid player;
        // Fixed when the line is created; only AddFaction changes it later.
        std::string name;
        // Ready-made phrases without the name, such as "passes", in the order of the reports.
        // Flush appends the amounts below as further phrases.
        std::vector<std::string> deeds;
        int burntTokens = 0;
        // Sums over the whole decision, not a list of single payments. The same holds for what is
        // gained.
        ResourceList paid;
        ResourceList gained;
    };

    // Finds or creates the line. Don't keep the reference across a call for another player, since
    // adding a line may move the others.
    Line& LineOf(const Guid& player);
    void Add(const Guid& player, std::string deed) { LineOf(player).deeds.push_back(std::move(deed)); }
    void AddFaction(const Guid& player, std::string deed);
    // Adds the planet, or "in space", and the coordinate to the deed.
    void AddAt(const Guid& player, const std::string& deed, Coordinate location);
    void Flush();
    void Heading(const std::string& text);
    std::string NameOfPlayer(const Guid& id) const;

    // Read only here, although the constructor needs a changeable game for the base class.
    const Game& game_;
    std::ostream& out_;
    // What has been reported since the last Flush. That it is empty has a meaning, too:
    // TellDecision reads it as declined power.
    std::vector<Line> lines_;
};

}  // namespace ulvar
