#pragma once

#include <QPointF>

namespace ulvar {

/// How the board's plane is seen: a camera stands before it, turned upwards by `Tilt`, and things further up the board
/// are smaller. Things on one level of the board have one size.
struct BoardProjection {
    /// The camera over the plane, in its units, and its distance from it.
    QPointF Eye;
    double Distance = 1;
    /// In radians; 0 looks straight at the board.
    double Tilt = 0;
    /// Pixels that a unit takes at distance 1, and the point straight ahead of the camera.
    double Focus = 1;
    QPointF Middle;

    QPointF ToView(QPointF board) const;
    QPointF ToBoard(QPointF view) const;
    /// Pixels per unit for things that stand at this height of the board.
    double ScaleAt(double boardY) const;
    /// The same picture with so many times as many pixels.
    BoardProjection Scaled(double factor) const;

    bool operator==(const BoardProjection&) const = default;
};

}  // namespace ulvar
