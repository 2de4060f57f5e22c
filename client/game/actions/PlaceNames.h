#pragma once

#include "rules/model/Game.h"

#include <QString>

/// What people call a hex.
namespace ulvar::PlaceNames {

/// "Research lab, sector 4", "Mine of Juno, sector 7", "Vessa planet, sector 9". With a player's name in it, which may
/// hold anything: it is no mark-up.
QString Of(const Game& game, int hexId);

}  // namespace ulvar::PlaceNames
