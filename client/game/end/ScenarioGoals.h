#pragma once

#include "rules/model/Game.h"

#include <QStringList>

/// What a scenario asks for, beside a good score.
namespace ulvar::ScenarioGoals {

struct Goal {
    int Value = 0;
    int Aim = 0;
    bool LowerIsBetter = false;
    bool IsReached() const { return LowerIsBetter ? Value <= Aim : Value >= Aim; }
};

/// How far the player has come. Free games and some scenarios have no goals, the hardest level can have two.
std::vector<Goal> Of(const Game& game, const Player& player);
/// The same in words, a line each. What has been reached has a tick.
QStringList InWords(const Game& game, const Player& player);
/// Why the scenario was lost: the aims that were not reached, and who has more points.
QString WhatWasMissed(const Game& game);

}  // namespace ulvar::ScenarioGoals
