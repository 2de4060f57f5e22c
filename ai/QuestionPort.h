#pragma once

#include "ai/Question.h"
#include "rules/actions/IUlvarMessageManager.h"

namespace ulvar {

struct Game;

/// The port of a game that runs by itself. It keeps the questions of the rules until a loop takes them, one after the
/// other, and brings the answers into the game at once. Nobody watches, unless a derived port shows the reports.
///
///     while (!game.MetaGameInfos.GameEnded)
///         Answer(game, port.TakeQuestion(), player, port);
class QuestionPort : public IUlvarMessageManager {
public:
    explicit QuestionPort(Game& game) : game_(&game) {}

    /// Turns to another game, or to the same one set back to an earlier position, and forgets what was asked.
    void Serve(Game& game);

    bool HasQuestion() const;
    /// The decision that the rules need next. In an auction where all bid at once, bids that nobody asked for again
    /// are taken up by themselves. "No Action to Do" when nothing is open.
    Question TakeQuestion();

    Guid GameId() const override;
    bool WantsReports() const override { return false; }
    /// Computers take nothing back.
    bool WantsSavePoints() const override { return false; }

    /// Answers go into the port's own game, whatever id they carry. Computer players enter nothing ahead of their turn:
    /// those operations fail.
#define INTERACTION(Kind, ...) void Interaction##Kind(OPERATION_PARAMETERS(__VA_ARGS__)) override;
#define REQUEST(Operation, ...) void Operation(OPERATION_PARAMETERS(__VA_ARGS__)) override;
#include "rules/actions/PortOperations.inc"

private:
    void Ask(Question question);

    Game* game_;
    /// The next one first.
    std::vector<Question> waiting_;
    /// How many of them were asked since the last answer.
    std::size_t newQuestions_ = 0;
};

}  // namespace ulvar
