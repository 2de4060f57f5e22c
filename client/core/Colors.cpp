#include "client/core/Colors.h"

#include <algorithm>

namespace ulvar {

QColor Multiplied(const QColor& color, double saturation, double value, double alpha) {
    return WithParts(color, -1, color.hsvSaturationF() * saturation, color.valueF() * value, color.alphaF() * alpha);
}

QColor WithParts(const QColor& color, double hue, double saturation, double value, double alpha) {
    const auto chosen = [](double part, float old) {
        return part < 0 ? old : std::min(static_cast<float>(part), 1.0F);
    };
    // Greys have no hue.
    return QColor::fromHsvF(chosen(hue, std::max(color.hsvHueF(), 0.0F)), chosen(saturation, color.hsvSaturationF()),
                            chosen(value, color.valueF()), chosen(alpha, color.alphaF()));
}

}  // namespace ulvar
