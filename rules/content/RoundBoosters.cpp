/*
 * Builds the round boosters from a table. Each row gives an income and may add a special action or
 * an action for passing; MakeBooster turns the row into a RoundBooster and marks its actions with
 * their source, so rows need not do so themselves.
 */
#include "rules/content/ContentBuilder.h"
#include "rules/content/GameComponentController.h"

namespace ulvar::GameComponentController {

namespace {

using namespace content;
using enum Resource;

// An action left out of a row stays null, which means that the booster has none of that kind.
struct BoosterContent {
    SpecificRoundBooster id;
    ResourceList income;
    ActionPtr specialAction;
    ActionPtr whenPassed;
};

RoundBooster MakeBooster(const BoosterContent& booster) {
    // The loop copies pointers, so the source is written to the booster's own actions. It reaches
    // the first action of a chain and not its follow-ups, which is why the academy part of
    // Income4Power_PassScore4PerInstituteAcademy names its source itself.
    for (const ActionPtr& action : {booster.specialAction, booster.whenPassed})
        if (action) action->Source = Source::RoundBooster;
    return {+booster.id, Gain(booster.income).From(Source::RoundBooster), booster.specialAction, booster.whenPassed};
}

}  // namespace

std::vector<RoundBooster> CreateAllRoundBoosters() {
    using enum SpecificRoundBooster;
    // Where a free step is given, action and condition must name the same number, or the check
    // would judge another mine than the one built. That row also asks for at most 7 mines, so with
    // 8 it is closed.
    const BoosterContent contents[] = {
        {.id = IncomeKnowledgeOre, .income = {{Ore, 1}, {Knowledge, 1}}},
        {.id = IncomeOre2Tokens, .income = {{PowerToken, 2}, {Ore, 1}}},
        {.id = IncomeQIC2Credits, .income = {{QIC, 1}, {Credits, 2}}},
        {.id = Income2Credits_FreeStep,
         .income = {{Credits, 2}},
         .specialAction =
             BuildMine({.freeSteps = 1}).OncePerRound().If(CanPlaceMine({.freeSteps = 1}), HasAtMost({{Mines, 7}}))},
        {.id = Income2Power_TempRange3,
         .income = {{PowerAmount, 2}},
         .specialAction = BuildMineOrStartVessaProject({.range = 3}).OncePerRound()},
        {.id = IncomeOre_PassScore1PerMine,
         .income = {{Ore, 1}},
         .whenPassed = GainPerStructure(Structure::Mine, {Score, 1})},
        {.id = IncomeOre_PassScore2PerTradingStation,
         .income = {{Ore, 1}},
         .whenPassed = GainPerStructure(Structure::TradingStation, {Score, 2})},
        {.id = IncomeKnowledge_PassScore3PerResearchLab,
         .income = {{Knowledge, 1}},
         .whenPassed = GainPerStructure(Structure::ResearchLab, {Score, 3})},
        {.id = Income4Power_PassScore4PerInstituteAcademy,
         .income = {{PowerAmount, 4}},
         .whenPassed = GainPerStructure(Structure::PlanetaryInstitute, {Score, 4})
                           .Then(GainPerStructure(Structure::Academy, {Score, 4}).From(Source::RoundBooster))},
        {.id = Income4Credits_PassScore1PerVessa,
         .income = {{Credits, 4}},
         .whenPassed = GainPerVessaPlanet({Score, 1})},
        // Takes an ore, and charges 1 power, whatever its name says.
        {.id = Income2QIC4PowerNegativeOre, .income = {{QIC, 2}, {PowerAmount, 1}, {Ore, -1}}},
        {.id = Income2Credits_Pass3PerFederation,
         .income = {{Credits, 2}},
         .whenPassed = GainPerFederation({Score, 3})},
    };

    std::vector<RoundBooster> boosters;
    for (const BoosterContent& booster : contents) boosters.push_back(MakeBooster(booster));
    return boosters;
}

}  // namespace ulvar::GameComponentController
