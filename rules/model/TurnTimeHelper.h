#pragma once

#include "rules/model/Game.h"

/// Each player's budget of time. Unused time carries over; a turn adds some, up to the time for one turn. Local games
/// and tutorials have no turn times.
namespace ulvar::TurnTimeHelper {

/// When a turn ends or passes on: the time left plus the time per turn becomes the budget.
void SetPlayerTimeQuota(Game& game, const Guid& activePlayer);
/// When a player's turn begins: the budget gives the due time.
void SetPlayerDueTime(Game& game, const Guid& player);

}  // namespace ulvar::TurnTimeHelper
