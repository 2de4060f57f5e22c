#pragma once

#include "ai/TreeSearchPlayer.h"
#include "client/ports/Games.h"
#include "client/ports/commands/ComputerSeats.h"

#include <QObject>
#include <map>
#include <stop_token>

namespace ulvar {

/// Plays the computer's seats in the game on screen. Each has a player of its own, who thinks on a worker about a copy
/// of the game. The answer comes back to the main thread and goes the way of everybody's answers. One who finds
/// no move, or a wrong one, makes any move.
class ComputerSeats : public QObject, public ports::AIHolder {
public:
    /// Finds a player for a seat. The player has no other clock than the one handed over, which ends its thinking
    /// when nobody waits for the answer any more.
    using Opponents = std::function<std::shared_ptr<ComputerPlayer>(const Player& seat, StopWatch stopWatch)>;
    explicit ComputerSeats(Opponents opponents = FindByName) : opponents_(std::move(opponents)) {}

    /// As strong as the seat's name says; anybody without a computer's name plays easily.
    static std::shared_ptr<ComputerPlayer> FindByName(const Player& seat, StopWatch stopWatch);

    bool AlwaysAI() const override { return always_; }
    void SetAlwaysAI(bool always) override { always_ = always; }
    void InitAIs() override;
    void Execute(const Question& question) override;
    void AnswerRefused(const Guid& playerId) override { refused_ = playerId; }

private:
    struct Opponent;

    std::shared_ptr<Opponent> OpponentOn(const Player& seat);

    Opponents opponents_;
    std::map<Guid, std::shared_ptr<Opponent>> seated_;
    bool always_ = false;
    /// Whose last answer was wrong. Thinking once more would lead to the same.
    Guid refused_;
};

}  // namespace ulvar
