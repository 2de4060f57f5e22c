#pragma once

#include "rules/model/Game.h"

#include <QString>

namespace ulvar::Exchanges {

struct Exchange {
    /// The exchange's part of its text keys, which are "Exchanges/" + Name + "Name" or "Description".
    QString Name;
    ActionPtr Action;
    /// What the player must hold to make the exchange once.
    ResourceList Cost;
    ResourceList Gain;
};

/// All exchanges of the player's faction, in the order in which the panel shows them.
std::vector<Exchange> Of(const Player& player);

bool CanMake(const Exchange& exchange, const Game& game, const Player& player);
/// How often the player can make the exchange in a row, without another exchange in between: 1 to 30.
int MostTimes(const Exchange& exchange, const Player& player);
/// The answer that makes the exchange so many times. If the faction has a larger exchange of the same kind, the answer
/// begins with the larger one.
std::vector<Enumerated> Answer(const Exchange& exchange, int times, const Player& player);

}  // namespace ulvar::Exchanges
