#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar {

/// Ends a player's turn. The bar shows it as its mint button while nothing is chosen.
class CommitButton : public ports::CommitButton {
public:
    bool Active() const override { return active_; }
    bool TakesPress() const override;
    /// Armed for one player it stays so, whoever else asks for it.
    void Activate(const Guid& playerId) override;
    void Deactivate() override;
    void OnClick() override;

private:
    bool active_ = false;
    Guid player_;
};

}  // namespace ulvar
