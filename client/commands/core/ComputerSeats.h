#pragma once

#include "ai/TreeSearchPlayer.h"
#include "client/ports/Games.h"
#include "client/ports/commands/ComputerSeats.h"

#include <QObject>
#include <map>

namespace ulvar {

/// Plays the computer's seats in the game on screen. Each seat has a ComputerPlayer, which thinks on a worker thread
/// about a copy of the game. Its answer is treated like a person's answer. When it finds no move, or the rules refuse
/// its move, the seat makes a random move.
class ComputerSeats : public QObject, public ports::AIHolder {
public:
    /// Makes the computer player for a seat. The player uses `stopWatch` as its only clock, which ends the player's
    /// thinking when nobody waits for the answer.
    using Opponents = std::function<std::shared_ptr<ComputerPlayer>(const Player& seat, StopWatch stopWatch)>;
    explicit ComputerSeats(Opponents opponents = FindByName) : opponents_(std::move(opponents)) {}

    /// A player as strong as the seat's name says. A seat without a computer's name gets an easy player.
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
    /// The player whose last answer the rules refused. The next answer is random, because thinking again would lead to
    /// the same answer.
    Guid refused_;
};

}  // namespace ulvar
