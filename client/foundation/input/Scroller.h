#pragma once

#include "client/foundation/transitions/Tween.h"

#include <QPointer>
#include <QQuickItem>

class QWheelEvent;

namespace ulvar {

/// Whether the event comes from a touchpad that tells how far the fingers have moved. Others send parts of a notch.
bool TellsWayOfFingers(const QWheelEvent& wheel);

/// Scrolls views by wheel, touchpad, keys and gamepad. An item outside all scroll views stays where it is.
class Scroller {
public:
    Scroller() = default;
    ~Scroller() { moving_.Stop(); }

    /// Scrolls the object if it is a view that the wheel can move. Returns whether the view must not get the wheel
    /// itself. The event is accepted if the view isn't at its end.
    bool TakeWheel(QObject& object, QWheelEvent& wheel);
    /// Scrolls the item to the middle of its view, as far as that goes, unless all of it is visible.
    void ScrollTo(QQuickItem& item);
    /// Scrolls the view around the item by half a page, unless the view ends there or that would bring `next` into
    /// sight, where the focus goes next. Returns whether it scrolls.
    bool ScrollHalfPage(QQuickItem& item, QPointF direction, const QQuickItem* next);
    /// Ends the movement of a view at once, so that its items can be measured.
    void Finish() { moving_.LeapToEnd(); }
    /// Scrolls the view that the item is or lies in. Up is positive.
    void Push(QQuickItem& item, QPointF distance);

private:
    void Glide(QQuickItem& view, QPointF way, QEasingCurve::Type curve = QEasingCurve::InOutQuad);

    Tween moving_;
    /// The view that moves, where it is, and where it stops.
    QPointer<QQuickItem> view_;
    QPointF at_;
    QPointF goal_;
};

}  // namespace ulvar
