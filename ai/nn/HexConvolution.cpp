/*
 * Weighs the inputs of a cell and its neighbours with weights shared by the whole board, adds what
 * is the same for each cell, and cuts off what falls below 0. Run fills the Active lists first, as
 * the filter reads its inputs only from there. PassBack uses the inputs and output errors still in
 * the cells, and changes weights only when asked to learn.
 */
#include "ai/nn/HexConvolution.h"

#include <cmath>

namespace ulvar::nn {

HexConvolution::HexConvolution(const Plan& plan, int inChannels, int numOtherInputs, bool isFirst,
                               SubtractiveRandom& random)
    : HexLayer(plan, inChannels),
      isFirst_(isFirst),
      filter_(inChannels, plan.Channels),
      fromOthers_(numOtherInputs, plan.Channels) {
    // The fewer inputs are ever active together, the greater each weight may be.
    const float boost = isFirst ? 2.5f : 2.3f;
    // With 200 inputs in all the root is 0.1, which makes 0.25 for a first layer and 0.23 for
    // another.
    const float deviation =
        boost * static_cast<float>(std::sqrt(2.0 / (numOtherInputs + HexGrid::NumPlaces * inChannels)));
    for (int place = 0; place < HexGrid::NumPlaces; ++place)
        for (int channel = 0; channel < inChannels; ++channel)
            for (std::size_t outChannel = 0; float& weight : filter_.From(place, channel)) {
                weight = DrawWeight(deviation, random);
                // The weights of the other inputs are drawn in between, one per output channel.
                // Another order of draws would give different weights from the same seed.
                if (place == 0 && channel == 0)
                    for (int other = 0; other < numOtherInputs; ++other)
                        fromOthers_[other][outChannel] = DrawWeight(deviation, random);
                ++outChannel;
            }
}

void HexConvolution::Run(Cells& cells, Workers* workers) const {
    std::vector<float> start(filter_.Constants().begin(), filter_.Constants().end());
    if (isFirst_) {
        for (auto& inputs : cells.Active) inputs.clear();
        for (int cell = 0; auto& inputs : cells.Active)
            for (int channel = 0; float input : cells.Inputs[cell++]) {
                // Whatever is above 0.5 counts as exactly 1.
                if (input > 0.5f) inputs.push_back({channel, 1});
                ++channel;
            }
        for (int other = 0; bool isSet : cells.OtherInputs) {
            if (isSet) AddScaled(start, 1, fromOthers_[other]);
            ++other;
        }
    } else {
        FindActive(cells.Inputs, plan_.Sparse, cells.Active);
    }
    filter_.Run(Grid(), cells, start, cells.Outputs, workers, "");
    CutOffBelowZero(cells.Outputs);
}

void HexConvolution::PassBack(Cells& cells, bool learn) {
    // Constants and other inputs act alike on each cell, so they learn from the errors summed over
    // the board.
    const std::vector<float> errors = SumOverBoard(cells.OutputErrors);
    const float rate = plan_.LearningRate;
    // Nothing comes before the first layer.
    filter_.PassBack(Grid(), cells.Inputs, isFirst_ ? nullptr : &cells.InputErrors, cells.OutputErrors,
                     learn ? std::optional(rate) : std::nullopt);
    if (!learn) return;
    filter_.LearnConstants(errors, rate);
    for (int other = 0; bool isSet : cells.OtherInputs) {
        if (isSet) fromOthers_.Learn(other, errors, 1, rate);
        ++other;
    }
}

void HexConvolution::ForEachLine(const std::function<void(const WeightLine&)>& visit) {
    for (int place = 0; place < HexGrid::NumPlaces; ++place)
        for (int channel = 0; channel < InChannels(); ++channel) visit(LineOf(filter_.From(place, channel)));
    visit(LineOf(filter_.Constants()));
    if (fromOthers_.Rows() == 0) return;
    // The table has a row per input, but a line gathers one output channel, so it points at
    // weights across the rows.
    for (std::size_t outChannel = 0; outChannel < filter_.Constants().size(); ++outChannel) {
        WeightLine line;
        for (int other = 0; other < fromOthers_.Rows(); ++other)
            line.weights.push_back(&fromOthers_[other][outChannel]);
        visit(line);
    }
}

}  // namespace ulvar::nn
