#pragma once

#include "client/core/Visit.h"

#include <QWindow>

namespace ulvar {

/// Makes the window's close button leave the game first, with the same questions as every other way out.
class WindowCross : public QObject {
public:
    explicit WindowCross(QWindow& window);

    bool eventFilter(QObject* window, QEvent* event) override;

private:
    void Close();
    void CloseNow();
    void Finish();

    QWindow& window_;
    /// The wait for the last turn. Each press of the close button begins it anew. It ends if the user leaves first.
    Visit farewell_;
    bool mayClose_ = false;
};

}  // namespace ulvar
