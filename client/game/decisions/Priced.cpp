#include "client/game/decisions/Priced.h"

#include "rules/economy/Holdings.h"
#include "rules/economy/Power.h"

namespace ulvar {

using Choice = ports::ActionBar::Choice;

Choice Priced(Choice button, const PlayerController::Expense& expense) {
    button.Price = expense.Taken;
    button.Burns = expense.BurntTokens;
    button.Brainstone = expense.Brainstone;
    button.Gain = expense.Back;
    return button;
}

Choice Priced(Choice button, const Player& player, const ResourceList& price) {
    if (PreconditionController::HasResources(player, price, true))
        return Priced(std::move(button), PlayerController::ExpenseOf(player, {}, price));
    button.Price = PlayerController::InWholeTokens(player, price);
    return button;
}

}  // namespace ulvar
