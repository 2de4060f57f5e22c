/*
 * Turns the enumerated choices of a player's turn into actions and adds them to the game's queue.
 * Each choice is looked up among the actions stored with the player or the game, or its action is
 * built on the spot. A list of choices is taken over whole or not at all: one that leads to no
 * action restores the queue and throws. The actions do not run here, and their costs and
 * preconditions are not looked at.
 */
#include "rules/actions/ActionController.h"
#include "rules/content/ContentBuilder.h"

namespace ulvar::ActionController {
namespace {

using content::Do;
using content::Gain;

template <class Actions>
ActionPtr FirstNamed(const Actions& actions, Enumerated id) {
    const auto found = std::ranges::find_if(actions, [&](const auto& action) { return action->EnumeratedId == id; });
    return found == actions.end() ? nullptr : *found;
}

// Several actions may share a source; the first in the list is taken.
ActionPtr FirstFrom(const ActionList& actions, Source source) {
    const auto found = std::ranges::find_if(actions, [&](const auto& action) { return action->Source == source; });
    return found == actions.end() ? nullptr : *found;
}

/// Fills up resources to the given amounts.
ActionPtr FillUp(const Player& player, std::initializer_list<ResourceAndAmount> targets) {
    // The gap is measured against the stocks at this moment: with 11 ore and a target of 15 the
    // entry is 4, and a stock at its target adds an entry of 0.
    ResourceList missing;
    for (const ResourceAndAmount& target : targets)
        missing.push_back({target.Resource, target.Amount - player.Resources[target.Resource]});
    return Gain(std::move(missing));
}

/// Null when the player does not have the choice.
ActionPtr ActionFor(Enumerated choice, const Game& game, const Player& player) {
    // The range tests rely on the order of the enumerators. An exchange is still searched for in
    // the player's own list, so one the player lacks gives null.
    if (choice >= Enumerated::Exch4pw1q && choice <= Enumerated::Exch4c1k)
        return FirstNamed(player.ExchangeActions, choice);
    // The distance from the first enumerator is the index: the one two places after Act3pw2t reads
    // entry 2. The list must keep the order of the enumerators, and an index past its end throws
    // instead of giving null.
    if (choice >= Enumerated::Act3pw2t && choice <= Enumerated::Act7pw3k)
        return game.PowerActions.at(+choice - +Enumerated::Act3pw2t);
    if (choice >= Enumerated::Act2qVP_types && choice <= Enumerated::Act4qTech)
        return game.QICActions.at(+choice - +Enumerated::Act2qVP_types);

    switch (choice) {
    case Enumerated::ChallengeAct3p2range:
    case Enumerated::ChallengeAct4p1c1o1k:
    case Enumerated::ChallengeAct3pTransdim: return FirstNamed(game.PowerActions, choice);
    case Enumerated::ChallengeAct4qfed:
    case Enumerated::ChallengeAct5q2adv: return FirstNamed(game.QICActions, choice);

    case Enumerated::EndTurn: return std::make_shared<EndTurnAction>();
    case Enumerated::Pass: return std::make_shared<PassAction>();
    case Enumerated::PlayerBuildMine: return player.BuildMineAction;
    case Enumerated::PlayerBuildTradingStation: return player.BuildTradingStationAction;
    case Enumerated::PlayerBuildResearchLab: return player.BuildResearchLabAction;
    case Enumerated::PlayerBuildPlanetaryInstitute: return player.BuildPlanetaryInstituteAction;
    case Enumerated::PlayerBuildAcademy: return player.BuildAcademyAction;
    case Enumerated::PlayerAdvanceResearch: return player.AdvanceResearchAction;
    case Enumerated::PlayerStartVessaProject: return player.StartVessaProjectAction;
    case Enumerated::PlayerFormFederation: return player.FormFederationAction;
    case Enumerated::PlayerBurn: return player.BurnPowerAction;

    case Enumerated::PlayerBooster: return FirstFrom(player.AdditionalActions, Source::RoundBooster);
    case Enumerated::PlayerFactionExhaustableAction: return FirstFrom(player.AdditionalActions, Source::Faction);
    case Enumerated::PlayerAcademyExhaustableAction: return FirstFrom(player.AdditionalActions, Source::Academy);
    case Enumerated::PlayerPlanetaryInstituteExhaustableAction:
        return FirstFrom(player.AdditionalActions, Source::PlanetaryInstitute);
    case Enumerated::AdvancedTechKnowledge3:
    case Enumerated::AdvancedTechOre3:
    case Enumerated::AdvancedTechQIC5c:
    case Enumerated::StandardTechPower4:
    case Enumerated::ChallengeAdvTechDestroyPlanet:
    case Enumerated::ChallengeAct1k3o:
    case Enumerated::ChallengeAct4c8vp: return FirstNamed(player.AdditionalActions, choice);

    case Enumerated::MaxResources:
        return FillUp(player,
                      {{Resource::Credits, 30}, {Resource::Ore, 15}, {Resource::Knowledge, 15}, {Resource::QIC, 30}});
    case Enumerated::MaxPower:
        return FillUp(
            player,
            {{Resource::Power1, 50}, {Resource::Power2, 50}, {Resource::Power3, 50}, {Resource::PowerVessa, 50}});
    case Enumerated::Skip_OnlyForPlanning: return Do<ContinueAction>().AsMainAction();
    default: return nullptr;
    }
}

}  // namespace

void AddToEnumsToEnqueuedActions(Game& game, Player& activeplayer, const std::vector<Enumerated>& enumeratedActions,
                                 bool insertToTop) {
    ActionList& queue = game.RoundDescription.EnqueuedActions.Records();
    const std::size_t numWaiting = queue.size();
    try {
        // Every choice is resolved before any of the new actions runs, so fill-up amounts ignore
        // what earlier choices in the list will gain or spend.
        for (Enumerated choice : enumeratedActions) {
            // A null goes in first and is found on the next line; the handler below cuts it off
            // again, along with the choices added before it.
            queue.push_back(ActionFor(choice, game, activeplayer));
            if (!queue.back()) throw RulesError("Don't have action defined for this enum");
        }
    } catch (...) {
        queue.resize(numWaiting);
        throw;
    }
    // Keeps the choices in their order: waiting A, B and new X, Y stand as A, B, X, Y and become
    // X, Y, A, B.
    if (insertToTop) std::rotate(queue.begin(), queue.begin() + static_cast<std::ptrdiff_t>(numWaiting), queue.end());
}

// True as soon as one choice is a fill-up or the planning skip; an empty list gives false.
bool HoldsToolChoice(const std::vector<Enumerated>& enumeratedActions) {
    return std::ranges::any_of(enumeratedActions, [](Enumerated choice) {
        return choice == Enumerated::MaxResources || choice == Enumerated::MaxPower ||
               choice == Enumerated::Skip_OnlyForPlanning;
    });
}

}  // namespace ulvar::ActionController
