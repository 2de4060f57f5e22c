#pragma once

#include "client/core/Manager.h"
#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Tells the two actions of a `DualButton` apart: the second happens on a click with the other mouse button, and
/// repeatedly while the button is held.
class DualPress : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool byDelay MEMBER ByDelay NOTIFY changed)
    Q_PROPERTY(double delay MEMBER Delay NOTIFY changed)
    Q_PROPERTY(double repeatDelay MEMBER RepeatDelay NOTIFY changed)

public:
    bool ByDelay = true;
    /// How long the button is held before the second action happens, in seconds.
    double Delay = 0.75;
    double RepeatDelay = 0.5;

    Q_INVOKABLE void press();
    /// `alternative` says whether it was the other mouse button.
    Q_INVOKABLE void release(bool alternative);
    /// Says whether the pointer is over the button. While it is elsewhere nothing happens; a new delay begins when it
    /// comes back.
    Q_INVOKABLE void setOver(bool over);
    Q_INVOKABLE void cancel();

Q_SIGNALS:
    void clicked();
    void alternativeClicked();

private:
    void WaitFor(double due);

    bool isDown_ = false;
    bool isOver_ = false;
    /// Whether the second action has happened in this press, so that the release does nothing.
    bool isAlternative_ = false;
    FrameTask held_;
};

}  // namespace ulvar
