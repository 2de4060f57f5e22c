#pragma once

#include <QColor>

namespace ulvar {

/// The colour with its saturation, brightness and opacity multiplied by these factors. None of the three exceeds 1.
QColor Multiplied(const QColor& color, double saturation, double value, double alpha);
/// The colour with new parts. A negative part keeps its old value.
QColor WithParts(const QColor& color, double hue, double saturation, double value, double alpha);

}  // namespace ulvar
