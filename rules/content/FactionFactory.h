#pragma once

#include "rules/model/Game.h"

namespace ulvar::FactionFactory {

/// Gives a player the faction: its home, its start, its abilities. Start research is queued in the game.
void AddFactionToPlayer(Game& game, Player& player, Faction factionType);

} // namespace ulvar::FactionFactory
