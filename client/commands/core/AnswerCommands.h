#pragma once

#include "client/commands/core/MessageManager.h"
#include "client/ports/Command.h"
#include "rules/model/Game.h"

/// The way of an answer from a player on this device: as a request it waits until everything has been shown, then it is
/// noted for the platform, and then brought into the game. The answer's own type says what was asked for.
namespace ulvar {

/// An answer to the question that the player was asked.
struct RequestCommand final : ICommand {
    RequestCommand(const Guid& playerId, AnswerPtr answer) : PlayerId(playerId), Given(std::move(answer)) {}

    Guid PlayerId;
    AnswerPtr Given;

    Promise<> Execute() override;
};

/// An answer that the player gives ahead of the question, or what becomes of those.
struct RequestSavedCommand final : ICommand {
    RequestSavedCommand(const Guid& playerId, AnswerPtr answer) : PlayerId(playerId), Given(std::move(answer)) {}

    Guid PlayerId;
    AnswerPtr Given;

    Promise<> Execute() override;
};

/// The player ends the turn. In an online game the turn's answers are sent now. If the platform doesn't get them, they
/// stay, the turn goes on, and the person is asked.
struct RequestEndTurnCommand final : ICommand {
    explicit RequestEndTurnCommand(const Guid& playerId) : PlayerId(playerId) {}

    Guid PlayerId;

    Promise<> Execute() override;
};

/// Brings an answer into the game on screen, from this device or from the platform. When the rules refuse it, the game
/// stays as it was and asks again.
struct DisplayRequestCommand final : ICommand {
    DisplayRequestCommand(const Guid& playerId, AnswerPtr answer, Promise<> sent = Resolved())
        : PlayerId(playerId), Given(std::move(answer)), Sent(std::move(sent)) {}

    Guid PlayerId;
    AnswerPtr Given;
    /// Without it on the platform, the answer doesn't count here either.
    Promise<> Sent;

    Promise<> Execute() override;
};

/// Lets the rules take an answer. A game that is over stays as it is.
void GiveAnswer(Game& game, const Guid& playerId, const HalvexBaseSignal& answer, IUlvarMessageManager& port);

}  // namespace ulvar
