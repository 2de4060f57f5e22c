#pragma once

#include "rules/model/Game.h"

#include <memory>

namespace ulvar {

/// An open game. Whoever works with one for longer than a call keeps it alive: undo and leaving put another in its
/// place.
using GamePtr = std::shared_ptr<Game>;

}  // namespace ulvar
