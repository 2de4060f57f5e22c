#pragma once

#include "client/ports/game/Panels.h"
#include "rules/economy/Expenses.h"

namespace ulvar {

/// The button with all that goes when it is pressed, and what comes back.
ports::ActionBar::Choice Priced(ports::ActionBar::Choice button, const PlayerController::Expense& expense);
/// The same for a price, which may still take exchanges: then nobody knows yet what goes.
ports::ActionBar::Choice Priced(ports::ActionBar::Choice button, const Player& player, const ResourceList& price);

}  // namespace ulvar
