#pragma once

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/ports/Command.h"

/// The way of an answer from a player on this device: as a request it waits until everything has been shown, then it is
/// noted for the platform, and then brought into the game. The answer's own type says what was asked for.
namespace ulvar {

/// What a player does in the game on screen. It is dropped when that is loaded anew, or was set back, before its turn
/// came.
class PlayersCommand : public ICommand {
public:
    explicit PlayersCommand(const Guid& playerId);

    Guid PlayerId;

    Promise<> Execute() final;
    /// False once the game is loaded anew or was set back.
    bool Counts() const;

protected:
    virtual Promise<> BringIn(GameData& game) = 0;

private:
    GamePtr givenIn_;
};

/// An answer to the question that the player was asked.
struct RequestCommand final : PlayersCommand {
    RequestCommand(const Guid& playerId, AnswerPtr answer) : PlayersCommand(playerId), Given(std::move(answer)) {}

    AnswerPtr Given;

protected:
    Promise<> BringIn(GameData& game) override;
};

/// An answer that the player gives ahead of the question, or what becomes of those.
struct RequestSavedCommand final : PlayersCommand {
    RequestSavedCommand(const Guid& playerId, AnswerPtr answer) : PlayersCommand(playerId), Given(std::move(answer)) {}

    AnswerPtr Given;

protected:
    Promise<> BringIn(GameData& game) override;
};

/// The player ends the turn. In an online game the turn's answers are sent now. If the platform doesn't get them, they
/// stay, the turn goes on, and the person is asked.
struct RequestEndTurnCommand final : PlayersCommand {
    using PlayersCommand::PlayersCommand;

protected:
    Promise<> BringIn(GameData& game) override;
};

/// Brings an answer into the game on screen, from this device or from the platform. When the rules refuse it, the game
/// stays as it was and asks again.
struct DisplayRequestCommand final : PlayersCommand {
    DisplayRequestCommand(const Guid& playerId, AnswerPtr answer, Promise<> sent = Resolved())
        : PlayersCommand(playerId), Given(std::move(answer)), Sent(std::move(sent)) {}

    AnswerPtr Given;
    /// Without it on the platform, the answer doesn't count here either.
    Promise<> Sent;
    /// It has just happened on the platform. If the rules refuse it here, the game has to be loaded anew.
    bool IsNews = false;

protected:
    Promise<> BringIn(GameData& game) override;
};

/// Lets the rules take an answer. A game that is over stays as it is.
void GiveAnswer(Game& game, const Guid& playerId, const HalvexBaseSignal& answer, IUlvarMessageManager& port);

}  // namespace ulvar
