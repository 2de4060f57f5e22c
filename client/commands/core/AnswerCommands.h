#pragma once

#include "client/commands/core/MessageManager.h"
#include "client/ports/Command.h"

namespace ulvar {

/// An answer that was given on this device, on its way to the platform and into the game. The answer's own type says
/// what was asked for.
struct RequestCommand final : ICommand {
    RequestCommand(const Guid& playerId, MessageManager::Answer answer)
        : PlayerId(playerId), Answer(std::move(answer)) {}

    Guid PlayerId;
    MessageManager::Answer Answer;

    Promise<> Execute() override;
};

/// The player ends the turn. In an online game the turn's answers are sent now, and the turn ends here only once the
/// platform has them.
struct RequestEndTurnCommand final : ICommand {
    explicit RequestEndTurnCommand(const Guid& playerId) : PlayerId(playerId) {}

    Guid PlayerId;

    Promise<> Execute() override;
};

/// Brings an answer into the game on screen. When the rules refuse it, the game stays as it was and asks again.
struct DisplayRequestCommand final : ICommand {
    DisplayRequestCommand(const Guid& playerId, MessageManager::Answer answer)
        : PlayerId(playerId), Answer(std::move(answer)) {}

    Guid PlayerId;
    MessageManager::Answer Answer;

    Promise<> Execute() override;
};

}  // namespace ulvar
