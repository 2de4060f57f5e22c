/*
 * Paints a ring whose pattern is looked up by seat in a table of arcs. The item only works out
 * centre and radius; the free function does the drawing and gives the painter back with its old
 * pen and brush.
 */
#include "client/elements/Orbit.h"

#include <QPainter>
#include <array>
#include <cmath>
#include <numbers>

namespace ulvar {

namespace {

/// Equal arcs around a circle, in degrees. The first one begins at `start`. An arc of length 0 is a dot.
struct Arcs {
    int count;
    double start;
    double length;
};

constexpr std::array<Arcs, 4> Orbits = {{{1, 0, 360}, {4, 80, 66}, {12, 0, 0}, {2, 111, 138}}};

}  // namespace

void PaintOrbit(QPainter& painter, QPointF center, double radius, int seat, const QColor& color, double thickness) {
    if (seat < 0) return;
    // The patterns repeat, so seat 4 gets the whole circle of seat 0.
    const Arcs& arcs = Orbits[static_cast<std::size_t>(seat) % Orbits.size()];
    painter.save();
    const bool dots = arcs.length == 0;
    painter.setPen(dots ? QPen(Qt::NoPen) : QPen(color, thickness, Qt::SolidLine, Qt::FlatCap));
    painter.setBrush(dots ? QBrush(color) : QBrush(Qt::NoBrush));
    const QRectF circle(center - QPointF(radius, radius), QSizeF(2 * radius, 2 * radius));
    for (int i = 0; i < arcs.count; i++) {
        const double start = arcs.start + 360.0 * i / arcs.count;
        if (dots) {
            const double angle = start * std::numbers::pi / 180;
            // The sine is negated because y grows downwards. Dots then run counterclockwise, as
            // Qt's arcs do.
            painter.drawEllipse(center + radius * QPointF(std::cos(angle), -std::sin(angle)), 0.7 * thickness,
                                0.7 * thickness);
        } else {
            // Qt counts these angles in sixteenths of a degree: 66 degrees become 1056.
            painter.drawArc(circle, std::lround(16 * start), std::lround(16 * arcs.length));
        }
    }
    painter.restore();
}

void Orbit::Paint(QPainter& painter) const {
    // Lines reach half the thickness beyond the radius and dots 0.7 of it, so both stay inside the
    // item.
    const double radius = std::min(width(), height()) / 2 - thickness_;
    PaintOrbit(painter, {width() / 2, height() / 2}, radius, seat_, color_, thickness_);
}

}  // namespace ulvar
