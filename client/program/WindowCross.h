#pragma once

#include "client/core/Visit.h"

#include <QWindow>

namespace ulvar {

/// Whoever closes the window leaves the game, and is asked as on every other way out.
class WindowCross : public QObject {
public:
    explicit WindowCross(QWindow& window);

    bool eventFilter(QObject* window, QEvent* event) override;

private:
    void Close();

    QWindow& window_;
    /// The cross can be pressed more than once.
    Visit farewell_;
    bool mayClose_ = false;
};

}  // namespace ulvar
