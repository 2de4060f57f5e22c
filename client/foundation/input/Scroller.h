#pragma once

#include "client/foundation/transitions/Tween.h"

#include <QQuickItem>

namespace ulvar {

/// Scrolls views for a user who steers by keys or gamepad. An item outside all scroll views stays where it is.
class Scroller {
public:
    /// Scrolls the item to the middle of its view, as far as that goes, unless all of it is visible.
    void ScrollTo(QQuickItem& item);
    /// Scrolls half a page in this direction and returns true, unless the view is at its end or `next` comes into sight
    /// by that. `next` is the item where the focus would go; null when there is none.
    bool ShowMore(QQuickItem& from, const QQuickItem* next, QPointF direction);
    /// Ends the movement of a view at once, so that its items can be measured.
    void Finish() { moving_.LeapToEnd(); }
    /// Scrolls the view that the item is or lies in. Up is positive.
    void Push(QQuickItem& item, QPointF distance);

private:
    void Glide(QQuickItem& view, QPointF way);

    Tween moving_;
};

}  // namespace ulvar
