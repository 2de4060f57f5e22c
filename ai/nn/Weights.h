#pragma once

#include "ai/nn/Table.h"
#include "rules/base/SubtractiveRandom.h"

namespace ulvar::nn {

/// A random weight. Many of them have this standard deviation.
float DrawWeight(float deviation, SubtractiveRandom& random);

/// The weights of connections, which are what a net learns. A row holds the connections that leave one cell, with a
/// column for each cell that they lead to.
///
/// Errors say how much greater an output should be. A weight that is asked to change changes at once, and keeps some of
/// its momentum for the next time.
class Weights {
public:
    /// What connections from a constant cell start with.
    static constexpr float FromConstant = 0.1f;

    Weights() = default;
    Weights(int rows, int columns) : values_(rows, columns, FromConstant) {}

    int Rows() const { return values_.Rows(); }
    int Columns() const { return values_.Columns(); }
    std::span<float> operator[](int row) { return values_[row]; }
    std::span<const float> operator[](int row) const { return values_[row]; }

    /// For each row the sum of its weights times the factors. This leads errors back to where they came from.
    void SumRows(std::span<const float> factors, std::span<float> sums) const;

    /// Changes a row after its cell had the value `input`, and the cells it leads to had these errors.
    /// "Problem with weights" when a weight would change by more than 1: such a net has lost its way.
    void Learn(int row, std::span<const float> errors, float input, float rate);
    void LearnOne(int row, int column, float error, float input, float rate);

    /// To learn from several examples at once, collect what each one asks for, and change the weights at the end.
    void Collect(int row, std::span<const float> errors, float input);
    void LearnCollected(float rate);

private:
    void Step(int row, int column, float gradient, float rate);
    /// Nets that don't learn do without this memory.
    void PrepareToLearn();

    Table values_;
    /// By how much each weight changed last.
    Table lastSteps_;
    /// Whether any weight of the row still has momentum.
    std::vector<bool> isMoving_;
    Table collected_;
};

}  // namespace ulvar::nn
