#pragma once

#include "client/foundation/widgets/Rhythm.h"

#include <QQmlProperty>
#include <QQmlPropertyValueSource>

namespace ulvar {

/// A number that rises evenly from 0 to `to` and then starts again. Use it instead of an endless animation:
///
///     Drift on rotation { to: 360; seconds: 4; running: waits && Theme.motion > 0 }
///
/// With `steps`, a slow movement is drawn anew only when it has come one step further:
///
///     Drift { id: drift; seconds: 600; steps: 1800 }
///     Sign { x: drift.value * root.width }
class Drift : public Rhythm, public QQmlPropertyValueSource {
    Q_OBJECT
    QML_ELEMENT
    Q_INTERFACES(QQmlPropertyValueSource)
    Q_PROPERTY(double seconds MEMBER Seconds NOTIFY changed)
    Q_PROPERTY(int steps MEMBER Steps NOTIFY changed)
    Q_PROPERTY(double to MEMBER To NOTIFY changed)
    Q_PROPERTY(double value READ Value NOTIFY changed)

public:
    explicit Drift(QObject* parent = nullptr) : Rhythm(parent) {}

    /// The time from 0 to `to`; if it is 0, `to` is that time itself.
    double Seconds = 0;
    /// The number of steps in which the value rises; 0 for as many as possible.
    int Steps = 0;
    double To = 1;

    double Value() const;
    Q_INVOKABLE void restart();

    void setTarget(const QQmlProperty& property) override { target_ = property; }

protected:
    void Step(double seconds) override;

private:
    double way_ = 0;
    QQmlProperty target_;
};

}  // namespace ulvar
