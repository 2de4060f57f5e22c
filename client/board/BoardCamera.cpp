#include "client/board/BoardCamera.h"

#include <QLineF>
#include <algorithm>
#include <cmath>
#include <numbers>

namespace ulvar {

namespace {

constexpr double g_flatAngle = 15 * std::numbers::pi / 180;
constexpr double g_tiltedAngle = 30 * std::numbers::pi / 180;
constexpr double g_turnSeconds = 0.5;

// The length of a zoom step. The limits below are counted in zoom steps.
constexpr double g_zoomStep = 200;
constexpr double g_farthest = 15;
constexpr double g_atReset = 10;
constexpr double g_nearest = 5;

/// How far the camera can move away from the middle of the board.
constexpr double g_reach = 500;
constexpr double g_glideSpeed = 1000;
constexpr double g_planZoom = 1.5;

// How fast the camera follows its target.
constexpr double g_speedPerDistance = 5;
constexpr double g_maxSpeed = 10000;
constexpr double g_forcePerSpeed = 20;
constexpr double g_maxForce = 10000;

/// The size of a view that the whole board fills at scale 1.
constexpr QSizeF g_fullView{1112, 792};
/// The size of a view that the board fills at scale 1 when it is seen from straight above.
constexpr QSizeF g_fullPlan{1112, 860};
struct Lens {
    double Focus;
    QPointF FromMiddle;
};
constexpr Lens g_flatLens{1181.5, {-5.4, -45.2}};
/// The lens for the tilted board. It is longer than the flat one, because a tilted board looks smaller.
constexpr Lens g_tiltedLens{1263.8, {-9.5, -133.3}};

BoardCamera::Place Limited(const BoardCamera::Place& vector, double length) {
    return vector.Length() > length ? vector * (length / vector.Length()) : vector;
}

}  // namespace

double BoardCamera::Place::Length() const { return std::hypot(Eye.x(), Eye.y(), Distance); }

BoardCamera::BoardCamera() : tilt_(g_flatAngle) { Reset(); }

double BoardCamera::Angle() const { return isFlat_ ? 0 : isTilted_ ? g_tiltedAngle : g_flatAngle; }

BoardCamera::Place BoardCamera::OffsetAt(double distance) const {
    return {{0, -distance * std::sin(Angle())}, distance};
}

void BoardCamera::SetView(QSizeF size, double margin) {
    if (size == view_ && margin == margin_) return;
    view_ = size;
    margin_ = margin;
    Q_EMIT moved();
}

BoardProjection BoardCamera::Projection() const {
    const QSizeF full = isFlat_ ? g_fullPlan : g_fullView;
    const double scale =
        std::min((view_.width() - 2 * margin_) / full.width(), (view_.height() - 2 * margin_) / full.height());
    const QPointF middle(view_.width() / 2, view_.height() / 2);
    if (isFlat_) return {boardMiddle_ + position_.Eye, position_.Distance, tilt_, g_flatLens.Focus * scale, middle};
    const double tilted = (tilt_ - g_flatAngle) / (g_tiltedAngle - g_flatAngle);
    const double focus = std::lerp(g_flatLens.Focus, g_tiltedLens.Focus, tilted);
    const QPointF fromMiddle = g_flatLens.FromMiddle * (1 - tilted) + g_tiltedLens.FromMiddle * tilted;
    return {boardMiddle_ + position_.Eye, position_.Distance, tilt_, focus * scale, middle + fromMiddle * scale};
}

void BoardCamera::Reset() {
    target_ = position_ = OffsetAt(g_atReset * g_zoomStep);
    speed_ = {};
    Q_EMIT moved();
}

void BoardCamera::LieFlat() {
    isFlat_ = true;
    tilt_ = 0;
    Reset();
}

bool BoardCamera::IsZoomed() const { return target_.Distance < g_atReset * g_zoomStep - 1; }

void BoardCamera::ToggleZoom() {
    constexpr double whole = g_atReset * g_zoomStep;
    if (IsZoomed()) {
        zoomedEye_ = target_.Eye;
        target_ = {{}, whole};
    } else {
        target_ = {zoomedEye_, whole / g_planZoom};
    }
    Wake();
}

void BoardCamera::Set3D(bool tilted) {
    if (tilted == isTilted_) return;
    const double before = std::sin(Angle());
    isTilted_ = tilted;
    target_.Eye.ry() -= target_.Distance * (std::sin(Angle()) - before);
    tiltFrom_ = tilt_;
    tiltSeconds_ = 0;
    Wake();
}

// Dragging

void BoardCamera::StartDragging(QPointF pointer, double slip) {
    press_ = Press::Click;
    lastPointer_ = pointer;
    slip_ = slip;
}

void BoardCamera::Drag(QPointF pointer) {
    if (!IsPressed() || (!Dragging() && QLineF(lastPointer_, pointer).length() < slip_)) return;
    press_ = Press::Drag;
    // The place of the board under the pointer is there again once the camera has reached its target.
    const BoardProjection projection = Projection();
    target_.Eye += projection.ToBoard(lastPointer_) - projection.ToBoard(pointer);
    lastPointer_ = pointer;
    StayInBounds();
    Wake();
}

void BoardCamera::StopDragging() { press_ = Press::None; }

// Zooming

void BoardCamera::Zoom(double notches, QPointF pointer) {
    const double before = target_.Distance / g_zoomStep;
    const double after = std::clamp(before - notches, g_nearest, g_farthest);
    // Zooming leaves the place under the pointer where it is in the view.
    const BoardProjection projection = Projection();
    const QPointF under = projection.ToBoard(pointer) - projection.Eye;
    const QPointF perDistance = under / projection.Distance;
    target_ = target_ + Place{perDistance, -1} * ((before - after) * g_zoomStep);
    StayInBounds();
    Wake();
}

void BoardCamera::Pinch(double pixels, QPointF middle) { Zoom(pixels / 60, middle); }

void BoardCamera::LookAt(QPointF place) {
    const BoardProjection projection = Projection();
    const QPointF ahead = projection.ToBoard({view_.width() / 2, view_.height() / 2}) - projection.Eye;
    target_.Eye = place - boardMiddle_ - ahead * (target_.Distance / projection.Distance);
    StayInBounds();
    Wake();
}

void BoardCamera::Glide(QPointF direction, double seconds) {
    const double speed = g_glideSpeed * target_.Distance / (g_atReset * g_zoomStep);
    target_.Eye += direction * speed * seconds;
    StayInBounds();
    Wake();
}

void BoardCamera::StayInBounds() {
    const double nearest = isFlat_ ? g_atReset / g_planZoom : g_nearest;
    const double farthest = isFlat_ ? g_atReset : g_farthest;
    target_.Distance = std::clamp(target_.Distance, nearest * g_zoomStep, farthest * g_zoomStep);
    const double below = OffsetAt(target_.Distance).Eye.y();
    const double reach = isFlat_ && !IsZoomed() ? 0 : g_reach;
    target_.Eye = {std::clamp(target_.Eye.x(), -reach, reach),
                   std::clamp(target_.Eye.y(), below - reach, below + reach)};
}

// Moving

void BoardCamera::Wake() {
    if (moving_.IsWaiting()) return;
    moving_ = FrameLoop::Instance().EveryFrame(FrameStage::Early, this, [this](double seconds) { Move(seconds); });
}

void BoardCamera::Move(double seconds) {
    // The way is divided into short steps, so that the camera moves alike at any frame rate.
    const int steps = std::clamp(static_cast<int>(std::ceil(seconds / 0.005)), 1, 100);
    const double step = std::min(seconds, 0.5) / steps;
    for (int i = 0; i < steps; i++) {
        const Place wanted = Limited((target_ - position_) * g_speedPerDistance, g_maxSpeed);
        speed_ = speed_ + Limited((wanted - speed_) * g_forcePerSpeed, g_maxForce) * step;
        position_ = position_ + speed_ * step;
    }
    if (tiltSeconds_ < g_turnSeconds) {
        tiltSeconds_ = std::min(tiltSeconds_ + seconds, g_turnSeconds);
        const double part = tiltSeconds_ / g_turnSeconds;
        const double eased = part < 0.5 ? 2 * part * part : 1 - 2 * (1 - part) * (1 - part);
        tilt_ = tiltFrom_ + (Angle() - tiltFrom_) * eased;
    }
    const bool hasArrived = (target_ - position_).Length() < 0.3 && speed_.Length() < 3;
    if (hasArrived && tiltSeconds_ >= g_turnSeconds) {
        position_ = target_;
        speed_ = {};
        moving_.Cancel();
    }
    Q_EMIT moved();
}

}  // namespace ulvar
