/*
 * Sorts a list of offered actions into a known form and opens the matching board choice or panel.
 * Ask first settles the reset point and then passes a lambda to AskPerson, which does the sorting
 * when it runs. The helpers look only at the types and gains of the actions, and positions in the
 * list are kept because they serve as the answer.
 */
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/ports/board/Board.h"
#include "client/ports/game/Decisions.h"

#include <algorithm>

/// The question in which the rules offer several actions. The answer is the index of one. It comes in three forms.
namespace ulvar {

namespace {

bool OffersGain(const ActionList& actions, Resource resource) {
    return std::ranges::any_of(actions, [resource](const ActionPtr& action) {
        if (action->Type != ActionType::GainResource) return false;
        const ResourceList& gains = As<GainResourceAction>(action).ResourcesAndAmounts;
        return std::ranges::any_of(gains, [resource](const auto& gain) { return gain.Resource == resource; });
    });
}

/// Whether the actions are gains of power and of power tokens. Their order matters, because new tokens can be charged
/// only by power that comes after them.
bool IsPowerOrder(const ActionList& actions) {
    return actions.size() >= 2 && OffersGain(actions, Resource::PowerAmount) &&
           OffersGain(actions, Resource::PowerToken);
}

// The size check also keeps out an empty list, for which all_of would be true.
bool IsBonus(const ActionList& actions) {
    return actions.size() >= 2 && std::ranges::all_of(actions, [](const ActionPtr& action) {
               return action->Type == ActionType::GainResource;
           });
}

// Gives the first position of that type, or -1 if there is none, so callers must test the result
// before using it as an index.
int IndexOfType(const ActionList& actions, ActionType type) {
    const auto found = std::ranges::find(actions, type, [](const ActionPtr& action) { return action->Type; });
    return found == actions.end() ? -1 : static_cast<int>(found - actions.begin());
}

}  // namespace

Promise<> InteractionSelectActionCommand::Ask() {
    ports::PowerOrderPanelManager& powerOrder = ports::PowerOrderPanelManager::Instance();
    // A request that already waits counts as the answer, so the order is then no longer open.
    const bool isOrderOpen = IsPowerOrder(Actions) && !Dispatcher::Instance().NextRequest();
    // On a new turn the point is set either way: true for an open power order, false for any other
    // form. Later in the turn it is set only for an open order without a reply, and otherwise
    // stays as it was.
    if (MessageManager::Instance().IsTurnNew || (isOrderOpen && !powerOrder.HasReply())) {
        SetResetPoint(isOrderOpen);
    }

    const auto ask = [this] {
        if (IsAnsweredInAdvance()) return;
        const int mine = IndexOfType(Actions, ActionType::BuildMine);
        const int project = IndexOfType(Actions, ActionType::StartVessaProject);
        // Exactly these two actions, in either order. For a list of project and mine, `mine` is 1
        // and `project` is 0, and the board gets both positions to answer with. The power order
        // has to be tested before the bonus, because one gain of power and one of tokens would
        // pass as a bonus too.
        if (Actions.size() == 2 && mine >= 0 && project >= 0) {
            const auto& build = As<BuildMineAction>(Actions[static_cast<std::size_t>(mine)]);
            Board().DoBuildMineOrStartVessaProject(PlayerId, build.FreeSteps, build.RangeBonus, mine, project);
        } else if (IsPowerOrder(Actions)) {
            ports::PowerOrderPanelManager::Instance().DoSelectPowerOrder(PlayerId, Actions);
        } else if (IsBonus(Actions)) {
            ports::BonusResourcePanelManager::Instance().DoSelectBonusResource(
                PlayerId, Actions, Translate("Scenarios/Scenario1BonusDescription"));
        }
    };
    return AskPerson(ask, isOrderOpen ? "CallToAction/OpponentPowerOrder" : "CallToAction/WaitForOpponent");
}

}  // namespace ulvar
