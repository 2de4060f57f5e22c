#pragma once

#include "rules/model/Game.h"
#include "rules/model/Move.h"

#include <QString>
#include <span>

/// Moves that are planned ahead of a turn.
namespace ulvar::Plans {

/// What the plan is about in a few words: its first main action. Empty when the plan has none.
QString NameOf(std::span<const AIActionHolder> plan);

/// Lets the other players move until the player has a turn or takes the first round booster. Returns false if that
/// never happens.
bool GoOnTo(const Guid& player, Game& game);

}  // namespace ulvar::Plans
