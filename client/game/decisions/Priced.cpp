/*
 * Fills in what a button of the action bar shows as its price. A plain price is turned into an
 * expense if the player's resources suffice; otherwise it is shown alone, in whole tokens, without
 * burnt tokens or returns.
 */
#include "client/game/decisions/Priced.h"

#include "rules/economy/Holdings.h"
#include "rules/economy/Power.h"

namespace ulvar {

using Button = ports::ActionBar::Button;

Button Priced(Button button, const PlayerController::Expense& expense) {
    button.Price = expense.Taken;
    button.Burns = expense.BurntTokens;
    button.Brainstone = expense.Brainstone;
    button.Gain = expense.Back;
    return button;
}

Button Priced(Button button, const Player& player, const ResourceList& price) {
    if (PreconditionController::HasResources(player, price, true))
        return Priced(std::move(button), PlayerController::ExpenseOf(player, {}, price));
    button.Price = PlayerController::InWholeTokens(player, price);
    return button;
}

}  // namespace ulvar
