#pragma once

#include "tests/robot/Robot.h"

#include <map>

namespace ulvar {

/// Adds up what the log says that each player has gained and paid. That is how their stocks change.
class Ledger {
public:
    explicit Ledger(Robot& robot) : robot_(robot) {}

    /// For another game.
    void Close() { begunWith_.clear(); }
    /// Throws a DeadEnd when the sums since the first time differ from what players have.
    void Check();

private:
    using Amounts = std::map<QString, int>;

    Robot& robot_;
    /// What players must have had before the first line.
    std::map<int, Amounts> begunWith_;
};

}  // namespace ulvar
