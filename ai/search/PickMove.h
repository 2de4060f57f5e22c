#pragma once

#include "ai/search/SearchTree.h"

#include <functional>

namespace ulvar {

/// Which move is made once a search has ended: the one that was tried most often, the one that brought the most of
/// those that were tried often enough to be sure, any one that was tried, the more often the likelier, or any at all.
ULVAR_ENUM(MoveTaste, Favourite, Surest, ByVisits, Any)

/// The index of the move. `draw` gives one of so many numbers.
std::size_t PickMove(const SearchNode& root, MoveTaste taste, const std::function<std::size_t(std::size_t)>& draw);

}  // namespace ulvar
