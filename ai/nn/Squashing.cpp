/*
 * Turns the sums of neurons into outputs, and outputs into slopes, so that whoever passes errors
 * back can do with the outputs alone.
 */
#include "ai/nn/Squashing.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace ulvar::nn {
namespace {

constexpr float leak = 0.05f;

float AtLeastALittle(float slope) {
    constexpr float little = 0.05f;
    return std::max(little, slope);
}

}  // namespace

// Beyond 10 on either side the curve is less than 0.00005 from its limit, so the limit is given at
// once, without calling exp.
float Logistic(float sum) {
    if (sum > 10) return 1;
    if (sum < -10) return 0;
    return static_cast<float>(1 / (std::exp(-static_cast<double>(sum)) + 1));
}

float Squash(Squashing squashing, float sum) {
    const double exactly = sum;
    switch (squashing) {
    case Squashing::Linear: return sum;
    case Squashing::Tanh: return sum > 10 ? 1 : sum < -10 ? -1 : static_cast<float>(std::tanh(exactly));
    case Squashing::FlatTanh: return sum / (std::abs(sum) + 1);
    case Squashing::ExtTanh: return static_cast<float>(1.7159 * std::tanh(exactly * 0.666667));
    case Squashing::Logistic: return Logistic(sum);
    case Squashing::LinRect: return sum > Nothing ? sum : 0;
    case Squashing::LeakyLinRect: return sum > Nothing ? sum : sum * leak;
    }
    throw std::invalid_argument("Unrecognized squashing function!\n");
}

// For Tanh an output of 0.9 gives 1 - 0.81 = 0.19, while 0.98, whose square 0.9604 is above 0.95,
// gives the floor of 0.05. LinRect has no floor: its slope at 0 is 0.
float SlopeAt(Squashing squashing, float output) {
    switch (squashing) {
    case Squashing::Linear: return 1;
    case Squashing::Tanh: return output * output > 0.95 ? AtLeastALittle(0) : 1 - output * output;
    case Squashing::FlatTanh: return AtLeastALittle((1 - std::abs(output)) * (1 - std::abs(output)));
    // The factors follow from Squash: 1.7159 * 0.666667 = 1.14393 and 0.666667 / 1.7159 = 0.3885.
    case Squashing::ExtTanh: return AtLeastALittle(1.14393f - 0.3885f * output * output);
    case Squashing::Logistic: return AtLeastALittle(output * (1 - output));
    case Squashing::LinRect: return output > Nothing ? 1 : 0;
    case Squashing::LeakyLinRect: return output > Nothing ? 1 : leak;
    }
    throw std::invalid_argument("Unrecognized squashing function!");
}

}  // namespace ulvar::nn
