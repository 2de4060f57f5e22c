/*
 * Carries values from Inputs through Middle to Outputs, and errors back from OutputErrors through
 * MiddleErrors to InputErrors, all inside cells that the caller hands over. PassBack reads the
 * Middle and Outputs that Run left in the same cells, so Run has to come first. When learning, the
 * weights change on the way back, those of the constants and the pooling last.
 */
#include "ai/nn/MobileLayer.h"

#include "ai/nn/HexFilter.h"

namespace ulvar::nn {

// The order of the draws decides which weight gets which random number. With 2 channels, place 0
// draws middle weight 0, both mixing weights of channel 0, middle weight 1, then both of channel
// 1. Later places draw middle weights only.
MobileLayer::MobileLayer(const Plan& plan, SubtractiveRandom& random)
    : HexLayer(plan, plan.Channels),
      pooling_(plan.Pooling, plan.Channels, DeviationFor(plan.Channels), random),
      toMiddle_(HexGrid::NumPlaces, plan.Channels),
      toOutput_(plan.Channels, plan.Channels),
      constantsToMiddle_(1, plan.Channels),
      constantsToOutput_(1, plan.Channels) {
    const float deviation = DeviationFor(plan.Channels);
    for (int place = 0; place < HexGrid::NumPlaces; ++place)
        for (int channel = 0; float& weight : toMiddle_[place]) {
            weight = DrawWeight(deviation, random);
            if (place == 0)
                for (float& mixing : toOutput_[channel]) mixing = DrawWeight(deviation, random);
            ++channel;
        }
}

void MobileLayer::Run(Cells& cells, Workers* workers) const {
    RefuseUnlessSparse("Hasn't been made thread safe and doesn't have global pooling and is residual block");
    Share(workers, Grid().NumCells(), "", [&](int begin, int end) {
        for (int cell = begin; cell < end; ++cell) {
            std::ranges::copy(constantsToMiddle_[0], cells.Middle[cell].begin());
            for (const HexGrid::Source& source : Grid().SourcesOf(cell))
                AddProducts(cells.Middle[cell], cells.Inputs[source.Cell], toMiddle_[source.Place]);
        }
    });
    // Pool comes before the cut-off and so still meets values below 0, while Effect comes after
    // it. The effect is added to each cell alike.
    pooling_.Pool(cells);
    CutOffBelowZero(cells.Middle);
    const std::vector<float> effect = pooling_.Effect(cells);
    Share(workers, Grid().NumCells(), "", [&](int begin, int end) {
        for (int cell = begin; cell < end; ++cell) {
            std::ranges::copy(constantsToOutput_[0], cells.Outputs[cell].begin());
            for (int channel = 0; float value : cells.Middle[cell]) {
                if (value != 0) AddScaled(cells.Outputs[cell], value, toOutput_[channel]);
                ++channel;
            }
            AddScaled(cells.Outputs[cell], 1, effect);
        }
    });
    CutOffBelowZero(cells.Outputs);
}

void MobileLayer::FindMiddleErrors(Cells& cells, bool learn) {
    for (int cell = 0; cell < Grid().NumCells(); ++cell)
        for (int channel = 0; channel < OutChannels(); ++channel) {
            const float value = cells.Middle[cell][static_cast<std::size_t>(channel)];
            // A middle value of 0 added nothing when the channels were mixed. It is skipped, and
            // its error stays what it was before the call.
            if (value == 0) continue;
            const std::span<const float> outputErrors = cells.OutputErrors[cell];
            cells.MiddleErrors[cell][static_cast<std::size_t>(channel)] =
                SumOfProducts(outputErrors, toOutput_[channel], pooling_.ErrorOf(cells, cell, channel));
            if (learn) toOutput_.Learn(channel, outputErrors, value, plan_.LearningRate);
        }
}

void MobileLayer::FindInputErrors(Cells& cells, bool learn) {
    for (int cell = 0; cell < Grid().NumCells(); ++cell)
        for (int channel = 0; channel < OutChannels(); ++channel) {
            const auto c = static_cast<std::size_t>(channel);
            const float input = cells.Inputs[cell][c];
            if (input == 0) continue;
            for (int place = 0; place < HexGrid::NumPlaces; ++place) {
                // Run looks from a cell to its sources; this looks from a source to the cells it
                // feeds, under the same place number. A negative target means that no cell lies
                // there.
                const int target = Grid().CellsAt(cell)[static_cast<std::size_t>(place)];
                if (target < 0) continue;
                const float error = cells.MiddleErrors[target][c];
                cells.InputErrors[cell][c] += error * toMiddle_[place][c];
                if (learn) toMiddle_.LearnOne(place, channel, error, input, plan_.LearningRate);
            }
        }
}

void MobileLayer::PassBack(Cells& cells, bool learn) {
    std::vector<float> outputErrors(static_cast<std::size_t>(OutChannels()));
    // Outputs cut off to 0 stay out of the sums: outputs 1.5 and 0 with errors 0.2 and 0.7 give
    // 0.2.
    for (int cell = 0; cell < Grid().NumCells(); ++cell)
        for (std::size_t channel = 0; channel < outputErrors.size(); ++channel)
            if (cells.Outputs[cell][channel] > 0) outputErrors[channel] += cells.OutputErrors[cell][channel];
    pooling_.FindPooledErrors(cells, outputErrors);
    FindMiddleErrors(cells, learn);
    FindInputErrors(cells, learn);
    if (!learn) return;
    const float rate = plan_.LearningRate;
    // A constant enters each cell like an input of 1, so its error is the sum over the board.
    constantsToMiddle_.Learn(0, SumOverBoard(cells.MiddleErrors), 1, rate);
    constantsToOutput_.Learn(0, outputErrors, 1, rate);
    pooling_.Learn(cells, outputErrors, rate);
}

// With 2 channels, each place gives two lines of one weight, then come two lines of two mixing
// weights, one line pairing the constants, and those of the pooling.
void MobileLayer::ForEachLine(const std::function<void(const WeightLine&)>& visit) {
    for (int place = 0; place < HexGrid::NumPlaces; ++place)
        for (float& weight : toMiddle_[place]) visit(LineOf({&weight, 1}));
    for (int channel = 0; channel < OutChannels(); ++channel) visit(LineOf(toOutput_[channel]));
    visit(LineOfPairs(constantsToMiddle_[0], constantsToOutput_[0]));
    pooling_.ForEachLine(visit);
}

}  // namespace ulvar::nn
