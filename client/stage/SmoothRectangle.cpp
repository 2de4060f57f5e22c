#include "client/stage/SmoothRectangle.h"

#include "client/stage/Scene.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSGImageNode>
#include <cmath>

namespace ulvar {

namespace {

/// How many pixels a unit takes.
double ScaleOf(const QQuickItem& item) {
    return item.mapRectToScene({0, 0, 1, 1}).width() * item.window()->effectiveDevicePixelRatio();
}

QImage Drawn(QSize size, const QColor& fill, double radius, const QColor& line, double lineWidth) {
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(lineWidth > 0 ? QPen(line, lineWidth) : QPen(Qt::NoPen));
    painter.setBrush(fill);
    const double half = lineWidth / 2;
    const QRectF middleOfLine = QRectF(image.rect()).adjusted(half, half, -half, -half);
    painter.drawRoundedRect(middleOfLine, radius - half, radius - half);
    return image;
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
    // Most of what there is belongs to screens that nobody has opened yet.
    if (!isVisible()) return node;
    auto* picture = dynamic_cast<QSGImageNode*>(node);
    const double scale = ScaleOf(*this);
    const QSize pixels = (size() * scale).toSize();
    const bool hasCard = window()->rendererInterface()->graphicsApi() != QSGRendererInterface::Software;
    if (hasCard || radius() <= 0 || !gradient().isUndefined() || pixels.isEmpty()) {
        delete picture;
        return QQuickRectangle::updatePaintNode(picture ? nullptr : node, data);
    }
    if (!picture) {
        delete node;
        picture = window()->createImageNode();
        picture->setOwnsTexture(true);
    }
    const double lineWidth = border()->isValid() ? std::max(1.0, std::round(scale * border()->width())) : 0;
    const double largestRadius = std::min(pixels.width(), pixels.height()) / 2.0;
    const QImage image =
        Drawn(pixels, color(), std::min(scale * radius(), largestRadius), border()->color(), lineWidth);
    picture->setTexture(window()->createTextureFromImage(image));
    // Each of its pixels is one of the window's.
    picture->setRect({{0, 0}, QSizeF(pixels) / scale});
    return picture;
}

}  // namespace ulvar
