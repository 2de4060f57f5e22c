#pragma once

#include "client/foundation/transitions/Tween.h"

#include <QPointF>
#include <QPointer>
#include <QQuickItem>

/// Further ways to move things. Each starts from where the item is, or from where it is put at once; the tween that
/// comes back can be stopped. Nothing happens to an item that has gone, but `end` is still called.
namespace ulvar::Easing {

/// The curves by their numbers: linear, then quadratic, cubic, back, exponential, sine and elastic, each in, out and
/// both. Others are linear.
QEasingCurve::Type CurveOf(int kind);

/// What a movement needs besides its way.
struct Timing {
    double Seconds;
    QEasingCurve Curve = QEasingCurve::Linear;
    FrameLoop::Action End = {};
};

/// Between numbers, points or sizes.
template <class T>
Tween EaseFromTo(const T& from, const T& to, const Timing& timing, const std::function<void(const T&)>& take) {
    const auto step = [=](double way) { take(way == 1 ? to : from + (to - from) * way); };
    return Tween(timing.Seconds, timing.Curve, nullptr, step, timing.End);
}

Tween MoveTo(QQuickItem& item, const QPointF& target, const Timing& timing);
Tween MoveFrom(QQuickItem& item, const QPointF& start, const Timing& timing);
/// To this place in `goal`, wherever that goes meanwhile.
Tween MoveAfter(QQuickItem& item, QQuickItem& goal, const QPointF& place, const Timing& timing);
Tween ScaleTo(QQuickItem& item, double target, const Timing& timing);
Tween ScaleFrom(QQuickItem& item, double start, const Timing& timing);
/// In degrees.
Tween RotateTo(QQuickItem& item, double target, const Timing& timing);
Tween RotateFrom(QQuickItem& item, double start, const Timing& timing);
Tween ResizeTo(QQuickItem& item, const QSizeF& target, const Timing& timing);
/// Bends towards `control` on its way.
Tween CurveTo(QQuickItem& item, const QPointF& control, const QPointF& target, const Timing& timing);
Tween CurveFrom(QQuickItem& item, const QPointF& control, const QPointF& start, const Timing& timing);
/// Up to `amount` to all sides, and back to its place.
Tween Shake(QQuickItem& item, const QPointF& amount, double seconds);
/// A fifth larger for a moment, and back to its usual scale.
Tween Bounce(QQuickItem& item, double usual = 1);

/// What goes up from one value to the other again and again, and what swings between them. The offset is a share of a
/// cycle. Ask in each frame.
double Loop(double seconds, double from, double to, double offset = 0);
double Wave(double seconds, double from, double to, double offset = 0);
inline QPointF Loop(double seconds, const QPointF& from, const QPointF& to, double offset = 0) {
    return from + (to - from) * Loop(seconds, 0, 1, offset);
}
inline QPointF Wave(double seconds, const QPointF& from, const QPointF& to, double offset = 0) {
    return from + (to - from) * Wave(seconds, 0, 1, offset);
}

}  // namespace ulvar::Easing
