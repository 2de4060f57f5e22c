#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/engine/TypeSwitch.h"
#include "rules/model/Game.h"

namespace ulvar {

/// Plays a game again by the messages that were recorded when it was played first. Reports and questions go nowhere;
/// the next message is the answer.
class ReloadMessageManager final : public IUlvarMessageManager {
public:
    explicit ReloadMessageManager(Game& game);

    /// Answers, ends of turns, take-overs and surrenders make up a recorded game; anything else fails.
    void HandleMessage(const HalvexMessageBase& message) { handlers_.Switch(message); }

    Guid GameId() const override { return game_.Id; }
    bool WantsReports() const override { return false; }

    /// Answers go into the port's own game, whatever id they carry.
#define REQUEST(Operation, ...) void Operation(OPERATION_PARAMETERS(__VA_ARGS__)) override;
#include "rules/actions/PortOperations.inc"

private:
    Game& game_;
    TypeSwitch<HalvexMessageBase> handlers_;
};

}  // namespace ulvar
