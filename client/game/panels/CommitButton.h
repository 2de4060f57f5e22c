#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar {

/// Ends a player's turn. The action bar shows this as its mint button while nothing is chosen.
class CommitButton : public ports::CommitButton {
public:
    bool Active() const override { return active_; }
    bool TakesPress() const override;
    /// Lets a player end the turn. While the button is active for one player, calls for other players change nothing.
    void Activate(const Guid& playerId) override;
    void Deactivate() override;
    void OnClick() override;

private:
    bool active_ = false;
    Guid player_;
};

}  // namespace ulvar
