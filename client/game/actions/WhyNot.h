#pragma once

#include "rules/model/Game.h"

#include <QString>

/// Why the player can't do something. Shown when the player presses the button all the same.
namespace ulvar::WhyNot {

/// A text such as "Price 3 ore, you lack 2", with signs. Empty when nothing is missing. Exchanges may still help.
QString Missing(const Player& player, ResourceList price);

// Why a button of the turn is off. The reason is that of the option which is closest to being possible.
QString NoMine(const Game& game, const Player& player);
QString NoUpgrade(const Game& game, const Player& player);
QString NoResearch(const Game& game, const Player& player);
QString NoVessaProject(const Game& game, const Player& player);

/// Why this research track is closed to the player, whatever a step costs. Empty when it is open, or at its end.
QString NoStep(const Game& game, const Player& player, ResearchArea track);

/// Why the player's building on this hex can't be upgraded. Empty when the hex has no building of the player.
QString NoUpgradeOf(const Game& game, const Player& player, int hex);

QString NoAction(const ActionPtr& action, const Game& game, const Player& player);

}  // namespace ulvar::WhyNot
