#pragma once

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/ports/Command.h"

/// How an answer from a player on this device gets into the game. As a request it waits until everything has been
/// shown, then it is noted for the platform, and then the rules take it. The answer's type says what was asked for.
namespace ulvar {

/// What a player does in the game on screen. The command is dropped if the game is loaded anew or set back before the
/// command's turn comes.
class PlayersCommand : public ICommand {
public:
    explicit PlayersCommand(const Guid& playerId);

    Guid PlayerId;

    Promise<> Execute() final;
    /// False once the game has been loaded anew or set back since the command was given.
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

/// An answer that the player saves for a later question, or a request to use or delete the saved answers.
struct RequestSavedCommand final : PlayersCommand {
    RequestSavedCommand(const Guid& playerId, AnswerPtr answer) : PlayersCommand(playerId), Given(std::move(answer)) {}

    AnswerPtr Given;

protected:
    Promise<> BringIn(GameData& game) override;
};

/// Ends the player's turn. In an online game the turn's answers are sent to the platform. If the platform doesn't take
/// them, the answers stay, the turn goes on, and the user is asked what to do.
struct RequestEndTurnCommand final : PlayersCommand {
    using PlayersCommand::PlayersCommand;

protected:
    Promise<> BringIn(GameData& game) override;
};

/// Brings an answer into the game on screen, from this device or from the platform. When the rules refuse the answer,
/// the game stays as it was and asks again.
struct DisplayRequestCommand final : PlayersCommand {
    DisplayRequestCommand(const Guid& playerId, AnswerPtr answer, Promise<> sent = Resolved())
        : PlayersCommand(playerId), Given(std::move(answer)), Sent(std::move(sent)) {}

    AnswerPtr Given;
    /// Whether the turn has reached the platform. If it hasn't, the answer doesn't count here either.
    Promise<> Sent;
    /// Whether the answer was given on the platform. If the rules refuse such an answer here, the game is loaded anew.
    bool IsNews = false;

protected:
    Promise<> BringIn(GameData& game) override;
};

/// Lets the rules take an answer. A game that is over stays as it is.
void GiveAnswer(Game& game, const Guid& playerId, const HalvexBaseSignal& answer, IUlvarMessageManager& port);

}  // namespace ulvar
