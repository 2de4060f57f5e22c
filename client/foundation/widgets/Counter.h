#pragma once

#include "client/core/Manager.h"

#include <QtQml/qqmlregistration.h>
#include <functional>
#include <limits>

namespace ulvar {

/// A whole number between two bounds, which the user changes with plus and minus. `CounterBox` shows it.
class Counter : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int value READ Value WRITE SetValue NOTIFY changed)
    Q_PROPERTY(int minValue MEMBER MinValue NOTIFY changed)
    Q_PROPERTY(int maxValue MEMBER MaxValue NOTIFY changed)

public:
    using Manager::Manager;

    /// The bounds. A new bound takes effect with the next change of the value. If they cross, the upper one counts.
    int MinValue = 0;
    int MaxValue = std::numeric_limits<int>::max();
    /// Changes a value that the user has chosen into a valid one, before the bounds are applied.
    std::function<int(int)> ValidateValue = [](int value) { return value; };

    int Value() const { return value_; }
    void SetValue(int value) { SetWithinBounds(ValidateValue(value)); }
    int SetValueWithoutNotify(int value);

    Q_INVOKABLE void plus();
    Q_INVOKABLE void minus();
    /// Sets the value to a number that the user has typed. Any text that isn't a whole number counts as 0.
    Q_INVOKABLE void setText(const QString& text) { SetValue(text.toInt()); }
    /// Checks the value with `ValidateValue` again. It is called when other values have become valid.
    Q_INVOKABLE void validate() { SetValue(value_); }
    /// Fits the value between the bounds. It is called when the bounds have changed.
    void UpdateValue() { SetWithinBounds(value_); }

Q_SIGNALS:
    void valueChanged(int value);

private:
    void SetWithinBounds(int value);

    int value_ = 0;
};

}  // namespace ulvar
