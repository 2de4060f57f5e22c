/*
 * Keeps a picture and draws it as a texture that is scaled to the item's pixels. SetImage stores
 * it and asks for a repaint, upon which Qt Quick calls updatePaintNode. The scaling goes through
 * the virtual Fitted, so derived classes can change what is drawn.
 */
#include "client/foundation/media/PictureItem.h"

#include "client/stage/PixelsPerUnit.h"
#include "client/stage/Scene.h"

#include <QQuickWindow>
#include <QSGImageNode>

namespace ulvar {

void PictureItem::SetImage(const QImage& image) {
    const QSize before = PictureSize();
    // While it is scaled, a picture with a palette would get no colours but those of its palette.
    image_ = image.colorCount() > 0 ? image.convertToFormat(QImage::Format_ARGB32_Premultiplied) : image;
    update();
    if (PictureSize() != before) Q_EMIT pictureSizeChanged();
}

QImage PictureItem::Fitted(const QImage& image, QSize pixels, double) const {
    return image.scaled(pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

void PictureItem::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change != ItemSceneChange || !data.window || !Scene::InstanceOrNull()) return;
    // The canvas's scale changes how many pixels the item fills but not its own size, so nothing
    // else would ask for a sharper texture.
    connect(&Scene::Instance().CanvasItem(), &QQuickItem::scaleChanged, this, &PictureItem::update);
}

QSGNode* PictureItem::updatePaintNode(QSGNode* node, UpdatePaintNodeData*) {
    const double pixelsPerUnit = PixelsPerUnit(*this);
    const QSize pixels = (size() * pixelsPerUnit).toSize();
    if (image_.isNull() || pixels.isEmpty()) {
        delete node;
        return nullptr;
    }
    auto* picture = static_cast<QSGImageNode*>(node);
    if (!picture) {
        picture = window()->createImageNode();
        // The node then deletes its old texture when it gets the next one, so repaints don't pile
        // them up.
        picture->setOwnsTexture(true);
    }
    picture->setTexture(window()->createTextureFromImage(Fitted(image_, pixels, pixelsPerUnit)));
    picture->setRect(boundingRect());
    return picture;
}

}  // namespace ulvar
