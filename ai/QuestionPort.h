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

#define INTERACTION(Kind, ...) void Interaction##Kind(OPERATION_PARAMETERS(__VA_ARGS__)) override;
#include "rules/actions/PortOperations.inc"

    /// Answers go into the port's own game, whatever id they carry.
    void RequestCompleteBoolean(const Guid& playerId, bool boolean, const Guid& gameId) override;
    void RequestCompleteInteger(const Guid& playerId, int integer, const Guid& gameId) override;
    void RequestCompleteIntegerList(const Guid& playerId, const std::vector<int>& list, const Guid& gameId) override;
    void RequestCompleteEnumList(const Guid& playerId, const std::vector<Enumerated>& enumeratedActions,
                                 const Guid& gameId) override;
    void RequestEndTurn(const Guid& playerId, const Guid& gameId) override;
    /// Computer players enter nothing ahead of their turn: these fail.
    void RequestSavedBoolean(const Guid& playerId, bool boolean) override;
    void RequestSavedInteger(const Guid& playerId, int integer) override;
    void RequestSavedIntegerList(const Guid& playerId, const std::vector<int>& list) override;
    void RequestSavedEnumList(const Guid& playerId, const std::vector<Enumerated>& actions) override;
    void RequestProcessNextOfflineAction(const Guid& playerId) override;
    void RequestClearOfflineActions(const Guid& playerId) override;

private:
    void Ask(Question question);

    Game* game_;
    /// The next one first.
    std::vector<Question> waiting_;
    /// How many of them were asked since the last answer.
    std::size_t newQuestions_ = 0;
};

}  // namespace ulvar
