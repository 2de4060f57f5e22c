#pragma once

#include "ai/ComputerPlayer.h"
#include "ai/QuestionPort.h"

namespace ulvar {

/// Plays a game between computer players decision by decision. Between two decisions nothing runs: the game can be
/// saved, checked, copied or printed.
///
///     GameRunner runner(game, port, seats);
///     for (runner.Start(); runner.NextQuestion(); runner.AnswerNext())
///         Validate(game);
class GameRunner {
public:
    /// One player per seat, in seat order. The same player may hold several seats.
    using Seats = std::vector<std::shared_ptr<ComputerPlayer>>;

    /// Hands the seats to the computer.
    GameRunner(Game& game, QuestionPort& port, Seats seats);

    /// Plays a new game up to its first decision.
    void Start();
    /// Takes up a stored game or a copy where it waits.
    void Resume();

    /// The decision that is due, null when the game has ended.
    const Question* NextQuestion() const { return next_ ? &*next_ : nullptr; }
    void AnswerNext();
    void PlayToEnd();

private:
    void TakeNext();

    Game& game_;
    QuestionPort& port_;
    Seats seats_;
    std::optional<Question> next_;
};

}  // namespace ulvar
