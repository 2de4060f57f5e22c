#include "client/game/decisions/PowerOrderPanelManager.h"

#include "client/core/Texts.h"
#include "client/elements/Effect.h"

#include <algorithm>

namespace ulvar {

PowerOrderPanelManager::Gain PowerOrderPanelManager::GainOf(const ActionPtr& action) {
    const ResourceList& gains = As<GainResourceAction>(action).ResourcesAndAmounts;
    const auto amountOf = [&](Resource resource) {
        const auto found = std::ranges::find(gains, resource, &ResourceAndAmount::Resource);
        return found == gains.end() ? 0 : found->Amount;
    };
    const bool isPower = std::ranges::find(gains, Resource::PowerAmount, &ResourceAndAmount::Resource) != gains.end();
    return {isPower, amountOf(isPower ? Resource::PowerAmount : Resource::PowerToken)};
}

QList<EffectPart> PowerOrderPanelManager::Signs(const Gains& gains) {
    QList<EffectPart> signs;
    for (const Gain& gain : gains) {
        signs.push_back({gain.IsPower ? "power-gain" : "power-token", QString::number(gain.Amount)});
    }
    return signs;
}

bool PowerOrderPanelManager::HasReply() const {
    return !committed_.Left.empty() && committed_.Game == MessageManager::Instance().GameId();
}

void PowerOrderPanelManager::DoSelectPowerOrder(const Guid& playerId, const ActionList& actions) {
    if (Reply(playerId, actions)) return;
    offered_ = actions;
    open_.clear();
    ordered_.clear();
    Ask(playerId, Translate("CallToAction/PowerOrder"));
    for (int i = 0; i < static_cast<int>(actions.size()); i++) {
        const ActionPtr& action = actions[static_cast<std::size_t>(i)];
        open_.push_back(GainOf(action));
        const auto choose = [this, i] {
            if (!Close()) return;
            MessageManager::Instance().RequestCompleteInteger(playerId_, i, gameId_);
        };
        ports::ActionBar::Instance().AddAction({.Act = choose,
                                                .Name = "Gain" + QString::number(i),
                                                .Gain = As<GainResourceAction>(action).ResourcesAndAmounts});
    }
    Show();
}

void PowerOrderPanelManager::putLast(int open) {
    ordered_.push_back(open_.at(static_cast<std::size_t>(open)));
    open_.erase(open_.begin() + open);
    UpdateView();
}

void PowerOrderPanelManager::takeOut(int ordered) {
    open_.push_back(ordered_.at(static_cast<std::size_t>(ordered)));
    ordered_.erase(ordered_.begin() + ordered);
    UpdateView();
}

void PowerOrderPanelManager::confirm() {
    if (!open_.empty() || ordered_.empty()) return;
    committed_ = {playerId_, gameId_, ordered_};
    if (!Close()) return;
    Reply(playerId_, offered_);
}

bool PowerOrderPanelManager::Reply(const Guid& playerId, const ActionList& actions) {
    Gains& left = committed_.Left;
    if (!HasReply() || committed_.Player != playerId) return false;
    const auto next = std::ranges::find(actions, left.front(), &PowerOrderPanelManager::GainOf);
    if (next == actions.end()) {
        left.clear();
        return false;
    }
    left.erase(left.begin());
    // When all gains that are left are of one kind, their order makes no difference.
    const auto isOther = [&](const Gain& gain) { return gain.IsPower != left.front().IsPower; };
    if (std::ranges::none_of(left, isOther)) left.clear();
    MessageManager::Instance().RequestCompleteInteger(playerId, static_cast<int>(next - actions.begin()),
                                                      committed_.Game);
    return true;
}

}  // namespace ulvar
