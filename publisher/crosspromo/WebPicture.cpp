/*
 * Loads the picture at an address and cuts it to the item's shape. A new address clears the old
 * picture and requests the new one through `GameFiles`; a change of radius or foot just asks for
 * an update. `Fitted` then crops, scales and rounds the picture.
 */
#include "publisher/crosspromo/WebPicture.h"

#include "client/core/Guard.h"
#include "publisher/crosspromo/GameFiles.h"

#include <QPainter>

namespace ulvar {

WebPicture::WebPicture(QQuickItem* parent) : PictureItem(parent) {
    connect(this, &WebPicture::looksChanged, this, &WebPicture::update);
}

void WebPicture::componentComplete() {
    PictureItem::componentComplete();
    // Connected only now, so that setting the address during creation doesn't load the picture a
    // second time.
    connect(this, &WebPicture::changed, this, &WebPicture::Load);
    Load();
}

void WebPicture::Load() {
    Guard("a picture of a game", [this] {
        SetImage({});
        SetLoading(!address_.isEmpty());
        if (address_.isEmpty()) return;
        GameFiles::Instance().GetPicture(address_).Always(this, [this, address = address_](const QImage& image) {
            // The address changed while this picture was loading, and a newer request is
            // responsible.
            if (address != address_) return;
            // The image comes first, because `loadingChanged` also announces `empty`, which
            // depends on it.
            SetImage(image);
            SetLoading(false);
        });
    });
}

void WebPicture::SetLoading(bool isLoading) {
    isLoading_ = isLoading;
    Q_EMIT loadingChanged();
}

QImage WebPicture::Fitted(const QImage& image, QSize pixels, double pixelsPerUnit) const {
    // The largest part with the item's proportions, taken from the middle: for 100x100 pixels and
    // an image of 400x200 it is 200x200, starting at x = 100.
    QRectF part({}, QSizeF(pixels).scaled(image.size(), Qt::KeepAspectRatio));
    part.moveCenter(QRectF(image.rect()).center());
    // Rounding outwards can pass the image's edge, where `copy` would add transparent pixels; the
    // intersection prevents that.
    const QImage scaled =
        image.copy(part.toAlignedRect() & image.rect()).scaled(pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    QImage fitted(pixels, QImage::Format_ARGB32_Premultiplied);
    fitted.fill(Qt::transparent);

    const double radius = radius_ * pixelsPerUnit;
    // Without rounded lower corners, the shape reaches so far down that its corners lie outside.
    const QRectF shape(0, 0, pixels.width(), pixels.height() + (hasFlatFoot_ ? radius : 0));
    QPainter painter(&fitted);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(scaled);
    painter.drawRoundedRect(shape, radius, radius);
    return fitted;
}

}  // namespace ulvar
