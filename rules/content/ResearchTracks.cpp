/*
 * Builds the rewards of the six research tracks as lists of actions, with the level as index. A
 * null entry means that the level has nothing to run. Costs are set to a new value, while economy
 * and science income is replaced: each level first removes what the track paid before, found by
 * its source.
 */
#include "rules/content/ContentBuilder.h"
#include "rules/content/GameComponentController.h"

namespace ulvar::GameComponentController {

namespace {

using namespace content;
using enum Resource;

Draft<ChangeTerraformingCostAction> StepsCost(int ore) {
    return Do<ChangeTerraformingCostAction>().With(&ChangeTerraformingCostAction::NewCost, ore);
}

// The cost is a new value, not a change: levels 1, 3 and 4 set it to 6, 4 and 3, and each brings
// one more Vessaformer.
Draft<GainResourceAction> VessaformerAndProjectsCost(int tokens) {
    return Gain({{Vessaformer, 1}})
        .Then(Do<ChangeVessaProjectCostAction>().With(&ChangeVessaProjectCostAction::NewCost, tokens));
}

Draft<RemoveIncomeAction> EndIncome(Source track) {
    return Do<RemoveIncomeAction>().With(&RemoveIncomeAction::SourceToRemove, track);
}

/// The level's income takes the place of the one before.
Draft<RemoveIncomeAction> Income(Source track, ResourceList income) {
    // From(track) is the mark by which the next level finds this income and removes it. Without
    // it, economy levels 1 and 2 would add up to 4 credits instead of 2.
    return EndIncome(track).Then(AddIncome(std::move(income)).From(track));
}

/// At the top the track's income ends with one large payment.
Draft<RemoveIncomeAction> FinalPayment(Source track, ResourceList payment) {
    return EndIncome(track).Then(Gain(std::move(payment)).From(track));
}

}  // namespace

std::vector<ActionList> CreateAllResearchActions() {
    // Levels 0 to 5 of each track. Nobody advances to level 0.
    // clang-format off
    const ActionList terraforming = {
        StepsCost(3), Gain({{Ore, 2}}), StepsCost(2), StepsCost(1), Gain({{Ore, 2}}),
        Do<GainFederationTokenAction>().With(&GainFederationTokenAction::TerraformingTrack, true),
    };
    const ActionList navigation = {
        ChangeRange(0), Gain({{QIC, 1}}), ChangeRange(1), Gain({{QIC, 1}}), ChangeRange(1),
        ChangeRange(1).Then(Do<PlaceLostPlanetAction>()),
    };
    const ActionList intelligence = {
        nullptr, Gain({{QIC, 1}}), Gain({{QIC, 1}}), Gain({{QIC, 2}}), Gain({{QIC, 2}}), Gain({{QIC, 4}}),
    };
    // clang-format on
    const ActionList vessaProject = {
        nullptr,
        VessaformerAndProjectsCost(6),
        Gain({{PowerToken, 3}}),
        VessaformerAndProjectsCost(4),
        VessaformerAndProjectsCost(3),
        Gain({{Score, 4}}).From(Source::VessaTrack).Then(GainPerVessaPlanet({Score, 1}).From(Source::VessaTrack)),
    };
    // On reaching level 5, the income of 2 ore, 4 credits and 4 power stops, and 3 ore, 6 credits
    // and 6 power are paid once.
    const ActionList economy = {
        nullptr,
        Income(Source::EconTrack, {{Credits, 2}, {PowerAmount, 1}}),
        Income(Source::EconTrack, {{Ore, 1}, {Credits, 2}, {PowerAmount, 2}}),
        Income(Source::EconTrack, {{Ore, 1}, {Credits, 3}, {PowerAmount, 3}}),
        Income(Source::EconTrack, {{Ore, 2}, {Credits, 4}, {PowerAmount, 4}}),
        FinalPayment(Source::EconTrack, {{Ore, 3}, {Credits, 6}, {PowerAmount, 6}}),
    };
    const ActionList science = {
        nullptr,
        Income(Source::ScienceTrack, {{Knowledge, 1}}),
        Income(Source::ScienceTrack, {{Knowledge, 2}}),
        Income(Source::ScienceTrack, {{Knowledge, 3}}),
        Income(Source::ScienceTrack, {{Knowledge, 4}}),
        FinalPayment(Source::ScienceTrack, {{Knowledge, 9}}),
    };
    // The lists carry no names, so a track is known by its position here, and the order must stay.
    return {terraforming, navigation, intelligence, vessaProject, economy, science};
}

}  // namespace ulvar::GameComponentController
