#pragma once

#include <QColor>

namespace ulvar {

/// Saturation, brightness and opacity multiplied; what passes 1 ends there.
QColor Multiplied(const QColor& color, double saturation, double value, double alpha);
/// Each part replaced, unless its new value is negative.
QColor WithParts(const QColor& color, double hue, double saturation, double value, double alpha);

}  // namespace ulvar
