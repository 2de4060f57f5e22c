#include "client/foundation/media/CloudImage.h"

#include "client/core/Guard.h"
#include "client/foundation/media/CloudAssetRepository.h"
#include "client/stage/Scene.h"

#include <QQuickWindow>
#include <QSGImageNode>

namespace ulvar {

void CloudImage::componentComplete() {
    QQuickItem::componentComplete();
    connect(this, &CloudImage::changed, this, &CloudImage::Load);
    Load();
}

void CloudImage::Load() {
    Guard("a picture of the content server", [this] {
        image_ = {};
        update();
        if (path_.isEmpty()) return;
        CloudAssetRepository::Instance()
            .GetTexture2D(path_, jpg_)
            .Done(this, [this, path = path_, jpg = jpg_](const QImage& image) {
                if (path != path_ || jpg != jpg_) return;
                image_ = image;
                update();
                Q_EMIT arrived();
            });
    });
}

void CloudImage::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change != ItemSceneChange || !data.window || !Scene::InstanceOrNull()) return;
    connect(&Scene::Instance().CanvasItem(), &QQuickItem::scaleChanged, this, &CloudImage::update);
}

QSGNode* CloudImage::updatePaintNode(QSGNode* node, UpdatePaintNodeData*) {
    const double pixelsPerUnit = mapRectToScene({0, 0, 1, 1}).width() * window()->effectiveDevicePixelRatio();
    const QSize pixels = (size() * pixelsPerUnit).toSize();
    if (image_.isNull() || pixels.isEmpty()) {
        delete node;
        return nullptr;
    }
    auto* picture = static_cast<QSGImageNode*>(node);
    if (!picture) {
        picture = window()->createImageNode();
        picture->setOwnsTexture(true);
    }
    picture->setTexture(
        window()->createTextureFromImage(image_.scaled(pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation)));
    picture->setRect(boundingRect());
    return picture;
}

}  // namespace ulvar
