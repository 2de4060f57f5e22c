#pragma once

#include "rules/model/Game.h"

namespace ulvar::FactionFactory {

/// Gives a player the faction: its home, its start, its abilities. Start research is queued in the game.
void AddFactionToPlayer(Game& game, Player& player, Faction factionType);

/// Lets the player's institute bring the free exchanges of credits that RezideRevedu have.
void AddCreditExchangesToPlanetaryInstitute(Player& player);

}  // namespace ulvar::FactionFactory
