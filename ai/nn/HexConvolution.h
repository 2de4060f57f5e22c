#pragma once

#include "ai/nn/HexFilter.h"

namespace ulvar::nn {

/// The plainest layer: all channels of a cell and its neighbours are weighed against each other, and what falls below 0
/// is cut off. As the first layer of a net it takes yes and no for inputs, and also listens to inputs that belong to no
/// cell: these have the same effect on the whole board.
class HexConvolution final : public HexLayer {
public:
    HexConvolution(const Plan& plan, int inChannels, int numOtherInputs, bool isFirst, SubtractiveRandom& random);

    HexLayerType Type() const override { return HexLayerType::Convolutional; }
    void Run(Cells& cells, Workers* workers) const override;
    void PassBack(Cells& cells, bool learn) override;
    void ForEachLine(const std::function<void(const WeightLine&)>& visit) override;

private:
    bool isFirst_;
    HexFilter filter_;
    /// A row for each input that belongs to no cell.
    Weights fromOthers_;
};

}  // namespace ulvar::nn
