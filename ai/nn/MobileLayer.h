#pragma once

#include "ai/nn/BoardPooling.h"

namespace ulvar::nn {

/// A light layer, made for small devices. First each channel is weighed over the cell and its neighbours by itself,
/// then the channels of each cell are mixed. After both steps what lies below 0 is cut off.
class MobileLayer final : public HexLayer {
public:
    MobileLayer(const Plan& plan, SubtractiveRandom& random);

    HexLayerType Type() const override { return HexLayerType::Mobile; }
    void Run(Cells& cells, Workers* workers) const override;
    void PassBack(Cells& cells, bool learn) override;
    void ForEachLine(const std::function<void(const WeightLine&)>& visit) override;

private:
    void FindMiddleErrors(Cells& cells, bool learn);
    void FindInputErrors(Cells& cells, bool learn);

    BoardPooling pooling_;
    /// A row for each place, a column for each channel.
    Weights toMiddle_;
    /// A row for each channel of the middle.
    Weights toOutput_;
    Weights constantsToMiddle_;
    Weights constantsToOutput_;
};

}  // namespace ulvar::nn
