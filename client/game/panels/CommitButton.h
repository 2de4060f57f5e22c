#pragma once

#include "client/ports/game/Panels.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

/// Ends a player's turn. The bar shows it as its mint button while nothing is chosen.
class CommitButton : public ports::CommitButton {
public:
    ~CommitButton() override { pressed_.Cancel(); }

    bool Active() const override { return active_; }
    bool TakesPress() const override;
    bool IsPressedAhead() const override { return pressed_.IsWaiting(); }
    /// Armed for one player it stays so, whoever else asks for it.
    void Activate(const Guid& playerId) override;
    void Deactivate() override;
    void OnClick() override;

private:
    void KeepPress();

    bool active_ = false;
    Guid player_;
    /// Waits for the end of the turn, or for another question.
    FrameTask pressed_;
};

}  // namespace ulvar
