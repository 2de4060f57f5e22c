#pragma once

#include "client/foundation/transitions/Tween.h"

#include <QQuickItem>

namespace ulvar {

/// Scrolls views for a user who steers by keys or gamepad. An item outside all scroll views stays where it is.
class Scroller {
public:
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
    void Glide(QQuickItem& view, QPointF way);

    Tween moving_;
};

}  // namespace ulvar
