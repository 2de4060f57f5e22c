#include "client/menu/start/SkyPieces.h"

#include <QPainter>
#include <QPainterPath>
#include <QRadialGradient>
#include <cmath>

namespace ulvar {

namespace {

constexpr QPointF Middle(960, 1750);
constexpr double Radius = 1060;
/// The radius of the light around the large planet.
constexpr double Halo = 1165;
constexpr double PathRadii[] = {1588, 1376, 1196};
/// The radius of the outermost path, on which no planet moves.
constexpr double OuterRadius = 1820;
/// How far to each side a small planet goes before it is out of sight.
constexpr double HalfWidth = 1000;

const QColor Shade(4, 8, 36);

QColor Mix(const QColor& one, const QColor& other, double share) {
    const auto mix = [share](int a, int b) { return static_cast<int>(std::lround(a + share * (b - a))); };
    return {mix(one.red(), other.red()), mix(one.green(), other.green()), mix(one.blue(), other.blue())};
}

/// A planet's color as it looks from near: deeper, and equally bright for all kinds.
QColor FromNear(const QColor& color) {
    constexpr double brightness = 95;
    constexpr double depth = 1.2;
    const auto deepen = [](int channel) { return 255 * std::pow(channel / 255.0, depth); };
    const double red = deepen(color.red());
    const double green = deepen(color.green());
    const double blue = deepen(color.blue());
    const double scale = std::min(1.0, brightness / (0.3 * red + 0.59 * green + 0.11 * blue));
    return QColor::fromRgbF(static_cast<float>(scale * red / 255), static_cast<float>(scale * green / 255),
                            static_cast<float>(scale * blue / 255));
}

QColor WithAlpha(QColor color, double alpha) {
    color.setAlphaF(static_cast<float>(alpha));
    return color;
}

/// The area below a wave that leads from the left to the right.
QPainterPath Below(QPointF start, QPointF bend1, QPointF bend2, QPointF middle, QPointF bend3, QPointF bend4,
                   QPointF end) {
    QPainterPath path(start);
    path.cubicTo(bend1, bend2, middle);
    path.cubicTo(bend3, bend4, end);
    path.lineTo(end.x(), 1100);
    path.lineTo(start.x(), 1100);
    path.closeSubpath();
    return path;
}

}  // namespace

void LargePlanet::Paint(QPainter& painter) const {
    painter.setPen(Qt::NoPen);
    QRadialGradient body(QPointF(700, 800), 900);
    const QColor near = FromNear(color_);
    const QColor shadow = Mix(near, QColor(0, 6, 44), 0.8);
    for (const auto& [place, share] : {std::pair{0.0, 0.0}, {0.29, 0.12}, {0.44, 0.3}, {0.67, 0.6}, {1.0, 1.0}}) {
        body.setColorAt(place, Mix(near, shadow, share));
    }
    painter.setBrush(body);
    painter.drawEllipse(Middle, Radius, Radius);

    // Three waves on the planet, each darker than the one above. They end at the planet's edge.
    painter.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    const QPainterPath waves[] = {
        Below({0, 860}, {420, 765}, {760, 768}, {960, 838}, {1160, 905}, {1400, 915}, {1920, 860}),
        Below({0, 920}, {360, 835}, {680, 830}, {960, 923}, {1180, 995}, {1440, 1015}, {1920, 940}),
        Below({0, 1030}, {300, 955}, {660, 945}, {960, 1030}, {1080, 1062}, {1220, 1085}, {1920, 1100}),
    };
    for (const QPainterPath& wave : waves) painter.fillPath(wave, WithAlpha(Shade, 0.3));

    painter.setCompositionMode(QPainter::CompositionMode_DestinationOver);
    const QColor light = Mix(color_, QColor(150, 200, 255), 0.25);
    QRadialGradient halo(Middle, Halo);
    for (const auto& [radius, alpha] :
         {std::pair{1060.0, 0.52}, {1069.0, 0.38}, {1083.0, 0.22}, {1098.0, 0.12}, {1129.0, 0.05}, {Halo, 0.0}}) {
        halo.setColorAt(radius / Halo, WithAlpha(light, alpha));
    }
    painter.setBrush(halo);
    painter.drawEllipse(Middle, Halo, Halo);
}

QPointF PlanetPaths::placeOn(int path, double way) const {
    const double radius = PathRadii[path];
    const double angle = (2 * way - 1) * std::asin(HalfWidth / radius);
    return Middle + radius * QPointF(std::sin(angle), -std::cos(angle));
}

void PlanetPaths::Paint(QPainter& painter) const {
    painter.translate(0, height() - 1080);
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(QColor(170, 181, 208, 30), 1.2));
    painter.drawEllipse(Middle, OuterRadius, OuterRadius);
    for (const double radius : PathRadii) painter.drawEllipse(Middle, radius, radius);
}

}  // namespace ulvar
