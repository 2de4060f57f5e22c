#pragma once

#include "client/core/Manager.h"

#include <QtQml/qqmlregistration.h>
#include <functional>
#include <limits>

namespace ulvar {

/// A whole number that people set with plus and minus, between two bounds. `CounterBox` shows it.
class Counter : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int value READ Value WRITE SetValue NOTIFY changed)
    Q_PROPERTY(int minValue MEMBER MinValue NOTIFY changed)
    Q_PROPERTY(int maxValue MEMBER MaxValue NOTIFY changed)

public:
    using Manager::Manager;

    /// They take effect with the next change of the value. If they contradict each other, the upper one counts.
    int MinValue = 0;
    int MaxValue = std::numeric_limits<int>::max();
    /// What becomes of a value that people choose, before the bounds.
    std::function<int(int)> ValidateValue = [](int value) { return value; };

    int Value() const { return value_; }
    void SetValue(int value) { SetWithinBounds(ValidateValue(value)); }
    /// `valueChanged` stays silent.
    int SetValueWithoutNotify(int value);

    Q_INVOKABLE void plus();
    Q_INVOKABLE void minus();
    /// What people have typed; anything but a whole number is 0.
    Q_INVOKABLE void setText(const QString& text) { SetValue(text.toInt()); }
    /// After a change of what is valid.
    Q_INVOKABLE void validate() { SetValue(value_); }
    /// After a change of the bounds.
    void UpdateValue() { SetWithinBounds(value_); }

Q_SIGNALS:
    void changed();
    void valueChanged(int value);

private:
    void SetWithinBounds(int value);

    int value_ = 0;
};

}  // namespace ulvar
