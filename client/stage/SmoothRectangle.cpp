#include "client/stage/SmoothRectangle.h"

#include "client/stage/PixelsPerUnit.h"
#include "client/stage/Scene.h"

#include <QtQuick/private/qquickrectangle_p_p.h>
#include <QtQuick/private/qsgadaptationlayer_p.h>
#include <QCache>
#include <QPainter>
#include <QQuickWindow>
#include <QSGImageNode>
#include <cmath>

namespace ulvar {

namespace {

constexpr qsizetype MostBytesKept = 4 << 20;

/// The whole pixels that fit into a rectangle. With one more, a list of the same size would cut off its last line.
/// Lines have at least one.
QSize WholePixels(QSizeF size) {
    constexpr double inexact = 0.01;
    const auto whole = [](double length) { return std::max(1, static_cast<int>(length + inexact)); };
    return size.isEmpty() ? QSize() : QSize(whole(size.width()), whole(size.height()));
}

struct Look {
    QSize Size;
    QRgb Fill = 0;
    double Radius = 0;
    QRgb Line = 0;
    double LineWidth = 0;

    bool operator==(const Look&) const = default;
    friend std::size_t qHash(const Look& look, std::size_t seed) {
        return qHashMulti(seed, look.Size.width(), look.Size.height(), look.Fill, look.Radius, look.Line,
                          look.LineWidth);
    }
};

QImage Draw(const Look& look) {
    QImage image(look.Size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(look.LineWidth > 0 ? QPen(QColor::fromRgba(look.Line), look.LineWidth) : QPen(Qt::NoPen));
    painter.setBrush(QColor::fromRgba(look.Fill));
    const double half = look.LineWidth / 2;
    const QRectF middleOfLine = QRectF(image.rect()).adjusted(half, half, -half, -half);
    painter.drawRoundedRect(middleOfLine, look.Radius - half, look.Radius - half);
    return image;
}

/// Draws a rectangle, or returns an equal picture. The rows of a list look alike and are drawn anew with each change.
QImage Drawn(const Look& look) {
    static QCache<Look, QImage> drawn(MostBytesKept);
    if (const QImage* known = drawn.object(look)) return *known;
    const QImage image = Draw(look);
    drawn.insert(look, new QImage(image), image.sizeInBytes());
    return image;
}

/// Sets the border's exact width. Qt rounds it to whole units, so that lines fade when a unit is less than a pixel.
void SetLineWidth(QSGNode& rectangle, double width) {
    auto& node = static_cast<QSGInternalRectangleNode&>(rectangle);
    node.setAligned(false);
    node.setPenWidth(width);
    node.update();
}

}  // namespace

void SmoothRectangle::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickRectangle::itemChange(change, data);
    if (change == ItemVisibleHasChanged && data.boolValue) update();
    if (change != ItemSceneChange || !data.window) return;
    if (Scene* scene = Scene::InstanceOrNull()) {
        connect(&scene->CanvasItem(), &QQuickItem::scaleChanged, this, &QQuickItem::update);
    }
}

QSGNode* SmoothRectangle::updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) {
    // Most items belong to screens that the user hasn't opened. They are not drawn before that.
    if (!isVisible()) return node;
    auto* picture = dynamic_cast<QSGImageNode*>(node);
    const double scale = PixelsPerUnit(*this);
    const QSize pixels = WholePixels(size() * scale);
    // Calling border() would make a border object, which only the main thread may do. So the border is read without it.
    const QQuickPen* line = static_cast<QQuickRectanglePrivate*>(QQuickItemPrivate::get(this))->pen;
    const bool hasLine = line && line->isValid();
    const bool hasCard = window()->rendererInterface()->graphicsApi() != QSGRendererInterface::Software;
    // Qt's rectangle takes whole units, which makes some lines twice as thick as others when a unit is less than a
    // pixel.
    const bool isLine = std::min(pixels.width(), pixels.height()) <= window()->effectiveDevicePixelRatio();
    if (hasCard || (radius() <= 0 && !isLine) || !gradient().isUndefined() || pixels.isEmpty()) {
        delete picture;
        node = QQuickRectangle::updatePaintNode(picture ? nullptr : node, data);
        if (hasCard && hasLine && node) SetLineWidth(*node, line->width());
        return node;
    }
    if (!picture) {
        delete node;
        picture = window()->createImageNode();
        picture->setOwnsTexture(true);
    }
    const double lineWidth = hasLine ? std::max(1.0, std::round(scale * line->width())) : 0;
    const double largestRadius = std::min(pixels.width(), pixels.height()) / 2.0;
    const QImage image = Drawn({pixels, color().rgba(), std::min(scale * radius(), largestRadius),
                                hasLine ? line->color().rgba() : 0, lineWidth});
    picture->setTexture(window()->createTextureFromImage(image));
    // Each pixel of the picture covers exactly one of the window.
    picture->setRect({{0, 0}, QSizeF(pixels) / scale});
    return picture;
}

}  // namespace ulvar
