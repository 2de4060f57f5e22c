#pragma once

#include "rules/engine/GameLogicController.h"

namespace ulvar {

/// What a free game of this many seats is created from: no optional rules, a fixed seed, the smallest board. The seats'
/// ids count from 1.
GameLogicController::NewGameSettings SettingsFor(int seats);

/// A game that is ready to start: it has the version of the rules and a clock that stands still.
Game ReadyToStart(const GameLogicController::NewGameSettings& settings);

/// The id of a seat, counted from 0.
Guid SeatId(int seat);

}  // namespace ulvar
