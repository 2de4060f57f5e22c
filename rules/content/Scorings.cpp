/*
 * Builds the full lists of round and end scorings from two local tables. Every call makes new
 * objects, so two callers share none of them, and the lists keep the order of the tables.
 */
#include "rules/content/GameComponentController.h"

namespace ulvar::GameComponentController {

std::vector<std::shared_ptr<RoundScoring>> CreateAllRoundScorings() {
    using enum SpecificRoundScoring;
    using enum ActionType;
    struct ScoringContent {
        SpecificRoundScoring id;
        std::vector<ActionType> triggers;
        int score;
    };
    // An entry may have several triggers with one score: the institute and the academy upgrade
    // both stand for 5. The score may be negative. This table can't be constexpr like the one for
    // end scorings, because its vectors allocate memory.
    const ScoringContent contents[] = {
        {Step2, {StepPlanet}, 2},
        {AdvanceResearch2, {AdvanceResearch}, 2},
        {Mine2, {BuildMine}, 2},
        {Federation5, {GainFederationToken}, 5},
        {TradingStation4, {UpgradeToTradingStation}, 4},
        {MineVessa4, {BuildVessaMine}, 4},
        {InstituteAcademy5, {UpgradeToPlanetaryInstitute, UpgradeToAcademy}, 5},
        {TradingStation3, {UpgradeToTradingStation}, 3},
        {MineVessa3, {BuildVessaMine}, 3},
        {AdvanceResearchNegative5, {AdvanceResearch}, -5},
    };

    std::vector<std::shared_ptr<RoundScoring>> scorings;
    // The unary plus turns the enum value into the plain number that the scoring stores as its id.
    for (const auto& [id, triggers, score] : contents)
        scorings.push_back(std::make_shared<RoundScoring>(RoundScoring{+id, score, triggers}));
    return scorings;
}

std::vector<std::shared_ptr<EndScoring>> CreateAllEndScorings() {
    using enum SpecificEndScoring;
    struct ScoringContent {
        SpecificEndScoring id;
        int neutralAmount;
    };
    // Both research entries have -1 where the others have a count of zero or more.
    constexpr ScoringContent contents[] = {
        {Structures, 11}, {StructuresInFederation, 10},
        {PlanetTypes, 5}, {VessaPlanets, 4},
        {Sectors, 6},     {Satellites, 8},
        {Research, -1},   {LeastResearch, -1},
    };

    std::vector<std::shared_ptr<EndScoring>> scorings;
    for (const auto& [id, neutralAmount] : contents)
        scorings.push_back(std::make_shared<EndScoring>(EndScoring{+id, neutralAmount}));
    return scorings;
}

}  // namespace ulvar::GameComponentController
