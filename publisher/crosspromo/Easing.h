#pragma once

#include "client/foundation/transitions/Tween.h"

#include <QPointF>
#include <QQuickItem>

/// More ways to animate an item. The functions with `To` start where the item is; those with `From` put it at the start
/// and bring it back. The returned tween can be stopped. If the item is deleted, `End` is still called.
namespace ulvar::Easing {

/// The curve with this number: linear, then quadratic, cubic, back, exponential, sine and elastic, each in, out and
/// both. Other numbers are linear.
QEasingCurve::Type CurveOf(int kind);

/// The length and the curve of an animation, and what happens after it.
struct Timing {
    double Seconds;
    QEasingCurve Curve = QEasingCurve::Linear;
    FrameLoop::Action End = {};
};

/// Animates a number, a point or a size: calls `take` in each frame.
template <class T>
Tween EaseFromTo(const T& from, const T& to, const Timing& timing, const std::function<void(const T&)>& take) {
    const auto step = [=](double way) { take(way == 1 ? to : from + (to - from) * way); };
    return Tween(timing.Seconds, timing.Curve, nullptr, step, timing.End);
}

Tween MoveTo(QQuickItem& item, const QPointF& target, const Timing& timing);
Tween MoveFrom(QQuickItem& item, const QPointF& start, const Timing& timing);
/// Moves the item to a place within `goal`, and follows `goal` if it moves meanwhile.
Tween MoveAfter(QQuickItem& item, QQuickItem& goal, const QPointF& place, const Timing& timing);
Tween ScaleTo(QQuickItem& item, double target, const Timing& timing);
Tween ScaleFrom(QQuickItem& item, double start, const Timing& timing);
/// Turns the item. The angles are in degrees.
Tween RotateTo(QQuickItem& item, double target, const Timing& timing);
Tween RotateFrom(QQuickItem& item, double start, const Timing& timing);
Tween ResizeTo(QQuickItem& item, const QSizeF& target, const Timing& timing);
/// Moves the item on a curve that bends towards `control`.
Tween CurveTo(QQuickItem& item, const QPointF& control, const QPointF& target, const Timing& timing);
Tween CurveFrom(QQuickItem& item, const QPointF& control, const QPointF& start, const Timing& timing);
/// Shakes the item by up to `amount` in each direction, and returns it to its place.
Tween Shake(QQuickItem& item, const QPointF& amount, double seconds);
/// Enlarges the item by a fifth for a moment, and returns it to its usual scale.
Tween Bounce(QQuickItem& item, double usual = 1);

/// The present value of an endless animation. `Loop` rises from one value to the other and starts again; `Wave` swings
/// between both. `offset` is a part of a cycle. Call them in each frame.
double Loop(double seconds, double from, double to, double offset = 0);
double Wave(double seconds, double from, double to, double offset = 0);
inline QPointF Loop(double seconds, const QPointF& from, const QPointF& to, double offset = 0) {
    return from + (to - from) * Loop(seconds, 0, 1, offset);
}
inline QPointF Wave(double seconds, const QPointF& from, const QPointF& to, double offset = 0) {
    return from + (to - from) * Wave(seconds, 0, 1, offset);
}

}  // namespace ulvar::Easing
