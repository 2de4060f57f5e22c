#pragma once

#include "client/ports/Command.h"
#include "client/ports/game/Screen.h"
#include "client/stage/FrameLoop.h"

#include <QObject>

namespace ulvar {

/// Says on the strip of an opponent what happens next, before it has been shown: it reads ahead in what waits to be
/// shown.
class ActionIndicator : public QObject, public ports::ActionIndicatorManager {
public:
    ActionIndicator();

    void Hide(bool delay) override;
    void LookAhead() override;

private:
    void Show(const Guid& playerId, const QString& sign, const ActionPtr& action);

    /// What was announced last, and on whose strip.
    std::weak_ptr<ICommand> announced_;
    Guid player_;
    FrameTask hiding_;
};

}  // namespace ulvar
