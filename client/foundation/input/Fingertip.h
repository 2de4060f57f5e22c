#pragma once

#include <QObject>
#include <QPointF>

class QMouseEvent;
class QPointerEvent;
class QQuickWindow;

namespace ulvar {

/// Lets fingers hit small buttons: a press that would hit nothing goes to the nearest button below the fingertip.
class Fingertip : public QObject {
public:
    /// The width of a fingertip, in the window's pixels.
    static constexpr double Size = 44;

    /// The Gate must exist already, so that this event filter gets presses before the Gate's.
    explicit Fingertip(QQuickWindow& window);

private:
    bool eventFilter(QObject* object, QEvent* event) override;
    void Aim(const QPointerEvent& press);
    /// Sends the mouse event on to the button that the finger means. Returns whether an item has accepted it.
    bool Send(const QMouseEvent& mouse);

    QQuickWindow& window_;
    /// The way from the finger to the button that it presses, until the finger is up.
    QPointF shift_;
    bool isSending_ = false;
};

}  // namespace ulvar
