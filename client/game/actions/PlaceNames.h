#pragma once

#include "rules/model/Game.h"

#include <QString>

namespace ulvar::PlaceNames {

/// The name of a hex, such as "Research lab, sector 4", "Mine of Juno, sector 7" or "Vessa planet, sector 9". It may
/// contain a player's name, which can hold any text, so the result must not be shown as mark-up.
QString Of(const Game& game, int hexId);

}  // namespace ulvar::PlaceNames
