/*
 * Animates the position, scale, rotation and size of Qt Quick items. `To` starts from the present
 * value and `From` ends at it; both go through `Animate`, which starts a tween that writes a value
 * in each frame. Movements along a path instead run a number from 0 to 1 and compute the position
 * from it. `Loop` and `Wave` start no tween: they compute a value from the frame clock whenever
 * they are called.
 */
#include "publisher/crosspromo/Easing.h"

#include <QRandomGenerator>
#include <array>
#include <cmath>
#include <numbers>

namespace ulvar::Easing {

namespace {

/// Calls `place` with the item and its present value in each frame, until the item is deleted.
template <class T>
Tween Animate(QQuickItem& item, const T& from, const T& to, const Timing& timing,
              const std::function<void(QQuickItem&, const T&)>& place) {
    // The tween can outlive the item, so it holds a guarded pointer, which becomes null on
    // deletion; the remaining frames then do nothing.
    return EaseFromTo<T>(from, to, timing, [=, item = QPointer(&item)](const T& value) {
        if (item) place(*item, value);
    });
}

/// Animates a property of the item. `get` reads the property, and `set` writes it.
template <auto get, auto set, class T>
Tween To(QQuickItem& item, const T& target, const Timing& timing) {
    return Animate<T>(item, (item.*get)(), target, timing,
                      [](QQuickItem& each, const T& value) { (each.*set)(value); });
}
template <auto get, auto set, class T>
Tween From(QQuickItem& item, const T& start, const Timing& timing) {
    // The target must be read before the start is written over it. If another tween is moving the
    // property at this moment, its intermediate value becomes the target.
    const T target = (item.*get)();
    (item.*set)(start);
    return To<get, set>(item, target, timing);
}

}  // namespace

QEasingCurve::Type CurveOf(int kind) {
    using enum QEasingCurve::Type;
    // `kind` is an index into this list, so reordering it changes the curve behind each number: 0
    // is `Linear`, 2 is `OutQuad`, 18 is `InOutElastic`, and -1 or 19 falls back to `Linear`.
    constexpr std::array curves{Linear,  InQuad,    OutQuad,   InOutQuad,  InCubic,     OutCubic,  InOutCubic,
                                InBack,  OutBack,   InOutBack, InExpo,     OutExpo,     InOutExpo, InSine,
                                OutSine, InOutSine, InElastic, OutElastic, InOutElastic};
    return kind >= 0 && kind < static_cast<int>(curves.size()) ? curves[static_cast<std::size_t>(kind)] : Linear;
}

Tween MoveTo(QQuickItem& item, const QPointF& target, const Timing& timing) {
    return To<&QQuickItem::position, &QQuickItem::setPosition>(item, target, timing);
}
Tween MoveFrom(QQuickItem& item, const QPointF& start, const Timing& timing) {
    return From<&QQuickItem::position, &QQuickItem::setPosition>(item, start, timing);
}

// Maps `place` from the goal to the item's parent in each frame, so the item also reaches a goal
// that moves meanwhile. If the goal is deleted, the item stays where it is.
Tween MoveAfter(QQuickItem& item, QQuickItem& goal, const QPointF& place, const Timing& timing) {
    const auto move = [=, start = item.position(), goal = QPointer(&goal)](QQuickItem& each, const double& way) {
        if (goal) each.setPosition(start + (goal->mapToItem(each.parentItem(), place) - start) * way);
    };
    return Animate<double>(item, 0, 1, timing, move);
}

Tween ScaleTo(QQuickItem& item, double target, const Timing& timing) {
    return To<&QQuickItem::scale, &QQuickItem::setScale>(item, target, timing);
}
Tween ScaleFrom(QQuickItem& item, double start, const Timing& timing) {
    return From<&QQuickItem::scale, &QQuickItem::setScale>(item, start, timing);
}
Tween RotateTo(QQuickItem& item, double target, const Timing& timing) {
    return To<&QQuickItem::rotation, &QQuickItem::setRotation>(item, target, timing);
}
Tween RotateFrom(QQuickItem& item, double start, const Timing& timing) {
    return From<&QQuickItem::rotation, &QQuickItem::setRotation>(item, start, timing);
}
Tween ResizeTo(QQuickItem& item, const QSizeF& target, const Timing& timing) {
    return To<&QQuickItem::size, &QQuickItem::setSize>(item, target, timing);
}

// Follows a quadratic Bézier curve, which `control` attracts but which doesn't generally pass
// through it. From (0, 0) by (10, 20) to (20, 0), the item is at (10, 10) halfway.
Tween CurveTo(QQuickItem& item, const QPointF& control, const QPointF& target, const Timing& timing) {
    const QPointF start = item.position();
    return Animate<double>(item, 0, 1, timing, [=](QQuickItem& each, const double& way) {
        const double rest = 1 - way;
        each.setPosition(rest * rest * start + 2 * rest * way * control + way * way * target);
    });
}

Tween CurveFrom(QQuickItem& item, const QPointF& control, const QPointF& start, const Timing& timing) {
    const QPointF target = item.position();
    // `CurveTo` takes the item's position as its start, so the item must be moved first.
    item.setPosition(start);
    return CurveTo(item, control, target, timing);
}

Tween Shake(QQuickItem& item, const QPointF& amount, double seconds) {
    const QPointF start = item.position();
    return Animate<double>(item, 0, 1, {seconds}, [=](QQuickItem& each, const double& way) {
        const auto anywhere = [](double most) { return most * (2 * QRandomGenerator::global()->generateDouble() - 1); };
        // Offsets are measured from the original position, not the last one, so they don't add up,
        // and the value 1 restores that position exactly.
        each.setPosition(way == 1 ? start : start + QPointF(anywhere(amount.x()), anywhere(amount.y())));
    });
}

// Grows to 1.2 times `usual` at half time and shrinks back. The caller gives the usual scale
// because the present one may be enlarged by a bounce that is still running.
Tween Bounce(QQuickItem& item, double usual) {
    return Animate<double>(item, 0, 1, {0.2}, [usual](QQuickItem& each, const double& way) {
        const QEasingCurve curve(QEasingCurve::OutBounce);
        const double larger = way < 0.5 ? curve.valueForProgress(2 * way) : 1 - curve.valueForProgress(2 * way - 1);
        each.setScale(usual * (1 + 0.2 * larger));
    });
}

// Rises from `from` to `to`, then jumps back. `offset` counts in cycles, and `seconds` must not be
// 0. With 2 seconds, 0 to 10 and no offset, time 5 is 2.5 cycles and gives 5.
double Loop(double seconds, double from, double to, double offset) {
    const double cycles = FrameLoop::Instance().Now() / seconds + offset;
    return from + (to - from) * (cycles - std::floor(cycles));
}

// Swings smoothly and begins a cycle in the middle: a quarter of it gives `to`, three quarters
// give `from`.
double Wave(double seconds, double from, double to, double offset) {
    const double cycles = FrameLoop::Instance().Now() / seconds + offset;
    return from + (to - from) * (0.5 + 0.5 * std::sin(2 * std::numbers::pi * cycles));
}

}  // namespace ulvar::Easing
