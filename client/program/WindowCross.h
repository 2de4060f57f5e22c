#pragma once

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
    bool mayClose_ = false;
};

}  // namespace ulvar
