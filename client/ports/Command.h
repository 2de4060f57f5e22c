#pragma once

#include "client/core/Promise.h"

#include <memory>

namespace ulvar {

/// One piece of game work that waits in the dispatcher's queues for its turn: an event to show, a decision to ask for,
/// an answer to bring into the game, a change of game.
class ICommand {
public:
    virtual ~ICommand() = default;
    /// Does the work, once, on the main thread. The next command starts when the returned promise has ended. An
    /// exception or a rejected promise is logged and reported, and the next command starts all the same.
    virtual Promise<> Execute() = 0;
};

using CommandPtr = std::shared_ptr<ICommand>;

}  // namespace ulvar
