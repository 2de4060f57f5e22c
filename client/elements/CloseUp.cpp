/*
 * Paints stars and, in front of them, either a settled planet's horizon or a free planet's whole
 * ball, depending on the seat. Sizes are multiples of Unit(), so they follow the height, while the
 * width only moves the middle. The base class calls Paint for each new image, and a new height
 * also emits resized, so that items bound to the unit follow.
 */
#include "client/elements/CloseUp.h"

#include "client/stage/SignImage.h"

#include <QPainter>
#include <QPainterPath>
#include <array>
#include <cmath>

namespace ulvar {

namespace {

constexpr QColor g_night(0x0b, 0x10, 0x22);
constexpr double g_corner = 10;

/// Evenly, without a generator.
double Scatter(int index, double step) { return std::fmod(index * step, 1.0); }

// Places depend only on the index, so each repaint gives the same sky. Star 1 stands at 0.755 of
// the width and 0.570 of the height, with an alpha of 30 + 28 = 58.
void PaintStars(QPainter& painter, QSizeF size) {
    painter.setPen(Qt::NoPen);
    for (int i = 1; i <= 34; i++) {
        const QPointF place(Scatter(i, 0.7548776662) * size.width(), Scatter(i, 0.5698402910) * size.height());
        painter.setBrush(QColor(220, 230, 255, 30 + static_cast<int>(120 * Scatter(i, 0.2360679775))));
        const double radius = 0.5 + 0.6 * Scatter(i, 0.3819660113);
        painter.drawEllipse(place, radius, radius);
    }
}

/// From so near only a part of the orbit can be seen, so each seat's line comes more often: lengths and gaps in units.
QList<double> DashesOf(int seat) {
    const std::array<QList<double>, 4> all{{{}, {56, 22}, {5, 13}, {148, 40}}};
    // Seat 0 has no dashes, which means a solid line, and seat 4 wraps round to it. The cast needs
    // a seat of at least 0, as Paint ensures.
    return all[static_cast<std::size_t>(seat) % all.size()];
}

}  // namespace

void CloseUp::geometryChange(const QRectF& now, const QRectF& before) {
    Drawing::geometryChange(now, before);
    if (now.height() != before.height()) Q_EMIT resized();
}

void CloseUp::Paint(QPainter& painter) const {
    QPainterPath frame;
    frame.addRoundedRect(boundingRect(), g_corner, g_corner);
    painter.fillPath(frame, g_night);
    PaintStars(painter, size());
    if (kind_.isEmpty()) return;
    painter.setClipPath(frame);
    seat_ >= 0 ? PaintHorizon(painter) : PaintBall(painter);
}

void CloseUp::PaintHorizon(QPainter& painter) const {
    // The centre lies 119 + 310 = 429 units down in a picture of 192, so only the top of the disc
    // shows.
    const QPointF middle(width() / 2, Surface() + Radius());
    const double orbit = Radius() + 16 * Unit();
    const double line = std::max(1.5, 2 * Unit());
    QPen pen(orbitColor_, line, Qt::SolidLine, Qt::FlatCap);
    QList<double> dashes = DashesOf(seat_);
    // QPen counts dashes in line widths. At a unit of 0.5 the line is 1.5 wide, so 56 becomes 18.7
    // widths, which is 28 in the item: 56 units again.
    for (double& dash : dashes) dash *= Unit() / line;
    if (!dashes.empty()) pen.setDashPattern(dashes);
    painter.setOpacity(0.6);
    painter.setPen(pen);
    painter.setBrush(Qt::NoBrush);
    painter.drawEllipse(middle, orbit, orbit);

    // With the light of the planets' signs, at half brightness
    painter.setOpacity(1);
    painter.setPen(Qt::NoPen);
    painter.setBrush(g_night);
    painter.drawEllipse(middle, Radius(), Radius());
    painter.setOpacity(0.5);
    painter.setBrush(color_);
    painter.drawEllipse(middle, Radius(), Radius());
    QRadialGradient light(middle - QPointF(0.32, 0.44) * Radius(), 1.64 * Radius());
    light.setColorAt(0, QColor(255, 255, 255, 87));
    light.setColorAt(0.42, QColor(255, 255, 255, 0));
    light.setColorAt(0.43, QColor(0, 0, 0, 0));
    light.setColorAt(1, QColor(0, 0, 0, 128));
    painter.setBrush(light);
    painter.drawEllipse(middle, Radius(), Radius());
}

void CloseUp::PaintBall(QPainter& painter) const {
    const QPointF middle(width() / 2, 108 * Unit());
    // Qt counts arcs in sixteenths of a degree, counterclockwise from three o'clock. Start 0 is
    // the upper half, painted before the ball; 180 is the lower half, painted over it.
    const auto paintOrbit = [&](double strength, int start) {
        painter.save();
        painter.translate(middle);
        painter.rotate(-11);
        QColor color = orbitColor_;
        color.setAlphaF(static_cast<float>(strength));
        painter.setPen(QPen(color, std::max(1.2, 2 * Unit()), Qt::SolidLine, Qt::FlatCap));
        painter.setBrush(Qt::NoBrush);
        const QSizeF half = QSizeF(142, 40) * Unit();
        painter.drawArc(QRectF({-half.width(), -half.height()}, 2 * half), 16 * start, 16 * 180);
        painter.restore();
    };
    paintOrbit(0.5, 0);
    // Its ball takes 22 of the sign's 24 parts.
    const double ball = 135 * Unit();
    // The painter's scale turns item units into pixels: at a unit of 1 and a scale of 2 the sign
    // is made 270 pixels wide.
    const int pixels = static_cast<int>(std::ceil(ball * painter.transform().m11()));
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(QRectF(middle - QPointF(ball, ball) / 2, QSizeF(ball, ball)),
                      SignImage("planet-" + kind_, {pixels, pixels}));
    paintOrbit(1, 180);
}

}  // namespace ulvar
