#pragma once

#include "rules/base/Record.h"

namespace ulvar::nn {

/// How a neuron turns the weighted sum of its inputs into its output. The names say where the curve bends.
ULVAR_ENUM(Squashing, Linear, Tanh, FlatTanh, ExtTanh, Logistic, LinRect, LeakyLinRect)

/// Up to here a rectifier takes its input for nothing.
constexpr float Nothing = 1e-8f;

/// Between 0 and 1.
float Logistic(float sum);

float Squash(Squashing squashing, float sum);
/// How steep the curve is where it gives this output. Where it is almost flat, a little slope is left to learn from.
float SlopeAt(Squashing squashing, float output);

}  // namespace ulvar::nn
