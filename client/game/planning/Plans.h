#pragma once

#include "rules/model/Game.h"
#include "rules/model/Move.h"
#include "rules/protocol/Signal.h"

#include <QString>
#include <memory>
#include <span>

/// What players decide ahead of their turn.
namespace ulvar::Plans {

/// The answers that a player gave while planning, as the moves that are played later.
std::vector<AIActionHolder> FromAnswers(std::span<const std::shared_ptr<HalvexBaseSignal>> answers);

/// What the plan is about, in a few words: its first main action. Empty when there are only exchanges.
QString NameOf(std::span<const AIActionHolder> plan);

/// How many of these moves, from the first, the player could make if the others let the game go on to them now. What
/// begins with a choice is possible as a whole or not at all.
std::size_t CountPossible(const Game& game, const Guid& player, std::span<const AIActionHolder> plan);

}  // namespace ulvar::Plans
