#pragma once

#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// What moves without end, be it to please or to catch the eye. The window is drawn anew for each step, so all of them
/// step together, a few times a second, and stand still while nobody can see the item in which they lie.
class Rhythm : public QObject {
    Q_OBJECT
    QML_ANONYMOUS
    Q_PROPERTY(bool running READ IsRunning WRITE SetRunning NOTIFY changed)

public:
    /// More look no smoother. Light may change in half as many, which others share then.
    static constexpr double StepsPerSecond = 15;

    bool IsRunning() const { return frames_.IsWaiting(); }
    virtual void SetRunning(bool running);

Q_SIGNALS:
    void changed();

protected:
    explicit Rhythm(QObject* parent, double stepsPerSecond = StepsPerSecond)
        : QObject(parent), stepsPerSecond_(stepsPerSecond) {}
    /// So many seconds have passed since the last one.
    virtual void Step(double seconds) = 0;

private:
    void Move(double seconds);

    double stepsPerSecond_;
    FrameTask frames_;
    double beat_ = 0;
    double sinceStep_ = 0;
};

}  // namespace ulvar
