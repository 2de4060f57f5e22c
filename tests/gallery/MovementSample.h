/*
 * Starts movements on items that QML hands in, and gives it looping values to bind to. The
 * properties keep no state: each read works its value out anew, and one signal per frame makes
 * bindings read again. The methods keep none either: where a movement goes back on the next call,
 * the item's own position, scale or rotation decides.
 */
#pragma once

#include "client/core/Manager.h"
#include "client/foundation/widgets/Pulse.h"
#include "publisher/crosspromo/Easing.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Moves what QML shows it.
class MovementSample : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double loop READ Loop NOTIFY moved)
    Q_PROPERTY(double wave READ Wave NOTIFY moved)
    Q_PROPERTY(double climb READ Climb NOTIFY moved)
    Q_PROPERTY(QPointF circle READ Circle NOTIFY moved)

public:
    MovementSample() {
        // Nothing sets these values, they change with time alone, so QML would show the first ones
        // for good without this signal.
        FrameLoop::Instance().EveryFrame(FrameStage::Motion, this, [this](double) { Q_EMIT moved(); });
    }

    /// To the right along the curve of this number, and back next time.
    Q_INVOKABLE void move(QQuickItem* item, int curve, double width) {
        // With a width of 300, an item at 0 goes to 300. A call halfway there finds x above 0 and
        // turns it back.
        Easing::MoveTo(*item, {item->x() > 0 ? 0 : width, item->y()}, {1, Easing::CurveOf(curve)});
    }
    Q_INVOKABLE void play(QQuickItem* item, const QString& movement) {
        const QPointF place = item->position();
        const Easing::Timing timing{0.6, QEasingCurve::OutCubic};
        if (movement == "Fly in") Easing::MoveFrom(*item, place + QPointF(0, 120), timing);
        if (movement == "Grow") Easing::ScaleFrom(*item, 0, timing);
        if (movement == "Turn") Easing::RotateFrom(*item, -180, timing);
        if (movement == "Bend") Easing::CurveFrom(*item, place + QPointF(120, 0), place + QPointF(0, 120), timing);
        if (movement == "Swell") Easing::ScaleTo(*item, item->scale() > 1 ? 1 : 1.4, timing);
        if (movement == "Tip over") Easing::RotateTo(*item, item->rotation() > 0 ? 0 : 90, timing);
        if (movement == "Shake") Easing::Shake(*item, {8, 8}, 0.6);
        if (movement == "Bounce") Easing::Bounce(*item);
        if (movement == "Resize") {
            const QSizeF size = item->size();
            // The size is copied before the growth, so 100 x 40 becomes 150 x 60 and then 100 x 40
            // again. QML may have destroyed the item by then, hence the QPointer.
            Easing::ResizeTo(*item, size * 1.5, {0.3, QEasingCurve::InOutSine, [item = QPointer(item), size] {
                                                     if (item) Easing::ResizeTo(*item, size, {0.3});
                                                 }});
        }
    }
    /// Catches what moves, and goes back next time.
    Q_INVOKABLE void chase(QQuickItem* item, QQuickItem* goal) {
        if (item->x() == 0) {
            Easing::MoveAfter(*item, *goal, {0, goal->height()}, {1, QEasingCurve::InOutSine});
        } else {
            // Only x goes home; y stays where the chase left it.
            Easing::MoveTo(*item, {0, item->y()}, {0.5});
        }
    }

    static double Loop() { return Easing::Loop(2, 0, 1); }
    static double Wave() { return Easing::Wave(2, 0, 1); }
    static double Climb() { return EasingHelper::Lin(2, 1); }
    /// Two waves, of which one is a quarter behind.
    static QPointF Circle() {
        // Each wave moves along one axis. Without the quarter, x and y would be equal and the
        // point would run along a diagonal.
        return Easing::Wave(2, QPointF(0, 0), QPointF(1, 0)) + Easing::Wave(2, QPointF(0, 0), QPointF(0, 1), 0.25);
    }

Q_SIGNALS:
    void moved();
};

}  // namespace ulvar
