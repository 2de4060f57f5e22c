#pragma once

#include "rules/model/Game.h"
#include "rules/model/Move.h"

#include <QString>
#include <span>

namespace ulvar::Plans {

/// What the plan is about in a few words: its first main action. Empty when the plan has none.
QString NameOf(std::span<const AIActionHolder> plan);

/// Lets the others move until the player has a turn or takes the first round booster. False if that never happens.
bool GoOnTo(const Guid& player, Game& game);

}  // namespace ulvar::Plans
