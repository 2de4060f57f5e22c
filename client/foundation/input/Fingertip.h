#pragma once

#include <QObject>
#include <QPointF>

class QMouseEvent;
class QPointerEvent;
class QQuickWindow;

namespace ulvar {

/// Lets fingers hit small things: a press that would hit nothing goes to the nearest thing below the fingertip.
class Fingertip : public QObject {
public:
    /// In the window's pixels. Smaller things take presses from this much room around their middle.
    static constexpr double Size = 44;

    /// Made after the Gate, so that it hears of presses before it.
    explicit Fingertip(QQuickWindow& window);

private:
    bool eventFilter(QObject* object, QEvent* event) override;
    void Aim(const QPointerEvent& press);
    /// Moved to what is pressed. Whether somebody has taken it.
    bool Send(const QMouseEvent& mouse);

    QQuickWindow& window_;
    /// From the finger to what it presses, until it is up again.
    QPointF shift_;
    bool isSending_ = false;
};

}  // namespace ulvar
