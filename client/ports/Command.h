#pragma once

#include "client/core/Promise.h"

#include <memory>

namespace ulvar {

/// One piece of game work that waits in the dispatcher's queues for its turn: an event to show, a decision to ask for,
/// an answer to bring into the game, a change of game.
class ICommand {
public:
    virtual ~ICommand() = default;
    /// Runs once, on the main thread, and ends when the next command may start. A command that throws, or whose promise
    /// fails, is logged and reported, and the next one runs.
    virtual Promise<> Execute() = 0;
};

using CommandPtr = std::shared_ptr<ICommand>;

}  // namespace ulvar
