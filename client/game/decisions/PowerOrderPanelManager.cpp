/*
 * Sorts the gains on offer by the player's choices, then answers the rules' questions one by one
 * from that order. A gain moves between open_ and ordered_, and each move asks again, so that
 * panel and action bar show the same lists. confirm() stores the order in committed_ and answers
 * the question at hand. Later calls of DoSelectPowerOrder() first try Reply(), and the panel opens
 * only if the stored order has nothing fitting to say.
 */
#include "client/game/decisions/PowerOrderPanelManager.h"

#include "client/core/Texts.h"
#include "client/elements/Effect.h"

#include <algorithm>

namespace ulvar {

const ResourceList& PowerOrderPanelManager::GainOf(const ActionPtr& action) {
    return As<GainResourceAction>(action).ResourcesAndAmounts;
}

QList<EffectPart> PowerOrderPanelManager::Signs(const ActionList& gains) {
    QList<EffectPart> signs;
    for (const ActionPtr& gain : gains) signs += GainsOf(GainOf(gain));
    return signs;
}

// An empty list counts as one kind, since gains[0] is read only inside the test. A gain without
// resources makes at(0) throw.
bool PowerOrderPanelManager::IsOneKind(const ActionList& gains) {
    const auto kindOf = [](const ActionPtr& gain) { return GainOf(gain).at(0).Resource; };
    return std::ranges::all_of(gains, [&](const ActionPtr& gain) { return kindOf(gain) == kindOf(gains[0]); });
}

// With A, B, C offered and C, A still open, the places are 2 and 0.
QList<int> PowerOrderPanelManager::Places() const {
    QList<int> places;
    for (const ActionPtr& gain : open_) {
        places.push_back(static_cast<int>(std::ranges::find(offered_, gain) - offered_.begin()));
    }
    return places;
}

bool PowerOrderPanelManager::HasReply() const {
    return !committed_.Left.empty() && committed_.Game == MessageManager::Instance().GameId();
}

void PowerOrderPanelManager::DoSelectPowerOrder(const Guid& playerId, const ActionList& actions) {
    if (Reply(playerId, actions)) return;
    offered_ = actions;
    open_ = actions;
    ordered_.clear();
    AskForNext(playerId);
    Show();
}

/// Lists the gains in the action bar, too, each in its place. There the player goes on with the same order.
void PowerOrderPanelManager::AskForNext(const Guid& playerId) {
    Ask(playerId, Translate("CallToAction/PowerOrder"));
    for (std::size_t i = 0; i < offered_.size(); i++) {
        const auto open = std::ranges::find(open_, offered_[i]);
        const auto choose = [this, index = static_cast<int>(open - open_.begin())] {
            putLast(index);
            // With A, A, B open, putting B last leaves two equal gains, so nothing is left to
            // decide.
            if (IsOneKind(open_)) confirm();
        };
        ports::Bar().AddAction({.Act = choose,
                                .Name = "Gain" + QString::number(i),
                                .Gain = GainOf(offered_[i]),
                                .Enabled = open != open_.end(),
                                .Faint = open == open_.end()});
    }
}

void PowerOrderPanelManager::Move(ActionList& from, int index, ActionList& to) {
    // The panel may be sliding away.
    if (!isAsked_) return;
    // The gain has to be copied before erase() destroys it in the old list.
    to.push_back(from.at(static_cast<std::size_t>(index)));
    from.erase(from.begin() + index);
    AskForNext(playerId_);
}

void PowerOrderPanelManager::confirm() {
    if (!Close()) return;
    ordered_.insert(ordered_.end(), open_.begin(), open_.end());
    // Reply() reads committed_, so the order is stored first. The answer is an index into
    // offered_, not into ordered_.
    committed_ = {playerId_, gameId_, ordered_};
    Reply(playerId_, offered_);
}

bool PowerOrderPanelManager::Reply(const Guid& playerId, const ActionList& actions) {
    ActionList& left = committed_.Left;
    if (!HasReply() || committed_.Player != playerId) return false;
    // Gains are compared by their resources and amounts, so an equal gain in a new list of actions
    // is found, too.
    const auto next = std::ranges::find(actions, GainOf(left.front()), &PowerOrderPanelManager::GainOf);
    if (next == actions.end()) {
        left.clear();
        return false;
    }
    // Removed before the request, because the answer can bring the next question at once.
    left.erase(left.begin());
    // The order of gains of one kind makes no difference, so the rules don't ask for it.
    if (IsOneKind(left)) left.clear();
    MessageManager::Instance().RequestCompleteInteger(playerId, static_cast<int>(next - actions.begin()),
                                                      committed_.Game);
    return true;
}

}  // namespace ulvar
