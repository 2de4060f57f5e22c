#include "client/tutorial/lessons/TutorialPointer.h"

#include "client/ports/menu/Options.h"
#include "client/stage/Scene.h"
#include "client/tutorial/lessons/ScreenParts.h"

#include <QEasingCurve>
#include <cmath>

namespace ulvar {

namespace {

constexpr double FlightSeconds = 2;
constexpr double Distance = 4;
/// From the tip to the end.
constexpr double Length = 60;

double WayAfter(double seconds) {
    const double flight = FlightSeconds * ports::OptionsManager::Instance().CurrentAnimationSpeedMultiplier();
    return QEasingCurve(QEasingCurve::InOutQuad).valueForProgress(std::min(1.0, seconds / flight));
}

}  // namespace

void TutorialPointer::PointAt(const QString& part) {
    part_ = part;
    hex_ = -1;
    Start();
}

void TutorialPointer::PointAtHex(int hex) {
    part_.clear();
    hex_ = hex;
    Start();
}

void TutorialPointer::Start() {
    from_ = {tip_, angle_};
    // The first time it is simply there.
    flownSeconds_ = isShown_ ? 0 : HUGE_VAL;
    if (!frames_.IsWaiting()) {
        frames_ =
            FrameLoop::Instance().EveryFrame(FrameStage::Layout, this, [this](double seconds) { Follow(seconds); });
    }
}

void TutorialPointer::Hide() {
    frames_.Cancel();
    part_.clear();
    hex_ = -1;
    isShown_ = false;
    Q_EMIT changed();
}

std::optional<QRectF> TutorialPointer::Target() const {
    if (hex_ >= 0) return ScreenParts::PlaceOfHex(hex_);
    return part_.isEmpty() ? std::nullopt : ScreenParts::PlaceOf(part_);
}

/// On the side where there is room: above, unless the target lies at an edge of the screen.
TutorialPointer::Place TutorialPointer::Beside(const QRectF& target) {
    const QSizeF canvas = Scene::Instance().Canvas();
    const QPointF middle = target.center();
    if (target.top() > 2 * Length) return {{middle.x(), target.top() - Distance}, 0};
    if (target.bottom() + 2 * Length < canvas.height()) return {{middle.x(), target.bottom() + Distance}, 180};
    if (middle.x() > canvas.width() / 2) return {{target.left() - Distance, middle.y()}, -90};
    return {{target.right() + Distance, middle.y()}, 90};
}

void TutorialPointer::Follow(double seconds) {
    flownSeconds_ += seconds;
    const std::optional<QRectF> target = Target();
    const bool wasShown = std::exchange(isShown_, target.has_value());
    if (!target) {
        if (wasShown) Q_EMIT changed();
        return;
    }
    const Place to = Beside(*target);
    const double way = WayAfter(flownSeconds_);
    const QPointF tip = from_.Tip + (to.Tip - from_.Tip) * way;
    const double angle = from_.Angle + (to.Angle - from_.Angle) * way;
    if (wasShown && tip == tip_ && angle == angle_) return;
    tip_ = tip;
    angle_ = angle;
    Q_EMIT changed();
}

}  // namespace ulvar
