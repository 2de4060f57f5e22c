/*
 * Redraws the sign's image when a property changes, once sign and size are set, and tests points
 * against the opacity of its pixels.
 */
#include "client/foundation/input/SignMask.h"

#include "client/stage/SignImage.h"

namespace ulvar {

SignMask::SignMask() {
    connect(this, &SignMask::changed, this, [this] {
        if (!sign_.isEmpty() && size_ > 0) image_ = SignImage(sign_, {size_, size_});
    });
}

bool SignMask::contains(const QPointF& point) const {
    const QPoint pixel(static_cast<int>(point.x()), static_cast<int>(point.y()));
    return image_.valid(pixel) && image_.pixelColor(pixel).alphaF() >= threshold_;
}

}  // namespace ulvar
