#pragma once

#include "rules/model/Game.h"

#include <QStringList>

/// What a scenario asks for, beside a good score.
namespace ulvar::ScenarioGoals {

/// How far the player has come, a line for each aim. What has been reached has a tick.
QStringList InWords(const Game& game, const Player& player);
/// Why the scenario was lost: the aims that were not reached, and who has more points.
QString WhatWasMissed(const Game& game);

}  // namespace ulvar::ScenarioGoals
