#include "client/foundation/input/Scroller.h"

#include "client/core/ParameterHolder.h"

#include <algorithm>

namespace ulvar {

namespace {

double Read(const QQuickItem& view, const char* property) { return view.property(property).toDouble(); }

QQuickItem* ViewAround(QQuickItem* item) {
    while (item && !item->inherits("QQuickFlickable")) item = item->parentItem();
    return item;
}

QPointF Position(const QQuickItem& view) { return {Read(view, "contentX"), Read(view, "contentY")}; }

/// The nearest position at which the view shows nothing past the ends of its content.
QPointF Allowed(const QQuickItem& view, QPointF position) {
    const QPointF first(Read(view, "originX"), Read(view, "originY"));
    const QPointF last =
        first + QPointF(Read(view, "contentWidth"), Read(view, "contentHeight")) - QPointF(view.width(), view.height());
    return {std::max(first.x(), std::min(last.x(), position.x())),
            std::max(first.y(), std::min(last.y(), position.y()))};
}

void SetPosition(QQuickItem& view, QPointF position) {
    view.setProperty("contentX", position.x());
    view.setProperty("contentY", position.y());
    // A list that follows its newest line learns that the user reads elsewhere, as it does after a drag.
    QMetaObject::invokeMethod(&view, "movementEnded");
}

}  // namespace

void Scroller::ScrollTo(QQuickItem& item) {
    for (QQuickItem* view = ViewAround(item.parentItem()); view; view = ViewAround(view->parentItem())) {
        const QRectF room = item.mapRectToItem(view, {{}, item.size()});
        const QRectF page({}, view->size());
        if (page.contains(room)) continue;
        // An item that is too long for the page is shown from its start.
        return Glide(*view, room.height() > page.height() ? room.topLeft() : room.center() - page.center());
    }
}

bool Scroller::ScrollHalfPage(QQuickItem& item, QPointF direction, const QQuickItem* next) {
    for (QQuickItem* view = ViewAround(&item); view; view = ViewAround(view->parentItem())) {
        const QPointF half(direction.x() * view->width() / 2, direction.y() * view->height() / 2);
        const QPointF start = Position(*view);
        if (Allowed(*view, start + half) == start) continue;
        const QRectF page({}, view->size());
        const QRectF soon = page | page.translated(half);
        if (view->isAncestorOf(next) && soon.intersects(next->mapRectToItem(view, {{}, next->size()}))) return false;
        Glide(*view, half);
        return true;
    }
    return false;
}

void Scroller::Glide(QQuickItem& view, QPointF way) {
    const QPointF start = Position(view);
    const QPointF allowed = Allowed(view, start + way) - start;
    moving_.Stop();
    moving_ = Tween(ParameterHolder::GUIMovementDuration / 2, QEasingCurve::InOutQuad, &view,
                    [=, &view](double passed) { SetPosition(view, start + passed * allowed); });
}

void Scroller::Push(QQuickItem& item, QPointF distance) {
    QQuickItem* view = ViewAround(&item);
    if (!view || distance.isNull()) return;
    moving_.Stop();
    SetPosition(*view, Allowed(*view, Position(*view) + QPointF(distance.x(), -distance.y())));
}

}  // namespace ulvar
