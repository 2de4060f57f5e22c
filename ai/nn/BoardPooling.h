#pragma once

#include "ai/nn/HexLayer.h"

namespace ulvar::nn {

/// Tells every cell how much there is of each channel on the whole board: the mean and the greatest of the values
/// between the two steps of a layer. Layers without pooling have one that does nothing.
class BoardPooling {
public:
    BoardPooling(bool isOn, int channels, float deviation, SubtractiveRandom& random);

    bool IsOn() const { return weights_.Rows() > 0; }
    /// Gives pooling to a layer that has learnt without it. At first it has no effect, but it can learn.
    void TurnOn(float deviation, SubtractiveRandom& random);
    /// The weights of a mean or, behind the means, of a greatest value.
    std::span<float> From(int pooled) { return weights_[pooled]; }

    /// Looks at the board.
    void Pool(HexLayer::Cells& cells) const;
    /// What it adds to each output channel, wherever the cell.
    std::vector<float> Effect(const HexLayer::Cells& cells) const;

    // Learning. `outputErrors` has a sum over the board for each output channel.

    void FindPooledErrors(HexLayer::Cells& cells, std::span<const float> outputErrors) const;
    /// The share that a value of the middle has in the errors of what was pooled.
    float ErrorOf(const HexLayer::Cells& cells, int cell, int channel) const;
    void Learn(const HexLayer::Cells& cells, std::span<const float> outputErrors, float rate);

    void ForEachLine(const std::function<void(const WeightLine&)>& visit);

private:
    /// A row for each mean, then one for each greatest value.
    Weights weights_;
};

}  // namespace ulvar::nn
