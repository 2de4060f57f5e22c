/*
 * Boils the middle values of a layer down to one mean and one greatest value per channel, and
 * turns these into an amount for each output channel. Pool fills Pooled and GreatestAt, which
 * Effect, ErrorOf and Learn build on, so it comes first. On the way back FindPooledErrors must run
 * before ErrorOf. Without pooling the weight table has no rows.
 */
#include "ai/nn/BoardPooling.h"

#include <algorithm>

namespace ulvar::nn {

// With 16 channels there are 32 rows: 0 to 15 weigh the means, 16 to 31 the greatest values.
BoardPooling::BoardPooling(bool isOn, int channels, float deviation, SubtractiveRandom& random)
    : weights_(isOn ? 2 * channels : 0, channels) {
    for (int row = 0; row < weights_.Rows(); ++row)
        for (float& weight : weights_[row]) weight = DrawWeight(deviation, random);
}

void BoardPooling::TurnOn(float deviation, SubtractiveRandom& random) {
    *this = BoardPooling(true, weights_.Columns(), deviation, random);
    // The drawn weights are given up. The generator has then gone on as far as for a new layer with pooling.
    for (int row = 0; row < weights_.Rows(); ++row) std::ranges::fill(weights_[row], 0.0f);
}

void BoardPooling::Pool(HexLayer::Cells& cells) const {
    if (!IsOn()) return;
    const std::size_t numChannels = cells.GreatestAt.size();
    const std::span<float> means = std::span(cells.Pooled).first(numChannels);
    const std::span<float> greatest = std::span(cells.Pooled).subspan(numChannels);
    std::ranges::fill(cells.Pooled, 0.0f);
    for (int cell = 0; cell < cells.Middle.Rows(); ++cell)
        for (std::size_t channel = 0; float value : cells.Middle[cell]) {
            // What lies below 0 is cut off later.
            if (value > 0) means[channel] += value;
            // Greatest values start at 0, so a channel that is nowhere above 0 keeps an old
            // GreatestAt; ErrorOf returns before it would read that. Among equals the first cell
            // wins.
            if (value > greatest[channel]) {
                greatest[channel] = value;
                cells.GreatestAt[channel] = cell;
            }
            ++channel;
        }
    // Cells cut off count too: 2, -1 and 4 have the mean 2.
    for (float& mean : means) mean /= static_cast<float>(cells.Middle.Rows());
}

std::vector<float> BoardPooling::Effect(const HexLayer::Cells& cells) const {
    std::vector<float> effect(static_cast<std::size_t>(weights_.Columns()));
    for (int row = 0; row < weights_.Rows(); ++row)
        AddScaled(effect, cells.Pooled[static_cast<std::size_t>(row)], weights_[row]);
    return effect;
}

void BoardPooling::FindPooledErrors(HexLayer::Cells& cells, std::span<const float> outputErrors) const {
    weights_.SumRows(outputErrors, cells.PooledErrors);
}

float BoardPooling::ErrorOf(const HexLayer::Cells& cells, int cell, int channel) const {
    const auto c = static_cast<std::size_t>(channel);
    if (!IsOn() || cells.Middle[cell][c] <= 0) return 0;
    const float error = cells.PooledErrors[c] / static_cast<float>(cells.Middle.Rows());
    // Only the cell noted by Pool gets the error of the greatest value on top of its share of the
    // mean.
    return cells.GreatestAt[c] == cell ? error + cells.PooledErrors[cells.GreatestAt.size() + c] : error;
}

void BoardPooling::Learn(const HexLayer::Cells& cells, std::span<const float> outputErrors, float rate) {
    // The effect is the same in each cell, so errors summed over the board are enough.
    for (int row = 0; row < weights_.Rows(); ++row)
        weights_.Learn(row, outputErrors, cells.Pooled[static_cast<std::size_t>(row)], rate);
}

void BoardPooling::ForEachLine(const std::function<void(const WeightLine&)>& visit) {
    for (int row = 0; row < weights_.Rows(); ++row) visit(LineOf(weights_[row]));
}

}  // namespace ulvar::nn
