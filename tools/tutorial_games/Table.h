#pragma once

#include "ai/QuestionPort.h"
#include "rules/model/Game.h"

#include <variant>

namespace ulvar {

/// The two seats of the tutorial, in seat order.
enum class Seat { Learner, Tutor };

/// The game from which the tutorial's chapters are cut. Both seats are played by a written list of turns; every answer
/// passes through the rules, and a turn that they refuse, or that asks for something else, ends the program.
class Table {
public:
    using Answer = std::variant<int, std::vector<int>>;

    /// Played up to the learner's choice of a first booster.
    Table();

    /// A whole turn: free actions and one that counts, the answers to what is asked about them, and the end of the
    /// turn. Power that the other seat is offered is accepted.
    void Turn(Seat seat, std::vector<Enumerated> choices, std::vector<Answer> answers = {});
    void Pass(Seat seat, SpecificRoundBooster booster) { Turn(seat, {Enumerated::Pass}, {IndexOfBooster(booster)}); }
    /// Answers the question that is open, when it comes outside a turn.
    void Choose(Seat seat, int answer);

    /// Tops the purse up to an amount, as if the seat had begun the game with that much more. Otherwise the log would
    /// tell of a gain.
    void AtLeast(Seat seat, Resource resource, int amount);

    int IndexOfBooster(SpecificRoundBooster booster) const;

    /// The position as a game of its own, for the chapter of this number.
    std::string Save(int chapter) const;
    /// What the seats own and what is asked, for whoever writes the list.
    std::string Describe() const;

private:
    Guid IdOf(Seat seat) const { return game_.PlayerGuidsSorted.at(static_cast<std::size_t>(seat)); }
    /// Throws an error unless this seat is asked one of these questions.
    void Expect(Seat seat, std::initializer_list<QuestionKind> kinds);
    /// Accepts power for either seat until something else is asked.
    void SettleOffers();
    void TakeQuestion();
    void AnswerWith(const Guid& player, const Answer& answer);

    /// Keeps the games at the start of each round, which the history shows.
    struct Port final : QuestionPort {
        using QuestionPort::QuestionPort;
        bool WantsSavePoints() const override { return true; }
    };

    Game game_;
    Port port_{game_};
    std::optional<Question> question_;
};

}  // namespace ulvar
