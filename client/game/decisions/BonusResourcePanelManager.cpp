/*
 * Offers several gains as buttons and answers the game with the index of the one that the player
 * confirms. DoSelectBonusResource fills the lists and opens the panel, choose only marks a gain,
 * and confirm sends it.
 */
#include "client/game/decisions/BonusResourcePanelManager.h"

#include "client/core/Texts.h"
#include "client/elements/Effect.h"

namespace ulvar {

void BonusResourcePanelManager::DoSelectBonusResource(const Guid& playerId, const ActionList& actions,
                                                      const QString& description) {
    description_ = description;
    chosen_ = -1;
    options_.clear();
    gains_.clear();
    for (const ActionPtr& action : actions) {
        // Each action must be a GainResourceAction. Both lists keep the order of the actions,
        // because the answer is a position in it.
        gains_.push_back(As<GainResourceAction>(action).ResourcesAndAmounts);
        options_ << GainsOf(gains_.back());
    }
    Ask(playerId, Translate("CallToAction/BonusResource"));
    ListChoices();
    Show();
}

void BonusResourcePanelManager::ListChoices() {
    ports::ActionBar& bar = ports::ActionBar::Instance();
    // The bar is built anew after each choice, so the old buttons must go first. Confirm appears
    // only once something is chosen.
    bar.ClearActions();
    bar.ShowChoicesOn(this);
    for (int i = 0; i < static_cast<int>(gains_.size()); i++) {
        bar.AddAction({.Act = [this, i] { choose(i); },
                       .Name = "Bonus" + QString::number(i),
                       .Gain = gains_[static_cast<std::size_t>(i)],
                       .Current = i == chosen_});
    }
    if (chosen_ >= 0) {
        bar.AddAction({.Text = Translate("Actions/Confirm"),
                       .Act = [this] { confirm(); },
                       .Sign = "check",
                       .Name = "ConfirmBonus"});
    }
}

void BonusResourcePanelManager::choose(int option) {
    // The panel may be sliding away.
    if (!isAsked_) return;
    chosen_ = option;
    ListChoices();
    UpdateView();
}

void BonusResourcePanelManager::confirm() {
    if (chosen_ < 0) return;
    // The panel closes before the answer goes out. If Close refuses, nothing is sent.
    if (!Close()) return;
    MessageManager::Instance().RequestCompleteInteger(playerId_, chosen_, gameId_);
}

}  // namespace ulvar
