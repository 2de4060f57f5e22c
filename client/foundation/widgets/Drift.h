#pragma once

#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Goes evenly from 0 to 1, and starts again. What moves very slowly is drawn anew only when it has come a step
/// further:
///
///     Drift { id: drift; seconds: 600; steps: 1800; running: root.visible }
///     Sign { x: drift.value * root.width }
class Drift : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool running READ IsRunning WRITE SetRunning NOTIFY changed)
    Q_PROPERTY(double seconds MEMBER Seconds NOTIFY changed)
    Q_PROPERTY(int steps MEMBER Steps NOTIFY changed)
    Q_PROPERTY(double value READ Value NOTIFY changed)

public:
    double Seconds = 60;
    int Steps = 60;

    bool IsRunning() const { return next_.IsWaiting(); }
    void SetRunning(bool running);
    double Value() const { return static_cast<double>(step_) / Steps; }

Q_SIGNALS:
    void changed();

private:
    void GoOn();

    int step_ = 0;
    FrameTask next_;
};

}  // namespace ulvar
