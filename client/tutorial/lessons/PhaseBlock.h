#pragma once

#include "client/core/Promise.h"

#include <optional>

namespace ulvar {

/// Holds a phase of the game while the guide explains it.
class PhaseBlock {
public:
    /// The lesson: ends when the game comes to the phase, which then waits.
    Promise<> WhenReached() { return reached_.emplace(); }
    /// The lesson waits for the phase, or holds it.
    bool IsSet() const { return reached_ || held_; }
    /// The game: goes on at once unless the lesson waits for it here.
    Promise<> Pass() {
        if (!reached_) return Resolved();
        // First the lock, then the lesson: it may open the lock at once.
        const Promise<> opened = held_.emplace();
        const Deferred<> reached = *reached_;
        reached_.reset();
        reached.Resolve();
        return opened;
    }
    void Release() {
        reached_.reset();
        if (const std::optional<Deferred<>> held = std::exchange(held_, {})) held->Resolve();
    }

private:
    std::optional<Deferred<>> reached_;
    std::optional<Deferred<>> held_;
};

}  // namespace ulvar
