#pragma once

#include "client/ports/game/Panels.h"
#include "rules/economy/Expenses.h"

namespace ulvar {

/// Adds to a button what the player spends by pressing it, and what comes back.
ports::ActionBar::Button Priced(ports::ActionBar::Button button, const PlayerController::Expense& expense);
/// Adds a price to a button. While exchanges have to come first, the button shows the price, and not what is spent.
ports::ActionBar::Button Priced(ports::ActionBar::Button button, const Player& player, const ResourceList& price);

}  // namespace ulvar
