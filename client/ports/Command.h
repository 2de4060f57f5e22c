#pragma once

#include "client/foundation/core/Promise.h"

#include <exception>
#include <memory>
#include <string>

namespace ulvar {

/// How a command ends: resolved when its work is done, rejected with the exception that stopped it.
using CommandEnd = Promise<std::exception_ptr>;

/// One piece of game work that waits in the dispatcher's queues for its turn: an event to show, a decision to ask for,
/// an answer to bring into the game, a change of game.
class ICommand {
public:
    virtual ~ICommand() = default;
    /// Runs once, on the main thread. It never throws: an error of the work rejects the promise.
    virtual CommandEnd Execute() = 0;
    /// A line for the console list, or nothing.
    virtual std::string MessageAsString() const { return {}; }
};

using CommandPtr = std::shared_ptr<ICommand>;

}  // namespace ulvar
