#pragma once

#include "tests/robot/Robot.h"

#include <map>

namespace ulvar {

struct Game;
struct Player;

/// Adds up what the log says that each player has gained and paid. That is how their stocks change. And the income that
/// the strips announce is what the log says has come.
class Ledger {
public:
    explicit Ledger(Robot& robot) : robot_(robot) {}

    /// For another game.
    void Close();
    /// In somebody's own turn, when everything has been shown. Throws a DeadEnd when the sums since the first time
    /// differ from what players have.
    void Check();

private:
    using Amounts = std::map<QString, int>;
    struct Power {
        int Round = 0;
        int Tokens = 0;
        int TokensAway = 0;
        /// By how many bowls all tokens have moved on.
        int Charge = 0;
        Amounts Logged;
    };
    struct Income {
        int Round = 0;
        Amounts Announced;
    };

    void CheckStocks(int seat, const Player& player, const Amounts& logged);
    void CheckPower(int seat, const Game& game, const Player& player, const Amounts& logged);
    void CheckIncome(int seat, const Game& game, const Player& player, const Amounts& logged);
    /// Reads the strips of those who have passed: nothing changes their next income any more.
    void NoteIncome(const Game& game);

    Robot& robot_;
    // By seat
    /// What players must have had before the first line.
    std::map<int, Amounts> begunWith_;
    /// As it was the last time.
    std::map<int, Power> power_;
    std::map<int, Income> income_;
};

}  // namespace ulvar
