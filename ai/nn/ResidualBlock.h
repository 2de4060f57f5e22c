#pragma once

#include "ai/nn/BoardPooling.h"
#include "ai/nn/HexFilter.h"

namespace ulvar::nn {

/// A layer that keeps its inputs and only adds to them: two convolutions in a row, each followed by cutting off what
/// lies below 0, find out what. So a net can be deep and still learn.
class ResidualBlock final : public HexLayer {
public:
    ResidualBlock(const Plan& plan, SubtractiveRandom& random);

    HexLayerType Type() const override { return HexLayerType::Residual; }
    void Run(Cells& cells, Workers* workers) const override;
    void PassBack(Cells& cells, bool learn) override;
    void ForEachLine(const std::function<void(const WeightLine&)>& visit) override;

    HexFilter& ToMiddle() { return toMiddle_; }
    HexFilter& ToOutput() { return toOutput_; }
    BoardPooling& Pooling() { return pooling_; }
    void TurnPoolingOn(SubtractiveRandom& random);

private:
    void FindMiddleErrors(Cells& cells, bool learn);

    BoardPooling pooling_;
    HexFilter toMiddle_;
    HexFilter toOutput_;
};

}  // namespace ulvar::nn
