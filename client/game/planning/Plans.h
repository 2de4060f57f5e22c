#pragma once

#include "rules/model/Game.h"
#include "rules/model/Move.h"

#include <QString>
#include <span>

/// What players decide ahead of their turn.
namespace ulvar::Plans {

/// What the plan is about, in a few words: its first main action. Empty when there is none.
QString NameOf(std::span<const AIActionHolder> plan);

/// Lets the others play on until the player has a turn or takes the first round booster. False when it doesn't come to
/// that.
bool GoOnTo(const Guid& player, Game& game);

}  // namespace ulvar::Plans
