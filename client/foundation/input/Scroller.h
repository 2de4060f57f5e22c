#pragma once

#include "client/foundation/transitions/Tween.h"

#include <QQuickItem>

namespace ulvar {

/// Moves scroll views for people who don't drag them. An item that lies in none stays where it is.
class Scroller {
public:
    /// Brings the item to the middle of its scroll view, as far as that goes, unless all of it is in sight.
    void ScrollTo(QQuickItem& item);
    /// Shows half a page more to people on their way to what comes next, which is null at the end, when they would
    /// leave the view or pass what they haven't read. False when there is nothing to show.
    bool ShowMore(QQuickItem& from, const QQuickItem* next, QPointF direction);
    /// Whatever moves is there at once, so that it can be measured.
    void Finish() { moving_.LeapToEnd(); }
    /// Moves on in the scroll view that the item is or lies in. Up is positive.
    void Push(QQuickItem& item, QPointF distance);

private:
    void Glide(QQuickItem& view, QPointF way);

    Tween moving_;
};

}  // namespace ulvar
