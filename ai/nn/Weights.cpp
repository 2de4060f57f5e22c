#include "ai/nn/Weights.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

namespace ulvar::nn {
namespace {

/// What a weight does next: what is asked of it, and most of what it did last.
float StepOf(float gradient, float rate, float lastStep) {
    constexpr float momentum = 0.9f;
    // Too little to change any weight. Processors are slow with numbers that go on shrinking.
    constexpr float standstill = 1e-20f;
    const float step = gradient * rate + momentum * lastStep;
    return std::abs(step) < standstill ? 0 : step;
}

/// Also true for what is not a number.
bool IsTooLarge(float step) { return !(std::abs(step) <= 1); }

constexpr std::size_t learningBlock = 16;

/// Changes so many weights of a row together, or none of them if any would change too much.
bool LearnBlock(float* __restrict weights, float* __restrict lastSteps, const float* __restrict errors, float input,
                float rate) {
    std::array<float, learningBlock> steps;
    int tooLarge = 0;
    for (std::size_t i = 0; i < learningBlock; ++i) steps[i] = StepOf(errors[i] * input, rate, lastSteps[i]);
    for (std::size_t i = 0; i < learningBlock; ++i) tooLarge += IsTooLarge(steps[i]);
    if (tooLarge > 0) return false;
    for (std::size_t i = 0; i < learningBlock; ++i) {
        weights[i] += steps[i];
        lastSteps[i] = steps[i];
    }
    return true;
}

}  // namespace

float DrawWeight(float deviation, SubtractiveRandom& random) {
    // A uniform draw between minus and plus the root of 3.
    return static_cast<float>(random.NextDouble() * 3.464 - 1.732) * deviation;
}

void Weights::SumRows(std::span<const float> factors, std::span<float> sums) const {
    // Several rows side by side keep the processor busy; each sum is still added up in order.
    constexpr int rowsAtOnce = 8;
    int row = 0;
    for (; row + rowsAtOnce <= Rows(); row += rowsAtOnce) {
        std::array<float, rowsAtOnce> sumsOfRows{};
        const float* first = values_[row].data();
        const std::size_t length = factors.size();
        for (std::size_t i = 0; i < length; ++i)
            for (std::size_t r = 0; r < rowsAtOnce; ++r) sumsOfRows[r] += first[r * length + i] * factors[i];
        std::copy(sumsOfRows.begin(), sumsOfRows.end(), sums.begin() + row);
    }
    for (; row < Rows(); ++row) sums[static_cast<std::size_t>(row)] = SumOfProducts(values_[row], factors);
}

void Weights::PrepareToLearn() {
    if (lastSteps_.Rows() > 0) return;
    lastSteps_ = Table(Rows(), Columns());
    isMoving_.assign(static_cast<std::size_t>(Rows()), false);
}

void Weights::Step(int row, int column, float gradient, float rate) {
    float& lastStep = lastSteps_[row][static_cast<std::size_t>(column)];
    const float step = StepOf(gradient, rate, lastStep);
    if (IsTooLarge(step)) throw std::runtime_error("Problem with weights");
    values_[row][static_cast<std::size_t>(column)] += step;
    lastStep = step;
    isMoving_[static_cast<std::size_t>(row)] = true;
}

void Weights::LearnOne(int row, int column, float error, float input, float rate) {
    PrepareToLearn();
    Step(row, column, error * input, rate);
}

void Weights::Learn(int row, std::span<const float> errors, float input, float rate) {
    PrepareToLearn();
    const auto r = static_cast<std::size_t>(row);
    if (input == 0 && !isMoving_[r]) return;
    std::size_t i = 0;
    while (i + learningBlock <= errors.size() &&
           LearnBlock(&values_[row][i], &lastSteps_[row][i], &errors[i], input, rate))
        i += learningBlock;
    for (; i < errors.size(); ++i) Step(row, static_cast<int>(i), errors[i] * input, rate);
    isMoving_[r] = std::ranges::any_of(lastSteps_[row], [](float step) { return step != 0; });
}

void Weights::Collect(int row, std::span<const float> errors, float input) {
    if (collected_.Rows() == 0) collected_ = Table(Rows(), Columns());
    AddScaled(collected_[row], input, errors);
}

void Weights::LearnCollected(float rate) {
    PrepareToLearn();
    if (collected_.Rows() == 0) collected_ = Table(Rows(), Columns());
    for (int row = 0; row < Rows(); ++row)
        for (int column = 0; column < Columns(); ++column) {
            float& gradient = collected_[row][static_cast<std::size_t>(column)];
            Step(row, column, gradient, rate);
            gradient = 0;
        }
}

}  // namespace ulvar::nn
