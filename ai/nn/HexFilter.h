#pragma once

#include "ai/nn/HexLayer.h"

namespace ulvar::nn {

/// The weights with which all channels of a cell and of its neighbours add up to the channels of the next step: a
/// convolution.
class HexFilter {
public:
    HexFilter(int inChannels, int outChannels)
        : inChannels_(inChannels), weights_(HexGrid::NumPlaces * inChannels, outChannels), constants_(1, outChannels) {}

    /// The weights from a channel of the cell at a place, one for each outgoing channel.
    std::span<float> From(int place, int channel) { return weights_[RowOf(place, channel)]; }
    std::span<const float> From(int place, int channel) const { return weights_[RowOf(place, channel)]; }
    /// What each outgoing channel has from the start.
    std::span<float> Constants() { return constants_[0]; }
    std::span<const float> Constants() const { return constants_[0]; }

    /// Adds up the active inputs of the cells, upon what each channel has from the start.
    void Run(const HexGrid& grid, const HexLayer::Cells& cells, std::span<const float> start, Table& sums,
             Workers* workers, const std::string& heading) const;

    /// Leads errors of the sums back to the inputs that are not 0, if anybody wants to know, and learns on the way if
    /// there is a rate.
    void PassBack(const HexGrid& grid, const Table& inputs, Table* inputErrors, const Table& errors,
                  std::optional<float> learningRate);
    void LearnOne(int place, int channel, int outChannel, float error, float input, float rate) {
        weights_.LearnOne(RowOf(place, channel), outChannel, error, input, rate);
    }
    void LearnConstants(std::span<const float> errors, float rate) { constants_.Learn(0, errors, 1, rate); }

private:
    int RowOf(int place, int channel) const { return place * inChannels_ + channel; }

    int inChannels_;
    Weights weights_;
    Weights constants_;
};

/// How far the random weights of a layer with two steps deviate from 0.
float DeviationFor(int channels);

/// Notes which inputs have an effect: all, or in sparse layers those that are not 0.
void FindActive(const Table& inputs, bool sparse, std::vector<std::vector<HexLayer::Cells::ActiveInput>>& active);

void CutOffBelowZero(Table& values);

/// For each channel the sum over the board.
std::vector<float> SumOverBoard(const Table& values);

}  // namespace ulvar::nn
