#pragma once

#include "client/core/Numbers.h"

#include <QPointF>

namespace ulvar {

/// A range of directions. Angles are degrees, clockwise from straight up.
struct AngularRange {
    /// A range that starts above its end passes through 0. If start and end are the same, it is the whole circle.
    constexpr AngularRange(double start, double end) : Start(Normalize(start)), End(Normalize(end)) {}

    double Start;
    double End;
    bool IncludeStart = true;
    bool IncludeEnd = false;

    bool Contains(double angle) const;
    /// Whether both ends of the other range lie in this one.
    bool Contains(const AngularRange& other) const;
    AngularRange Rotated(double angle) const { return {Start + angle, End + angle}; }

    /// The same angle from 0 to less than 360.
    static constexpr double Normalize(double angle) { return FlooredModulo(angle, 360.0); }
    /// The angle of a direction in which up is positive; 0 when the direction is null.
    static double AngleOf(QPointF direction);
};

namespace AngularRanges {

constexpr AngularRange Full360(0, 0);

constexpr AngularRange Top180(270, 90), Bottom180(90, 270), Left180(180, 0), Right180(0, 180);
constexpr AngularRange TopLeft180(225, 45), TopRight180(315, 135), BottomLeft180(135, 315), BottomRight180(45, 225);

constexpr AngularRange Top90(315, 45), Bottom90(135, 225), Left90(225, 315), Right90(45, 135);
constexpr AngularRange TopLeft90(270, 0), TopRight90(0, 90), BottomLeft90(180, 270), BottomRight90(90, 180);

constexpr AngularRange Top60(330, 30), TopRight60(30, 90), BottomRight60(90, 150);
constexpr AngularRange Bottom60(150, 210), BottomLeft60(210, 270), TopLeft60(270, 330);
constexpr AngularRange Left60(240, 300), LeftTop60(300, 0), LeftBottom60(180, 240);
constexpr AngularRange Right60(60, 120), RightTop60(0, 60), RightBottom60(120, 180);

constexpr AngularRange Top45(337.5, 22.5), TopRight45(22.5, 67.5), Right45(67.5, 112.5), BottomRight45(112.5, 157.5);
constexpr AngularRange Bottom45(157.5, 202.5), BottomLeft45(202.5, 247.5), Left45(247.5, 292.5),
    TopLeft45(292.5, 337.5);

constexpr AngularRange TopLeft45x(315, 0), TopRight45x(0, 45), BottomLeft45x(180, 225), BottomRight45x(135, 180);
constexpr AngularRange LeftTop45x(270, 315), LeftBottom45x(225, 270), RightTop45x(45, 90), RightBottom45x(90, 135);

}  // namespace AngularRanges

}  // namespace ulvar
