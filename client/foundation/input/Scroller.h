#pragma once

#include "client/foundation/transitions/Tween.h"

#include <QQuickItem>

namespace ulvar {

/// Moves scroll views for people who don't drag them. An item that lies in none stays where it is.
class Scroller {
public:
    /// Brings the item to the middle of its scroll view, as far as that goes.
    void ScrollTo(QQuickItem& item);
    /// Moves on in the scroll view that the item is or lies in. Up is positive.
    void Push(QQuickItem& item, QPointF distance);

private:
    Tween moving_;
};

}  // namespace ulvar
