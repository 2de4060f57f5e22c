#pragma once

#include "rules/model/Game.h"

#include <QStringList>

/// What a scenario asks for, beside a good score.
namespace ulvar::ScenarioGoals {

/// How far the player has come, a line for each aim. What has been reached has a tick.
QStringList InWords(const Game& game, const Player& player);
/// The aims that were not reached, and who has more points. Nothing when the scenario has been won.
QStringList WhyLost(const Game& game);
/// The same with the scenario's own words about it.
QString TaleOfDefeat(const Game& game);

}  // namespace ulvar::ScenarioGoals
