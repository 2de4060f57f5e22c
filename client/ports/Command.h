#pragma once

#include "client/foundation/core/Promise.h"

#include <exception>
#include <memory>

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
};

using CommandPtr = std::shared_ptr<ICommand>;

/// Does a command's work. The command ends with the promise that the work returns, or at once when it throws:
///
///     CommandEnd Execute() override {
///         return RunCommand([this] { return board.AnimatePlaceStructure(Location, Structure::Mine); });
///     }
template <typename Work>
CommandEnd RunCommand(Work&& work) {
    Deferred<std::exception_ptr> end;
    try {
        const Promise<> done = work();
        done.Done([end] { end.Resolve(); }).Fail([end] { end.Reject(); });
    } catch (...) {
        end.Reject(std::current_exception());
    }
    return end;
}

}  // namespace ulvar
