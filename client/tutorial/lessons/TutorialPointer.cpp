#include "client/tutorial/lessons/TutorialPointer.h"

#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/ports/menu/Options.h"
#include "client/stage/Scene.h"
#include "client/tutorial/lessons/ScreenParts.h"

#include <QEasingCurve>
#include <QTransform>
#include <cmath>
#include <span>

namespace ulvar {

namespace {

constexpr double FlightSeconds = 2;
constexpr double Distance = 4;
constexpr double DistanceBeyondWords = 44;
constexpr double SecondsBetweenLooks = 0.5;
constexpr double SecondsToComeIn = 0.5;
/// The smaller one fits between the planets.
constexpr std::array Lengths{56.0, 32.0};
/// From above if possible. Around a hex there is also room between its neighbours.
constexpr std::array Angles{0.0, 180.0, -90.0, 90.0};
constexpr std::array AnglesOfHex{0.0, 180.0, 60.0, -60.0, 120.0, -120.0, -90.0, 90.0};
/// Places in the arrow, whose tip lies at 0, 0 and whose length is 1.
constexpr std::array<QPointF, 5> Body{{{0, -0.1}, {0, -0.5}, {-0.35, -0.45}, {0.35, -0.45}, {0, -0.95}}};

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
    flownSeconds_ = Length() > 0 ? 0 : HUGE_VAL;
    secondsToLook_ = 0;
    secondsToScroll_ = SecondsToComeIn;
    Q_EMIT pointed();
    if (!frames_.IsWaiting()) {
        frames_ =
            FrameLoop::Instance().EveryFrame(FrameStage::Layout, this, [this](double seconds) { Follow(seconds); });
    }
}

void TutorialPointer::PointAgain(QPointF from) {
    if (!frames_.IsWaiting()) return;
    Start();
    from_.Tip = from;
    flownSeconds_ = 0;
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
    const QQuickItem* part = part_.isEmpty() ? nullptr : ScreenParts::Find(part_);
    return part && part->isEnabled() ? std::optional(ScreenParts::PlaceOf(*part)) : std::nullopt;
}

std::optional<TutorialPointer::Arrow> TutorialPointer::FindRoom(const QRectF& target) const {
    const ScreenParts::Presses presses;
    const QQuickItem* part = part_.isEmpty() ? nullptr : ScreenParts::Find(part_);
    const std::optional<QRectF> words = ScreenParts::PlaceOf("GuidePanel");
    const QRectF canvas({}, Scene::Instance().Canvas());
    const auto isFree = [&](QPointF place) {
        return canvas.contains(place) && !(words && words->contains(place)) && !presses.HasOther(place, part, hex_);
    };
    const std::vector<QRectF> toRead = ScreenParts::PlacesToRead(part);
    const std::vector<QRectF> buttons = ScreenParts::PlacesOfButtons(part);
    const QSizeF size = IsHex() ? QSizeF(target.height(), target.height()) : target.size();
    const std::span<const double> angles = IsHex() ? std::span<const double>(AnglesOfHex) : Angles;
    const auto find = [&](double distance) -> std::optional<Arrow> {
        for (const double length : Lengths) {
            for (const double angle : angles) {
                const QTransform turned = QTransform().rotate(angle);
                const QPointF away = turned.map(QPointF(0, -1));
                const QPointF edge(away.x() * size.width() / 2, away.y() * size.height() / 2);
                const QPointF tip = target.center() + edge + away * distance;
                const auto inPlace = [&](QPointF inArrow) { return tip + turned.map(inArrow * length); };
                if (!std::ranges::all_of(Body, [&](QPointF inArrow) { return isFree(inPlace(inArrow)); })) continue;
                const QRectF outline = QRectF(inPlace({-0.35, -1}), inPlace({0.35, 0})).normalized();
                const auto isHidden = [&](const QRectF& place) { return outline.intersects(place); };
                // People would take it for one that points at what lies between.
                const QRectF way = QRectF(target.center(), inPlace({0.1, 0})).normalized();
                const auto isBetween = [&](const QRectF& button) { return way.intersects(button); };
                if (std::ranges::none_of(toRead, isHidden) && std::ranges::none_of(buttons, isBetween))
                    return Arrow{{tip, angle}, length};
            }
        }
        return {};
    };
    const std::optional<Arrow> arrow = find(Distance);
    // There may be room beyond the words. On the board, people would take it for another hex.
    return arrow || IsHex() ? arrow : find(DistanceBeyondWords);
}

void TutorialPointer::Look(const QRectF& target) {
    secondsToLook_ = SecondsBetweenLooks;
    arrow_ = FindRoom(target);
}

void TutorialPointer::BringIntoView() {
    QQuickItem* part = part_.isEmpty() ? nullptr : ScreenParts::Find(part_);
    if (part && !ScreenParts::IsInView(*part)) scroller_.ScrollTo(*part);
}

void TutorialPointer::LeadKeys() const {
    FocusManager* focus = FocusManager::InstanceOrNull();
    if (!focus || !InputTypeHelper::Instance().IsLeading()) return;
    const QQuickItem* target = ScreenParts::Find(IsHex() ? QString("hex %1").arg(hex_) : part_);
    const std::vector<QQuickItem*> stops = Surfaces(Scene::Instance().Window()).Stops();
    const auto isTarget = [=](const QQuickItem* stop) { return stop == target || target->isAncestorOf(stop); };
    const auto stop = target ? std::ranges::find_if(stops, isTarget) : stops.end();
    if (stop != stops.end()) focus->GoTo(*stop);
}

void TutorialPointer::Follow(double seconds) {
    flownSeconds_ += seconds;
    secondsToLook_ -= seconds;
    const std::optional<QRectF> target = Target();
    const bool wasShown = std::exchange(isShown_, target.has_value());
    if (!target) {
        if (wasShown) Q_EMIT changed();
        return;
    }
    const bool hasMoved = std::exchange(mark_, *target) != *target;
    const double length = Length();
    if (hasMoved || secondsToLook_ <= 0) Look(*target);
    const bool wasComingIn = secondsToScroll_ > 0;
    secondsToScroll_ -= seconds;
    if (wasComingIn && secondsToScroll_ <= 0) {
        BringIntoView();
        LeadKeys();
    }

    const Place to = arrow_ ? Place(*arrow_) : Place{tip_, angle_};
    const double way = WayAfter(flownSeconds_);
    const QPointF tip = from_.Tip + (to.Tip - from_.Tip) * way;
    const double angle = from_.Angle + (to.Angle - from_.Angle) * way;
    if (wasShown && !hasMoved && length == Length() && tip == tip_ && angle == angle_) return;
    tip_ = tip;
    angle_ = angle;
    Q_EMIT changed();
}

}  // namespace ulvar
