#pragma once

#include "rules/model/Game.h"

#include <QString>

/// Why something can't be done now, for people who press it all the same.
namespace ulvar::WhyNot {

/// "Price 3 ore, you lack 2", with signs; nothing when the player has all of it. Exchanges could still bring it.
QString Missing(const Player& player, const ResourceList& price);

// The buttons of a turn that are off. What comes closest to being possible counts.
QString NoMine(const Game& game, const Player& player);
QString NoUpgrade(const Game& game, const Player& player);
QString NoResearch(const Player& player);
QString NoVessaProject(const Game& game, const Player& player);

/// A building of the player that can turn into nothing else; nothing for any other hex.
QString NoUpgradeOf(const Game& game, const Player& player, int hex);

/// A power, QIC or special action that can't be taken.
QString NoAction(const ActionPtr& action, const Game& game, const Player& player);

}  // namespace ulvar::WhyNot
