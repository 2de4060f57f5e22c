#pragma once

#include "client/foundation/widgets/Rhythm.h"

#include <QQmlProperty>
#include <QQmlPropertyValueSource>

namespace ulvar {

/// Goes evenly from 0 to an end, and starts again. Use it wherever an animation would run for ever:
///
///     Drift on rotation { to: 360; seconds: 4; running: waits && Theme.motion > 0 }
///
/// What moves very slowly is drawn anew only when it has come a step further:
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

    /// From one end to the other; 0 for as many as the end says.
    double Seconds = 0;
    /// 0 for as many as there is time for.
    int Steps = 0;
    double To = 1;

    double Value() const;
    Q_INVOKABLE void restart();

    void setTarget(const QQmlProperty& property) override { target_ = property; }

protected:
    void Step(double seconds) override;

private:
    /// From 0 to 1.
    double way_ = 0;
    QQmlProperty target_;
};

}  // namespace ulvar
