#pragma once

#include "client/core/Promise.h"
#include "client/ports/game/Panels.h"

namespace ulvar {

/// Ends a player's turn. The bar shows it as its mint button while nothing is chosen.
class CommitButton : public ports::CommitButton {
public:
    bool Active() const override { return active_; }
    bool TakesPress() const override;
    bool IsPressedAhead() const override { return !pressedUntil_.IsFulfilled(); }
    /// Armed for one player it stays so, whoever else asks for it.
    void Activate(const Guid& playerId) override;
    void Deactivate() override;
    void OnClick() override;

private:
    void KeepPress();

    bool active_ = false;
    Guid player_;
    /// A press counts until the turn can end. When all has been shown, something else has to be decided first.
    Promise<> pressedUntil_ = Resolved();
};

}  // namespace ulvar
