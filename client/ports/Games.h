#pragma once

#include "rules/model/Game.h"

#include <memory>

namespace ulvar {

/// An open game. Code that works with a game for longer than one call must keep this pointer: after undo, or when the
/// player leaves, another game takes its place.
using GamePtr = std::shared_ptr<Game>;

}  // namespace ulvar
