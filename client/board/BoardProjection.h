#pragma once

#include <QPointF>

namespace ulvar {

/// How a camera sees the board's plane. The camera is turned upwards by `Tilt`, so things further up the board look
/// smaller. Things at the same height of the board have the same scale.
struct BoardProjection {
    /// The point of the plane below the camera, and the camera's distance from the plane, in units of the plane.
    QPointF Eye;
    double Distance = 1;
    /// How far the camera is turned upwards, in radians. At 0 it looks straight at the board.
    double Tilt = 0;
    /// The pixels that a unit takes at distance 1, and the point of the view straight ahead of the camera.
    double Focus = 1;
    QPointF Middle;

    QPointF ToView(QPointF board) const;
    QPointF ToBoard(QPointF view) const;
    /// The pixels that a unit takes for things at this height of the board.
    double ScaleAt(double boardY) const;
    /// The same view with `factor` times as many pixels in each direction.
    BoardProjection Scaled(double factor) const;

    bool operator==(const BoardProjection&) const = default;
};

}  // namespace ulvar
