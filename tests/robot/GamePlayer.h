#pragma once

#include "tests/robot/Robot.h"

#include <map>
#include <random>

namespace ulvar {

/// Plays whole games against computer players, by clicking what the screen offers.
class GamePlayer {
public:
    struct Wishes {
        /// Decides about everything that is left open here.
        int Seed = 1;
        int Seats = 0;
        QString Faction;
    };

    explicit GamePlayer(Robot& robot) : robot_(robot) {}

    /// From the choice of a faction to the ranking. Throws a DeadEnd.
    void Play(const Wishes& wishes);
    /// Plays on in the game that is open.
    void PlayUntil(const std::function<bool()>& isEnough);

private:
    void Start(const Wishes& wishes);
    void ClickSomething();
    void Click(const Offer& offer);
    /// How far the game has come.
    std::size_t Progress() const;

    Robot& robot_;
    std::minstd_rand luck_;
    QString faction_;
    /// How often each thing was clicked since the game has last moved on.
    std::map<QString, int> clicked_;
    int clicksWithoutProgress_ = 0;
    double waited_ = 0;
};

}  // namespace ulvar
