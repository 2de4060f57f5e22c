#include "client/foundation/media/CloudImage.h"

#include "client/core/Guard.h"
#include "client/foundation/media/CloudAssetRepository.h"

namespace ulvar {

void CloudImage::componentComplete() {
    PictureItem::componentComplete();
    connect(this, &CloudImage::changed, this, &CloudImage::Load);
    Load();
}

void CloudImage::Load() {
    Guard("a picture of the content server", [this] {
        SetImage({});
        if (path_.isEmpty()) return;
        CloudAssetRepository::Instance()
            .GetTexture2D(path_, jpg_)
            .Done(this, [this, path = path_, jpg = jpg_](const QImage& image) {
                if (path == path_ && jpg == jpg_) SetImage(image);
            });
    });
}

}  // namespace ulvar
