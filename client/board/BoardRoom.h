#pragma once

#include "client/board/MapViewController.h"

namespace ulvar {

/// The board of the game on screen. The game's own screen shows it, as `Board { manager: ... }`.
struct BoardRoom {
    MapViewController Map;
};

}  // namespace ulvar
