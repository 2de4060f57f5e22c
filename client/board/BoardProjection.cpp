/*
 * Maps points between the board's plane and the picture through a tilted camera; ToView() and
 * ToBoard() undo each other for points ahead of the camera.
 */
#include "client/board/BoardProjection.h"

#include <cmath>

namespace ulvar {

QPointF BoardProjection::ToView(QPointF board) const {
    const QPointF offset = board - Eye;
    const double ahead = offset.y() * std::sin(Tilt) + Distance * std::cos(Tilt);
    const double up = offset.y() * std::cos(Tilt) - Distance * std::sin(Tilt);
    return Middle + QPointF(offset.x(), -up) * Focus / ahead;
}

QPointF BoardProjection::ToBoard(QPointF view) const {
    const double right = (view.x() - Middle.x()) / Focus;
    const double up = (Middle.y() - view.y()) / Focus;
    // Equals `ahead` in ToView(). The divisor reaches 0 at the horizon, so the view point must lie
    // below it.
    const double steps = Distance / (std::cos(Tilt) - up * std::sin(Tilt));
    return Eye + QPointF(right, std::sin(Tilt) + up * std::cos(Tilt)) * steps;
}

double BoardProjection::ScaleAt(double boardY) const {
    return Focus / ((boardY - Eye.y()) * std::sin(Tilt) + Distance * std::cos(Tilt));
}

BoardProjection BoardProjection::Scaled(double factor) const {
    BoardProjection larger = *this;
    // Focus and Middle alone are in pixels.
    larger.Focus *= factor;
    larger.Middle *= factor;
    return larger;
}

}  // namespace ulvar
