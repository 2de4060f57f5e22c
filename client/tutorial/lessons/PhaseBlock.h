#pragma once

#include "client/core/Promise.h"

#include <optional>

namespace ulvar {

/// Holds a phase of the game while the guide explains it. The lesson and the game each use one side.
class PhaseBlock {
public:
    /// For the lesson: resolves when the game comes to the phase. The game then waits there until Release.
    Promise<> WhenReached() { return reached_.emplace(); }
    /// Whether the lesson waits for the phase or holds it.
    bool IsSet() const { return reached_ || held_; }
    /// For the game: resolves at once, or at Release if the lesson waits for this phase.
    Promise<> Pass() {
        if (!reached_) return Resolved();
        // The phase is held before the lesson hears of it, because the lesson may release it at once.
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
