#pragma once

#include "client/ports/Command.h"
#include "client/ports/game/Screen.h"
#include "client/stage/FrameLoop.h"

#include <QObject>

namespace ulvar {

/// Says on an opponent's strip which action comes next, before it is shown. It reads ahead in the waiting commands.
class ActionIndicator : public QObject, public ports::ActionIndicatorManager {
public:
    ActionIndicator();

    void Hide(bool delay) override;
    void LookAhead() override;

private:
    void Show(const Guid& playerId, const QString& sign, const ActionPtr& action);

    /// The command that was announced last, and the player on whose strip.
    std::weak_ptr<ICommand> announced_;
    Guid player_;
    FrameTask hiding_;
};

}  // namespace ulvar
