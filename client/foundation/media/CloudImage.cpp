/*
 * Requests its picture anew whenever a property changes and hands the reply to the base class,
 * which scales and draws it. Replies come later, so each is compared with the current properties
 * first. Grey is applied last, to the scaled copy.
 */
#include "client/foundation/media/CloudImage.h"

#include "client/core/Guard.h"
#include "client/foundation/media/CloudAssetRepository.h"

#include <QPointer>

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
        CloudAssetRepository& repository = CloudAssetRepository::Instance();
        repository.GetTexture2D(path_, jpg_)
            .Done(&repository, [&repository, item = QPointer(this), path = path_, jpg = jpg_](const QImage& image) {
                // The item may be gone or want another picture by now. QPointer is null in the
                // first case, so it is tested before the others.
                const bool isAwaited = item && path == item->path_ && jpg == item->jpg_;
                isAwaited ? item->SetImage(image) : repository.UnloadTexture2D(image);
            });
    });
}

QImage CloudImage::Fitted(const QImage& image, QSize pixels, double pixelsPerUnit) const {
    const QImage fitted = PictureItem::Fitted(image, pixels, pixelsPerUnit);
    if (!isGrey_) return fitted;
    QImage grey = fitted.convertToFormat(QImage::Format_Grayscale8);
    // Grayscale8 has no alpha channel, so the transparency is put back from the coloured picture.
    grey.setAlphaChannel(fitted.convertToFormat(QImage::Format_Alpha8));
    return grey;
}

}  // namespace ulvar
