#include "client/foundation/input/Scroller.h"

#include "client/core/ParameterHolder.h"

#include <QGuiApplication>
#include <QStyleHints>
#include <QWheelEvent>
#include <algorithm>
#include <cmath>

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
    const QPointF origin(Read(view, "originX"), Read(view, "originY"));
    const QPointF first = origin - QPointF(Read(view, "leftMargin"), Read(view, "topMargin"));
    const QPointF last = origin + QPointF(Read(view, "contentWidth"), Read(view, "contentHeight")) +
                         QPointF(Read(view, "rightMargin"), Read(view, "bottomMargin")) -
                         QPointF(view.width(), view.height());
    return {std::max(first.x(), std::min(last.x(), position.x())),
            std::max(first.y(), std::min(last.y(), position.y()))};
}

void SetPosition(QQuickItem& view, QPointF position) {
    // As in a drag, a text stops rolling, and a list that follows its newest line learns that the user reads elsewhere.
    QMetaObject::invokeMethod(&view, "movementStarted");
    view.setProperty("contentX", position.x());
    view.setProperty("contentY", position.y());
    QMetaObject::invokeMethod(&view, "movementEnded");
}

bool IsUpright(QPointF way) { return std::abs(way.y()) >= std::abs(way.x()); }

/// How far the wheel moves the view. The view goes as far as the fingers on a touchpad that tells their way.
QPointF WayOf(const QWheelEvent& wheel, const QQuickItem& view) {
    constexpr double Notch = 120;
    constexpr double Line = 24;
    if (TellsWayOfFingers(wheel)) return view.mapFromScene({}) - view.mapFromScene(wheel.pixelDelta());
    return -QPointF(wheel.angleDelta()) * QGuiApplication::styleHints()->wheelScrollLines() * Line / Notch;
}

}  // namespace

bool TellsWayOfFingers(const QWheelEvent& wheel) {
    return wheel.phase() != Qt::NoScrollPhase && !wheel.pixelDelta().isNull();
}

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

bool Scroller::TakeWheel(QObject& object, QWheelEvent& wheel) {
    // A list that shows one page at a time goes on to the next one by itself.
    const bool isMoved = object.inherits("QQuickFlickable") && object.property("interactive").toBool() &&
                         object.property("snapMode").toInt() == 0;
    if (!isMoved) return false;
    auto& view = static_cast<QQuickItem&>(object);
    QPointF way = WayOf(wheel, view);
    const double sideways = Read(view, "wheelFactor");
    if (sideways > 0 && IsUpright(way)) way = {way.y() * (TellsWayOfFingers(wheel) ? 1 : sideways), 0};

    // Fingers never move quite straight. A view that can't move the way they mean leaves them to the view around it.
    const QPointF meant = IsUpright(way) ? QPointF(0, way.y()) : QPointF(way.x(), 0);
    const QPointF start = Position(view);
    wheel.setAccepted(Allowed(view, start + meant) != start);
    if (!wheel.isAccepted()) return true;
    if (TellsWayOfFingers(wheel)) return Push(view, {way.x(), -way.y()}), true;
    const bool isGliding = moving_.IsRunning() && view_ == &view;
    Glide(view, isGliding ? goal_ - at_ + way : way, QEasingCurve::OutQuad);
    return true;
}

void Scroller::Glide(QQuickItem& view, QPointF way, QEasingCurve::Type curve) {
    moving_.Stop();
    view_ = &view;
    at_ = Position(view);
    goal_ = Allowed(view, at_ + way);
    moving_ =
        Tween(ParameterHolder::GUIMovementDuration / 2, curve, &view, [this, &view, all = goal_ - at_](double passed) {
            // A list moves its lines when it learns how high those above them are.
            goal_ += Position(view) - at_;
            at_ = Allowed(view, goal_ - (1 - passed) * all);
            SetPosition(view, at_);
        });
}

void Scroller::Push(QQuickItem& item, QPointF distance) {
    QQuickItem* view = ViewAround(&item);
    if (!view || distance.isNull()) return;
    moving_.Stop();
    SetPosition(*view, Allowed(*view, Position(*view) + QPointF(distance.x(), -distance.y())));
}

}  // namespace ulvar
