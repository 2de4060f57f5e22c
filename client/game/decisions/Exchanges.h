#pragma once

#include "rules/model/Game.h"

#include <QString>

/// What a player can turn into what, at any time of the turn.
namespace ulvar::Exchanges {

struct Exchange {
    /// Its texts are "Exchanges/" + this + "Name" or "Description".
    QString Name;
    ActionPtr Action;
    /// What the player must hold for it to happen once.
    ResourceList Cost;
    ResourceList Gain;
};

/// All that the player's faction knows, in the order in which they stand side by side.
std::vector<Exchange> Of(const Player& player);

bool CanMake(const Exchange& exchange, const Game& game, const Player& player);
/// How often in a row, without any other exchange in between: 1 to 30.
int MostTimes(const Exchange& exchange, const Player& player);
/// The answer for so many. Some factions get more at a time, and their larger exchanges come first.
std::vector<Enumerated> Answer(const Exchange& exchange, int times, const Player& player);

}  // namespace ulvar::Exchanges
