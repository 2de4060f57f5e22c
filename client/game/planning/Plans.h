#pragma once

#include "rules/model/Game.h"
#include "rules/model/Move.h"

#include <QString>
#include <span>

/// What players decide ahead of their turn.
namespace ulvar::Plans {

/// What the player's plan is about, in a few words: its first main action. Empty when there are only exchanges.
QString NameOf(const Game& game, const Guid& player, std::span<const AIActionHolder> plan);

/// Lets the others play on until the player has to decide something. False when it doesn't come to that.
bool GoOnTo(const Guid& player, Game& game);

struct Fitted {
    /// What is still possible, from the first move. Nothing is exchanged any more that a price doesn't take.
    std::vector<AIActionHolder> Moves;
    /// What isn't, from the choice that leads there.
    std::span<const AIActionHolder> Lost;
};
/// What has become of a plan, if the others let the game go on to the player now. Others have moved since it was made,
/// and the player may have gained something.
Fitted Fit(const Game& game, const Guid& player, std::span<const AIActionHolder> plan);

}  // namespace ulvar::Plans
