#pragma once

#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The base of endless animations. The whole window is drawn anew for each step, so all of them step together, a few
/// times a second. An animation stops while its item can't be seen.
class Rhythm : public QObject {
    Q_OBJECT
    QML_ANONYMOUS
    Q_PROPERTY(bool running READ IsRunning WRITE SetRunning NOTIFY changed)

public:
    /// The number of steps in a second. More steps don't look smoother. Changes of brightness need only half as many.
    static constexpr double StepsPerSecond = 15;

    bool IsRunning() const { return frames_.IsWaiting(); }
    virtual void SetRunning(bool running);

Q_SIGNALS:
    void changed();

protected:
    explicit Rhythm(QObject* parent, double stepsPerSecond = StepsPerSecond)
        : QObject(parent), stepsPerSecond_(stepsPerSecond) {}
    virtual void Step(double seconds) = 0;

private:
    void Move(double seconds);

    double stepsPerSecond_;
    FrameTask frames_;
    double beat_ = 0;
    double sinceStep_ = 0;
};

}  // namespace ulvar
