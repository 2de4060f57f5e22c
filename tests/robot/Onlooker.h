#pragma once

#include "tests/robot/Ledger.h"
#include "tests/robot/Panels.h"

#include <random>

namespace ulvar {

/// Compares what stands on the screen beside the game with the game itself: panels, log, rings and tips. Whatever isn't
/// so is a DeadEnd.
class Onlooker {
public:
    explicit Onlooker(Robot& robot) : robot_(robot), log_(robot) {}

    /// For a new game.
    void StartAgain(int seed);
    /// Keeps the next panel open while others play. False when all have had their turn.
    bool LookOn();
    /// Whenever it is the person's turn, once: opens some panels anew, at the end of each round and of the game all of
    /// them. False when it has done so already.
    bool LookAround();
    /// Opens all of them each time, and tries out what the board offers.
    bool IsThorough = false;

private:
    /// The same for an earlier moment of the game, which the whole screen shows then.
    void LookBack();
    void OpenAndRead(const PanelToRead& panel);
    void Read(const PanelToRead& panel);
    /// Numbers that move need a moment until they are right.
    void ExpectSoon(const std::string& where, const std::function<void()>& check);

    Robot& robot_;
    Ledger log_;
    std::minstd_rand luck_;
    std::size_t next_ = 0;
    std::size_t progress_ = 0;
    int round_ = -1;
    /// The next panel that is opened anew.
    std::size_t opened_ = 0;
};

}  // namespace ulvar
