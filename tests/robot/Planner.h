#pragma once

#include "rules/model/Game.h"
#include "tests/robot/Robot.h"

#include <random>

namespace ulvar {

/// Plans ahead whenever others are at turn in an online game: tries a turn or only begins one, keeps the plan or drops
/// it, and plays it or not when its turn comes. What gets lost on the way without a word is a DeadEnd, and so is a plan
/// that outlasts the game or hides that the turn has come.
class Planner {
public:
    Planner(Robot& robot, int seed) : robot_(robot), luck_(static_cast<unsigned>(seed)) {}

    /// Whoever has been elsewhere may have answered something about the plan on the way.
    void ComeBack() { kept_.reset(); }
    /// Between two clicks in the game itself: whether the next one is about a plan.
    bool HasToAct();
    void Act();

private:
    using Plan = std::vector<AIActionHolder>;

    bool IsPlanning();
    /// Somebody has moved in the game itself since the last look.
    bool HasMovedOn();
    /// What is asked or told about a plan; empty when something else is, or nothing.
    QString Question();
    /// What the player has left in the game.
    Plan Kept();
    bool IsOff(const QString& button) const;
    bool Chance(double probability) { return std::bernoulli_distribution(probability)(luck_); }

    void PlanAhead();
    /// Between two clicks in a plan.
    void Watch();
    void Return();
    void Answer(const QString& question);
    void ExpectKept(const Plan& expected, const char* after);

    Robot& robot_;
    std::minstd_rand luck_;
    /// How far the game itself had come at the last look.
    std::size_t progress_ = 0;
    /// As it was between the last two clicks.
    std::optional<Plan> kept_;
    int looksBehind_ = 0;
};

}  // namespace ulvar
