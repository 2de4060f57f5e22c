/*
 * Tests angles against ranges on a circle, where a range may pass through 0.
 */
#include "client/foundation/input/AngularRange.h"

#include <QtMath>
#include <cmath>

namespace ulvar {

bool AngularRange::Contains(double angle) const {
    angle = Normalize(angle);
    const bool isAfterStart = IncludeStart ? angle >= Start : angle > Start;
    const bool isBeforeEnd = IncludeEnd ? angle <= End : angle < End;
    // From 315 to 45, 350 lies after the start and 10 before the end, so one condition is enough.
    return Start < End ? isAfterStart && isBeforeEnd : isAfterStart || isBeforeEnd;
}

bool AngularRange::Contains(const AngularRange& other) const {
    // An excluded end may coincide with this range's own: 315 to 45 contains itself, though not
    // the angle 45.
    return (Contains(other.Start) || (!other.IncludeStart && other.Start == Start)) &&
           (Contains(other.End) || (!other.IncludeEnd && other.End == End));
}

double AngularRange::AngleOf(QPointF direction) {
    // With x as the first argument, 0 is up and angles grow clockwise: (1, 0) gives 90.
    return Normalize(qRadiansToDegrees(std::atan2(direction.x(), direction.y())));
}

}  // namespace ulvar
