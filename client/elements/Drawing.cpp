#include "client/elements/Drawing.h"

#include "client/stage/PixelsPerUnit.h"
#include "client/stage/Scene.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSGImageNode>
#include <cmath>

namespace ulvar {

void Drawing::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change == ItemVisibleHasChanged && data.boolValue) update();
    if (change != ItemSceneChange || !data.window) return;
    if (Scene* scene = Scene::InstanceOrNull()) {
        connect(&scene->CanvasItem(), &QQuickItem::scaleChanged, this, &QQuickItem::update);
    }
}

void Drawing::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    if (now.size() != before.size()) update();
}

QSGNode* Drawing::updatePaintNode(QSGNode* node, UpdatePaintNodeData*) {
    // Most items belong to screens that the user hasn't opened. They are not drawn before that.
    if (!isVisible()) return node;
    const double scale = PixelsPerUnit(*this);
    // Allows for rounding errors, which would otherwise add a pixel.
    const auto whole = [&](double length) { return static_cast<int>(std::ceil(length * scale - 0.01)); };
    const QSize pixels(whole(width()), whole(height()));
    if (pixels.isEmpty()) {
        delete node;
        return nullptr;
    }
    QImage image(pixels, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.scale(scale, scale);
    Paint(painter);
    painter.end();

    auto* picture = static_cast<QSGImageNode*>(node);
    if (!picture) {
        picture = window()->createImageNode();
        picture->setOwnsTexture(true);
        picture->setFiltering(QSGTexture::Linear);
    }
    picture->setTexture(window()->createTextureFromImage(image));
    // Each pixel of the picture covers exactly one of the window.
    picture->setRect({{0, 0}, QSizeF(pixels) / scale});
    return picture;
}

}  // namespace ulvar
