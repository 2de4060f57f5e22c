/*
 * Flies an arrow to a named part or a hex and keeps it beside the target when that moves. PointAt
 * and PointAtHex set one kind of target, clear the other and restart the timers; from then on
 * Follow runs in every frame. It looks the target up, has FindPlace choose a side, and blends from
 * the place where the flight began to the chosen one. The same task scrolls the target into view
 * once and leads the key focus to it. Hide ends the task and forgets the target.
 */
#include "client/tutorial/lessons/TutorialPointer.h"

#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/ports/menu/Options.h"
#include "client/stage/Scene.h"
#include "client/stage/Surfaces.h"
#include "client/tutorial/lessons/ScreenParts.h"

#include <QEasingCurve>
#include <QTransform>

namespace ulvar {

namespace {

constexpr double FlightSeconds = 2;
/// The gap between the target and the pointer's tip.
constexpr double Distance = 4;
constexpr double SecondsBetweenLooks = 0.5;
constexpr double SecondsToComeIn = 0.5;
/// The directions from which the pointer can come. The first one, from above, is the best.
constexpr std::array Angles{0.0, 180.0, -90.0, 90.0};

// Returns the eased share of the flight, from 0 to 1. With a multiplier of 1, half a second is a
// quarter of the time but only 0.125 of the way. After the flight it stays 1, so the pointer then
// sits right at its place and moves with it.
double WayAfter(double seconds) {
    const double flight = FlightSeconds * ports::OptionsManager::Instance().CurrentAnimationSpeedMultiplier();
    return QEasingCurve(QEasingCurve::InOutQuad).valueForProgress(std::min(1.0, seconds / flight));
}

double SizeOf(const QRectF& area) { return area.isEmpty() ? 0 : area.width() * area.height(); }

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
    // The flight starts from the pointer's present place, even in mid-air, so a new target causes
    // no jump.
    from_ = place_;
    flownSeconds_ = 0;
    // Zero makes the next frame choose a place even if the new target has the same rectangle as
    // the old one.
    secondsToLook_ = 0;
    secondsToScroll_ = SecondsToComeIn;
    hasLedKeys_ = false;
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
    // The pointer comes to its next target from the middle of the canvas.
    if (const Scene* scene = Scene::InstanceOrNull()) place_ = {QRectF({}, scene->Canvas()).center()};
    Q_EMIT changed();
}

std::optional<QRectF> TutorialPointer::Target() const {
    if (hex_ >= 0) return ScreenParts::PlaceOfHex(hex_);
    const QQuickItem* part = part_.isEmpty() ? nullptr : ScreenParts::Find(part_);
    return part && part->isEnabled() ? std::optional(ScreenParts::PlaceOf(*part)) : std::nullopt;
}

TutorialPointer::Place TutorialPointer::FindPlace(const QRectF& target) const {
    const QRectF canvas({}, Scene::Instance().Canvas());
    const QRectF words = ScreenParts::PlaceOf("GuideWords").value_or(QRectF());
    // 4 + 48 = 52. Widened by this much on every side, the target's area holds the arrow in all
    // four directions.
    const double reach = Distance + Length();
    const std::vector<QRectF> others = ScreenParts::PlacesBeside(part_.isEmpty() ? nullptr : ScreenParts::Find(part_),
                                                                 target.adjusted(-reach, -reach, reach, reach));
    // The pointer's sign is a little narrower than long.
    const double width = 0.84 * Length();
    // The cost of a place is the area of other parts that the arrow would cover. A place beyond
    // the canvas or over the guide's words costs infinitely much.
    const auto covered = [&](const QRectF& arrow) {
        if (!canvas.contains(arrow) || words.intersects(arrow)) return HUGE_VAL;
        double sum = 0;
        for (const QRectF& place : others) sum += SizeOf(arrow & place);
        return sum;
    };

    Place best;
    double least = HUGE_VAL;
    for (const double angle : Angles) {
        const QTransform turned = QTransform().rotate(angle);
        // Points from the target to the pointer: up for 0, right for 90. For a target 100 wide
        // with its centre at (200, 300), 90 degrees gives an edge of (50, 0) and a tip at (254,
        // 300).
        const QPointF away = turned.map(QPointF(0, -1));
        const QPointF edge(away.x() * target.width() / 2, away.y() * target.height() / 2);
        const QPointF tip = target.center() + edge + away * Distance;
        const QRectF upright(-width / 2, -Length(), width, Length());
        const double cost = covered(turned.mapRect(upright).translated(tip));
        // The first angle is taken at any cost, so there is a result even if all four are blocked.
        // Later ones have to be strictly better, so a tie goes to the earlier angle.
        if (angle == Angles.front() || cost < least) {
            best = {tip, angle};
            least = cost;
        }
    }
    return best;
}

void TutorialPointer::BringIntoView() {
    QQuickItem* part = part_.isEmpty() ? nullptr : ScreenParts::Find(part_);
    if (part && !ScreenParts::IsInView(*part)) scroller_.ScrollTo(*part);
}

bool TutorialPointer::LeadKeys() const {
    FocusManager* focus = FocusManager::InstanceOrNull();
    if (!focus) return false;
    // The focus needs an item and not just a place, so a hex is looked up by its item's name, such
    // as "hex 12".
    const QQuickItem* target = ScreenParts::Find(hex_ >= 0 ? QString("hex %1").arg(hex_) : part_);
    const Surfaces surfaces(Scene::Instance().Window());
    // While an open list covers the target, this is called in every frame, and looking for all stops takes long.
    if (!target || surfaces.IsBelowAnother(*target)) return false;
    const Modal* panel = Modal::Around(target);
    const std::vector<QQuickItem*> stops = surfaces.Stops();
    // The pointer's target may be only a part of a button.
    for (; target; target = target->parentItem()) {
        // The search climbs from the target to its ancestors until one is a stop or holds one.
        // Without the comparison of panels it could climb out of the target's panel and take a
        // stop elsewhere.
        const auto isIn = [=](const QQuickItem* stop) {
            return (stop == target || target->isAncestorOf(stop)) && Modal::Around(stop) == panel;
        };
        const auto stop = std::ranges::find_if(stops, isIn);
        if (stop == stops.end()) continue;
        focus->GoTo(*stop);
        return true;
    }
    return false;
}

void TutorialPointer::Follow(double seconds) {
    flownSeconds_ += seconds;
    secondsToLook_ -= seconds;
    const std::optional<QRectF> target = Target();
    const bool wasShown = std::exchange(isShown_, target.has_value());
    // While the target is missing, the time until scrolling stands still but the flight's time
    // runs on. A target that appears after the flight's time has the pointer beside it at once.
    if (!target) {
        if (wasShown) Q_EMIT changed();
        return;
    }
    // A new place is sought when the target has moved, and otherwise every half second.
    if (std::exchange(target_, *target) != *target || secondsToLook_ <= 0) {
        secondsToLook_ = SecondsBetweenLooks;
        to_ = FindPlace(*target);
    }
    const bool wasComingIn = secondsToScroll_ > 0;
    secondsToScroll_ -= seconds;
    if (wasComingIn && secondsToScroll_ <= 0) BringIntoView();
    const InputTypeHelper* input = InputTypeHelper::InstanceOrNull();
    const bool isLeading = input && input->IsLeading();
    // LeadKeys is tried in each frame until it succeeds once, and then left alone so that the
    // learner can move the focus away. When the keys or controller stop leading, the flag falls
    // back, and the next time the focus is led again.
    hasLedKeys_ = isLeading && (hasLedKeys_ || (secondsToScroll_ <= 0 && LeadKeys()));

    const double way = WayAfter(flownSeconds_);
    // from_ stays fixed during the flight while to_ may change, so the pointer bends its course
    // towards a moving target.
    const Place place{from_.Tip + (to_.Tip - from_.Tip) * way, from_.Angle + (to_.Angle - from_.Angle) * way};
    if (std::exchange(place_, place) != place || !wasShown) Q_EMIT changed();
}

}  // namespace ulvar
