#pragma once

#include <QQuickWindow>
#include <algorithm>

namespace ulvar {

/// How many of the screen's pixels a unit of the item takes, for items that paint a picture of themselves. An item that
/// is squeezed, such as a token that is being turned over, counts as if it weren't: it keeps the picture when it
/// becomes wider again.
inline double PixelsPerUnit(const QQuickItem& item) {
    const QRectF unit = item.mapRectToScene({0, 0, 1, 1});
    return std::max(unit.width(), unit.height()) * item.window()->effectiveDevicePixelRatio();
}

}  // namespace ulvar
