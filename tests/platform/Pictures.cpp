/*
 * Paints pictures in memory instead of loading files, and returns them as PNG bytes. The path
 * decides the shape, and a hash of it the hue, so the same path gives the same picture again while
 * different names mostly look different. Paths that it doesn't serve give an empty optional.
 */
#include "tests/platform/Pictures.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>

namespace ulvar {

namespace {

QByteArray AsPng(const QImage& image) {
    QByteArray bytes;
    QBuffer buffer(&bytes);
    buffer.open(QIODevice::WriteOnly);
    image.save(&buffer, "PNG");
    return bytes;
}

/// The rim of a large planet at the right.
QImage DrawScenario(const QString& path) {
    QImage image(1280, 360, QImage::Format_RGB32);
    image.fill(QColor(11, 16, 32));
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor::fromHsl(static_cast<int>(qHash(path, 1) % 360), 110, 90));
    // The circle reaches from y = 120 down to 1160 and from x = 480 to 1520, so the 1280 x 360
    // picture shows only its upper part.
    painter.drawEllipse(QPointF(1000, 640), 520, 520);
    return image;
}

}  // namespace

std::optional<QByteArray> DrawPicture(const QString& path) {
    const bool isKnown = path.startsWith("/profilepics/") || path.startsWith("/assets/");
    // This comes before the test for .png, so backgrounds are drawn whatever their ending.
    if (isKnown && path.contains("/scenarios/background")) return AsPng(DrawScenario(path));
    if (!isKnown || !path.endsWith(".png")) return {};

    constexpr int size = 256;
    QImage image(size, size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    const int hue = static_cast<int>(qHash(path, 1) % 360);
    const QColor color = QColor::fromHsl(hue, 150, 140);
    if (path.startsWith("/assets/frames/")) {
        // The pen is 256 / 24 = 10 wide and lies half outside its line, so the inset of 6 leaves 1
        // pixel to the edge.
        painter.setPen(QPen(color, size / 24));
        painter.drawEllipse(QRectF(6, 6, size - 12, size - 12));
    } else {
        // A planet with its shadow, and a moon.
        painter.setPen(Qt::NoPen);
        painter.setBrush(color.darker(180));
        painter.drawEllipse(QRectF(0, 0, size, size));
        painter.setBrush(color);
        painter.drawEllipse(QRectF(0, 0, size * 0.85, size * 0.85));
        // The remainder keeps the hue in range: 330 + 60 becomes 30.
        painter.setBrush(QColor::fromHsl((hue + 60) % 360, 150, 200));
        painter.drawEllipse(QRectF(size * 0.55, size * 0.2, size * 0.2, size * 0.2));
    }
    painter.end();

    return AsPng(image);
}

}  // namespace ulvar
