#include "client/foundation/media/CloudImage.h"

#include "client/core/Guard.h"
#include "client/foundation/media/CloudAssetRepository.h"

#include <QPainter>

namespace ulvar {

void CloudImage::componentComplete() {
    QQuickPaintedItem::componentComplete();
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
            });
    });
}

void CloudImage::paint(QPainter* painter) {
    if (image_.isNull()) return;
    const QSize size = boundingRect().size().toSize();
    painter->drawImage(0, 0, image_.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
}

}  // namespace ulvar
