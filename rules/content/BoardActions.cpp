/*
 * Makes the actions of the shared board that are paid with power or QIC, plus the extra ones of a
 * challenge. Each starts from BoardAction, which sets the price, the choice id and the use once
 * per round, and then gets its effects as follow-ups. Every call builds new records, so using up
 * an action in one game leaves the others alone. Challenge actions go to the end, so the standard
 * ones keep their places in the list.
 */
#include "rules/content/ContentBuilder.h"
#include "rules/content/GameComponentController.h"

namespace ulvar::GameComponentController {

namespace {

using namespace content;
using enum Resource;
using enum Enumerated;

/// An action of the shared board, for whoever comes first in a round. The price is the last condition of the standard
/// actions, where a scenario finds and changes it.
Draft<SpendResourceAction> BoardAction(Enumerated id, ResourceAndAmount price,
                                       const PreconditionList& conditions = {}) {
    Draft<SpendResourceAction> action = Spend({price}).ChosenAs(id).OncePerRound();
    for (const PreconditionPtr& condition : conditions) action.If(condition);
    // The price now stands in the record twice, as the payment and as this condition, so a change
    // of price has to reach both.
    return action.If(Has({price}));
}

}  // namespace

std::vector<std::shared_ptr<SpendResourceAction>> CreateAllPowerActions(ChallengeType challenge) {
    // The free steps in a condition must match those in its follow-up. If only BuildMine had them,
    // a mine that needs the free step to be affordable would not open the action.
    std::vector<std::shared_ptr<SpendResourceAction>> actions = {
        BoardAction(Act3pw2t, {PowerAmount, 3}).Then(Gain({{PowerToken, 2}})),
        BoardAction(Act3pw1step, {PowerAmount, 3}, {CanPlaceMine({.freeSteps = 1}), HasAtMost({{Mines, 7}})})
            .Then(BuildMine({.freeSteps = 1})),
        BoardAction(Act4pw2k, {PowerAmount, 4}).Then(Gain({{Knowledge, 2}})),
        BoardAction(Act4pw7c, {PowerAmount, 4}).Then(Gain({{Credits, 7}})),
        BoardAction(Act4pw2o, {PowerAmount, 4}).Then(Gain({{Ore, 2}})),
        BoardAction(Act5pw2step, {PowerAmount, 5}, {CanPlaceMine({.freeSteps = 2}), HasAtMost({{Mines, 7}})})
            .Then(BuildMine({.freeSteps = 2})),
        BoardAction(Act7pw3k, {PowerAmount, 7}).Then(Gain({{Knowledge, 3}})),
    };

    if (challenge == ChallengeType::SquidProQuo)
        actions.push_back(
            BoardAction(ChallengeAct4p1c1o1k, {PowerAmount, 4}).Then(Gain({{Knowledge, 1}, {Ore, 1}, {Credits, 1}})));

    // The two branches mirror the choices in BuildMineOrStartVessaProject, so the action is open
    // only when one of them is. Exchanges don't count here, though they do in the choices
    // themselves. Added after BoardAction, this condition follows the price, which is therefore
    // not the last one.
    if (challenge == ChallengeType::TheDroidAwakens)
        actions.push_back(BoardAction(ChallengeAct3p2range, {PowerAmount, 3})
                              .If(AnyOf({AllOf({CanPlaceMine({.range = 2}, WithoutExchanges), HasAtMost({{Mines, 7}})}),
                                         CanStartVessaProject({.range = 2}, WithoutExchanges)}))
                              .Then(BuildMineOrStartVessaProject({.range = 2})));

    if (challenge == ChallengeType::CrimsonPlague) {
        auto hasVessaformer = std::make_shared<HasPlanetOfTypePrecondition>();
        hasVessaformer->PlanetType = PlanetType::Transdim;
        // A Location of -1 is no hex on the map, so the record itself names no planet.
        actions.push_back(BoardAction(ChallengeAct3pTransdim, {PowerAmount, 3})
                              .If(hasVessaformer)
                              .Then(Do<ConvertTransdimAction>().With(&ConvertTransdimAction::Location, -1)));
    }
    return actions;
}

std::vector<std::shared_ptr<SpendResourceAction>> CreateQICActions(ChallengeType challenge) {
    // With planets of five types the first action scores 3 + 5 = 8. Both gains name their source,
    // since From marks only the record it is called on.
    std::vector<std::shared_ptr<SpendResourceAction>> actions = {
        BoardAction(Act2qVP_types, {QIC, 2})
            .Then(Gain({{Score, 3}}).From(Source::QICAction), GainPerPlanetType({Score, 1}).From(Source::QICAction)),
        BoardAction(Act3qRescoreFed, {QIC, 3}, {Check<HasAnyFederationPrecondition>()})
            .Then(Do<RescoreFederationAction>().From(Source::QICAction)),
        BoardAction(Act4qTech, {QIC, 4}).Then(GainTechTile()),
    };

    // The quiet condition sits on the follow-up, not on the action, so having no token left
    // doesn't keep a player from choosing it.
    if (challenge == ChallengeType::WaterWorld)
        actions.push_back(
            BoardAction(ChallengeAct4qfed, {QIC, 4})
                .Then(Do<GainFederationTokenAction>().If(Quietly(Check<AnyFederationTokensLeftPrecondition>()))));

    if (challenge == ChallengeType::RingWorld) {
        const auto advance = [] {
            return Do<AdvanceResearchAction>().If(Quietly(Check<CanAdvanceAnyResearchPrecondition>()));
        };
        // Calling advance twice makes two records, each with its own condition. Copies of one
        // draft would share a single record.
        actions.push_back(BoardAction(ChallengeAct5q2adv, {QIC, 5}).Then(advance(), advance()));
    }
    return actions;
}

}  // namespace ulvar::GameComponentController
