/*
 * Paints a night sky: a dark ground, soft clouds of light, and stars on top. A `light_` of 0 or
 * more selects the picture with one cloud and is also that cloud's horizontal place; a negative
 * one selects the sky with two.
 */
#include "client/elements/StarrySky.h"

#include <QPainter>
#include <QRadialGradient>
#include <cmath>
#include <vector>

namespace ulvar {

namespace {

// The centre is given in parts of the width and height, the radius in parts of the width alone, so
// clouds stay round.
struct Cloud {
    QPointF Center;
    double Radius;
    QColor Light;
};

/// Places and sizes of stars and clouds are parts of the screen's size.
constexpr int Stars = 90;

/// A number from 0 to 1 for each index. The numbers are spread evenly and are the same every time.
double Scattered(int index, double step) {
    // Keeps the part after the point: index 2 with step 0.75 gives 1.5 and thus 0.5.
    const double place = index * step;
    return place - std::floor(place);
}

}  // namespace

void StarrySky::Paint(QPainter& painter) const {
    const QRectF area = boundingRect();
    const bool isPicture = light_ >= 0;
    painter.fillRect(area, isPicture ? QColor(0x0a, 0x10, 0x22) : QColor(0x07, 0x0b, 0x17));
    const std::vector<Cloud> clouds = isPicture ? std::vector{Cloud{{light_, 0.5}, 0.38, QColor(0x24, 0x34, 0x5c)}}
                                                : std::vector{Cloud{{0.3, -0.1}, 0.62, QColor(52, 44, 120, 70)},
                                                              Cloud{{0.93, 0.8}, 0.5, QColor(16, 74, 92, 62)}};
    for (const Cloud& cloud : clouds) {
        const QPointF center(cloud.Center.x() * area.width(), cloud.Center.y() * area.height());
        QRadialGradient light(center, cloud.Radius * area.width());
        light.setColorAt(0, cloud.Light);
        QColor edge = cloud.Light;
        edge.setAlpha(0);
        light.setColorAt(1, isPicture ? edge : Qt::transparent);
        painter.fillRect(area, light);
    }
    painter.setPen(Qt::NoPen);
    for (int i = 0; i < Stars; i++) {
        // Place, size and brightness each have their own step, so that they don't change in
        // unison. Index 0 gives 0 for all: a small, faint star in the upper left corner.
        const QPointF place(Scattered(i, 0.7548776662) * area.width(), Scattered(i, 0.5698402910) * area.height());
        const double size = 0.6 + 0.9 * Scattered(i, 0.3819660113);
        painter.setBrush(QColor(220, 230, 255, 40 + static_cast<int>(110 * Scattered(i, 0.2360679775))));
        painter.drawEllipse(place, size, size);
    }
}

}  // namespace ulvar
