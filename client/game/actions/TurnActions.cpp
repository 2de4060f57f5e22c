/*
 * Lists the once-a-round actions, decides whether a player can take them, and maps them to
 * answers, text keys and signs. IsAvailable() joins the rules' preconditions with LeavesEnough(),
 * which looks ahead to the building that an action leads to. That look-ahead is recursive: a
 * payment is tried in each possible way, and its follow-up actions are then checked against the
 * player as he would be after paying. Nothing here changes the game or the player, since payments
 * are worked out on copies.
 */
#include "client/game/actions/TurnActions.h"

#include "client/board/HexActions.h"
#include "rules/actions/PreconditionController.h"
#include "rules/board/FederationTerms.h"
#include "rules/economy/Expenses.h"
#include "rules/economy/PlayerController.h"

#include <algorithm>
#include <stdexcept>

namespace ulvar::TurnActions {

namespace {

using enum Resource;

// Reverses the standard actions and leaves the scenario's own where they are, so A, B, C, S
// becomes C, B, A, S. This needs records that hold the standard actions first, from the cheapest
// up, and scenario ids greater than lastStandard. Without scenario actions the whole list is
// reversed.
template <typename Records>
ActionList ScenariosLast(const Records& records, Enumerated lastStandard) {
    ActionList actions(records.begin(), records.end());
    const auto scenario = std::ranges::find_if(
        actions, [lastStandard](const ActionPtr& action) { return action->EnumeratedId > lastStandard; });
    std::reverse(actions.begin(), scenario);
    return actions;
}

struct NamedByResources {
    const char* term;
    ActionType type;
    ResourceList resources;
};

const char* TermByType(ActionType type) {
    switch (type) {
    case ActionType::BuildMine: return "FreeTerraform";
    case ActionType::SelectAction: return "BonusRange";
    case ActionType::PlaceSpaceStation: return "PlaceSpaceStation";
    case ActionType::SwapPlanetaryInstitute: return "SwapPlanetaryInstitute";
    case ActionType::DowngradeResearchLab: return "DowngradeResearchLab";
    case ActionType::UpgradeLowestResearch: return "UpgradeLowestResearch";
    case ActionType::DestroyPlanet: return "DestroyPlanet";
    default: return "";
    }
}

// Accepts only GainResource and SpendResource actions, since any other type would be cast wrongly
// below.
const char* TermByResources(const ActionPtr& action) {
    static const NamedByResources all[] = {
        {"Gain4Credits", ActionType::GainResource, {{Credits, 4}}},
        {"Gain3Ore", ActionType::GainResource, {{Ore, 3}}},
        {"Gain3Knowledge", ActionType::GainResource, {{Knowledge, 3}}},
        {"Gain1QIC", ActionType::GainResource, {{QIC, 1}}},
        {"Gain1QIC5Credits", ActionType::GainResource, {{QIC, 1}, {Credits, 5}}},
        {"Gain4Power", ActionType::GainResource, {{PowerAmount, 4}}},
        {"Spend1KnowledgeFor2Ore", ActionType::SpendResource, {{Knowledge, 1}}},
        {"Spend4CreditsFor8VP", ActionType::SpendResource, {{Credits, 4}}},
        {"DestroyPlanet", ActionType::SpendResource, {{PowerAmount, 10}}},
    };
    const ResourceList& resources = action->Type == ActionType::GainResource
                                        ? As<GainResourceAction>(action).ResourcesAndAmounts
                                        : As<SpendResourceAction>(action).ResourcesAndAmounts;
    for (const NamedByResources& known : all) {
        // The whole list must match, so one QIC with five credits is not taken for one QIC alone.
        // For a payment only the price is compared, not what it brings, so a new action with a
        // known price and type would get the existing term.
        if (known.type == action->Type && known.resources == resources) return known.term;
    }
    return "";
}

/// Whether the player can still build after this payment. The rules check the conditions again after power tokens have
/// been burnt, so the check here does the same.
bool LeavesEnoughAfter(const SpendResourceAction& payment, const Game& game, const Player& player) {
    const auto isForBuilding = [](const ActionPtr& next) {
        return next->Type == ActionType::BuildMine || next->Type == ActionType::SelectAction;
    };
    // Without a follow-up that builds, nothing more has to be paid, and the costly search through
    // the payments is skipped.
    if (std::ranges::none_of(payment.FollowUpActions, isForBuilding)) return true;
    const auto ways = PlayerController::AlternativePayments(player, payment.ResourcesAndAmounts);
    // One way of paying is enough, but it must pass both tests by itself. If there is no way to
    // pay, the result is false.
    return std::ranges::any_of(ways, [&](const PlayerController::PaymentAndConversions& way) {
        // The empty price applies just the exchanges. This is the player between the exchanges and
        // the payment, at the point where the conditions are checked again.
        const Player burnt = PlayerController::ExpenseOf(player, way.conversionActions, {}).Payer;
        if (!PreconditionController::CheckAllPreconditions(payment, game, burnt, true)) return false;
        const Player payer =
            PlayerController::ExpenseOf(player, way.conversionActions, payment.ResourcesAndAmounts).Payer;
        // The follow-up actions are judged by what is left after both the exchanges and the price,
        // so the same resources are not counted twice.
        return std::ranges::all_of(payment.FollowUpActions,
                                   [&](const ActionPtr& next) { return LeavesEnough(*next, game, payer); });
    });
}

}  // namespace

// The second argument is the last standard id of each kind. A new standard action with a greater
// id would be treated as a scenario's action and stay at the end.
ActionList PowerActions(const Game& game) { return ScenariosLast(game.PowerActions, Enumerated::Act7pw3k); }
ActionList QicActions(const Game& game) { return ScenariosLast(game.QICActions, Enumerated::Act4qTech); }

ActionList SpecialActions(const Player& player) {
    ActionList special;
    // AdditionalActions can also hold actions that are not used up when taken. Those are left out
    // here.
    std::ranges::copy_if(player.AdditionalActions, std::back_inserter(special),
                         [](const ActionPtr& action) { return action->Exhaustable; });
    return special;
}

bool LeavesEnough(const UlvarActionBase& action, const Game& game, const Player& player) {
    // False for an empty list too, so a player with no site in reach counts as unable to build.
    const auto isAnyPayable = [&](const Sites& sites) {
        return std::ranges::any_of(
            sites, [&](const auto& site) { return HowToPay(player, site.resourcesAndAmounts) != Payable::Not; });
    };
    const auto leavesEnough = [&](const ActionPtr& next) { return LeavesEnough(*next, game, player); };
    switch (action.Type) {
    case ActionType::SpendResource:
        return LeavesEnoughAfter(static_cast<const SpendResourceAction&>(action), game, player);
    case ActionType::SelectAction:
        // One choice that can be carried through is enough, whereas LeavesEnoughAfter() requires
        // it of all follow-up actions.
        return std::ranges::any_of(static_cast<const SelectActionAction&>(action).ActionsToSelectFrom, leavesEnough);
    case ActionType::BuildMine: {
        const auto& build = static_cast<const BuildMineAction&>(action);
        // The steps and range that the action gives must be passed on, as they change which sites
        // are in reach and what they cost.
        return isAnyPayable(MineSites(game, player, build.FreeSteps, build.RangeBonus));
    }
    case ActionType::StartVessaProject:
        return isAnyPayable(ProjectSites(game, player, static_cast<const StartVessaProjectAction&>(action).RangeBonus));
    default: return true;
    }
}

bool IsAvailable(const UlvarActionBase& action, const Game& game, const Player& player) {
    // The look-ahead comes last because it is the most expensive test and has a meaning only when
    // the action itself is allowed.
    return !player.TakenMainAction && !action.Exhausted &&
           PreconditionController::CheckAllPreconditions(action, game, player, true) &&
           LeavesEnough(action, game, player);
}

bool IsAnyAvailable(const ActionList& actions, const Game& game, const Player& player) {
    return std::ranges::any_of(actions, [&](const ActionPtr& action) { return IsAvailable(*action, game, player); });
}

bool CanFormFederation(const Game& game, const Player& player) {
    const auto holds = [&](const Player& payer) {
        return PreconditionController::EvaluatePrecondition(CanFormFederationPrecondition(), game, payer, true);
    };
    // The player is tried as he is first. The copy with extra tokens is made only if that fails
    // and his buildings have the power for a federation.
    if (holds(player)) return true;
    return MapController::HasPowerForFederation(game, player) && holds(WithTokensForSatellites(game, player));
}

Player WithTokensForSatellites(const Game& game, const Player& player) {
    const auto canPay = [&](int satellites) {
        return PlayerController::CanAffordWithConversions(player, ResourceList{{player.SatelliteResource, satellites}});
    };
    Player payer(player, false);
    // Satellites are paid with QIC by some players and with power tokens by others. For the latter
    // the extra tokens are added to Power1.
    int& held = payer.Resources[player.SatelliteResource == QIC ? QIC : Power1];
    // Counts on from what the player can afford without exchanges. If that is 2 and exchanges
    // reach 5, the counts 3, 4 and 5 pass and three tokens are added. canPay() asks the unchanged
    // player, so added tokens do not pay for further ones. The cost of the exchanges is not taken
    // from the copy, which therefore serves for checks and not as the state after them.
    for (int satellites = MapController::AffordableSatellites(game, player) + 1;
         satellites <= MapController::MaxSatellites && canPay(satellites); satellites++)
        held++;
    return payer;
}

ResourceList PriceOf(const ActionPtr& action) {
    if (action->Type != ActionType::SpendResource) return {};
    return As<SpendResourceAction>(action).ResourcesAndAmounts;
}

Enumerated AnswerFor(const UlvarActionBase& action) {
    // An action with its own id is answered by it. The others are told apart by their source
    // alone, so an action from a tech tile must have an id or this throws.
    if (action.EnumeratedId != Enumerated::None) return action.EnumeratedId;
    switch (action.Source) {
    case Source::RoundBooster: return Enumerated::PlayerBooster;
    case Source::PlanetaryInstitute: return Enumerated::PlayerPlanetaryInstituteExhaustableAction;
    case Source::Academy: return Enumerated::PlayerAcademyExhaustableAction;
    case Source::Faction: return Enumerated::PlayerFactionExhaustableAction;
    default: throw std::runtime_error("unknown action");
    }
}

QString TermOf(const ActionPtr& action) {
    // Relies on the order of the enumeration: ids of shared actions must lie between these two.
    // ChallengeAct3pTransdim lies outside and is tested separately.
    const bool isShared =
        action->EnumeratedId >= Enumerated::Act3pw2t && action->EnumeratedId <= Enumerated::ChallengeAct5q2adv;
    if (isShared || action->EnumeratedId == Enumerated::ChallengeAct3pTransdim) {
        return QString::fromStdString(NameOf(action->EnumeratedId));
    }
    // Gains and payments share a type among many actions, so their resources have to tell them
    // apart. For other actions the type is enough. An action unknown to both tables gets an empty
    // term.
    const bool isTrade = action->Type == ActionType::GainResource || action->Type == ActionType::SpendResource;
    return QString::fromLatin1(isTrade ? TermByResources(action) : TermByType(action->Type));
}

QString SignOfSource(Source source) {
    switch (source) {
    case Source::RoundBooster: return "booster";
    case Source::PlanetaryInstitute: return "planetary-institute";
    case Source::Academy: return "academy";
    case Source::StandardTechTile:
    case Source::AdvancedTechTile: return "tech-tile";
    default: return "special-action";
    }
}

}  // namespace ulvar::TurnActions
