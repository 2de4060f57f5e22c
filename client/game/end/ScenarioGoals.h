#pragma once

#include "rules/model/Game.h"

#include <QStringList>

/// The goals of a scenario, which the player has to reach beside a good score.
namespace ulvar::ScenarioGoals {

/// How far the player has come, with a line for each goal. A goal that has been reached has a tick.
QStringList InWords(const Game& game, const Player& player);
/// The goals that were not reached, and the player who has more points. Empty when the scenario has been won.
QStringList WhyLost(const Game& game);
/// The text about a lost scenario: the scenario's own words, and the lines of WhyLost().
QString TaleOfDefeat(const Game& game);

}  // namespace ulvar::ScenarioGoals
