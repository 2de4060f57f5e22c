/*
 * Applies one set of weights at each hex of the grid, and carries errors back through the same
 * weights. Run gathers for each target cell from its sources and reads only the Active lists,
 * which FindActive can fill beforehand. PassBack goes the other way, from each input cell to the
 * cells it reaches.
 */
#include "ai/nn/HexFilter.h"

#include <algorithm>
#include <cmath>

namespace ulvar::nn {

void HexFilter::Run(const HexGrid& grid, const HexLayer::Cells& cells, std::span<const float> start, Table& sums,
                    Workers* workers, const std::string& heading) const {
    // Each cell writes only its own row of sums, so the workers don't get in each other's way.
    Share(workers, grid.NumCells(), heading, [&](int begin, int end) {
        for (int cell = begin; cell < end; ++cell) {
            const std::span<float> sumsOfCell = sums[cell];
            std::copy(start.begin(), start.end(), sumsOfCell.begin());
            for (const HexGrid::Source& source : grid.SourcesOf(cell))
                for (const auto& input : cells.Active[static_cast<std::size_t>(source.Cell)])
                    AddScaled(sumsOfCell, input.Value, From(source.Place, input.Channel));
        }
    });
}

void HexFilter::PassBack(const HexGrid& grid, const Table& inputs, Table* inputErrors, const Table& errors,
                         std::optional<float> learningRate) {
    for (int cell = 0; cell < grid.NumCells(); ++cell)
        for (int channel = 0; channel < inChannels_; ++channel) {
            const auto c = static_cast<std::size_t>(channel);
            const float input = inputs[cell][c];
            // An input of 0 would change no weight. Its error is left as it is.
            if (input == 0) continue;
            for (int place = 0; place < HexGrid::NumPlaces; ++place) {
                const int target = grid.CellsAt(cell)[static_cast<std::size_t>(place)];
                // Negative where no cell lies at that place.
                if (target < 0) continue;
                if (inputErrors) {
                    float& inputError = (*inputErrors)[cell][c];
                    // Adds to what is there, so the caller must clear the errors first. The weight
                    // is read before it learns from this pair.
                    inputError = SumOfProducts(errors[target], From(place, channel), inputError);
                }
                if (learningRate) weights_.Learn(RowOf(place, channel), errors[target], input, *learningRate);
            }
        }
}

// With 100 inputs in all this gives 0.05.
float DeviationFor(int channels) { return static_cast<float>(std::sqrt(0.25 / (HexGrid::NumPlaces * channels))); }

void FindActive(const Table& inputs, bool sparse, std::vector<std::vector<HexLayer::Cells::ActiveInput>>& active) {
    for (int cell = 0; auto& inputsOfCell : active) {
        inputsOfCell.clear();
        for (int channel = 0; float input : inputs[cell++]) {
            // Unless sparse, zeros are listed too, which costs time but changes no sum.
            if (!sparse || input != 0) inputsOfCell.push_back({channel, input});
            ++channel;
        }
    }
}

void CutOffBelowZero(Table& values) {
    for (int cell = 0; cell < values.Rows(); ++cell)
        for (float& value : values[cell]) value = std::max(value, 0.0f);
}

std::vector<float> SumOverBoard(const Table& values) {
    // One sum per channel: cells with 1, 2 and 3, 4 give 4, 6.
    std::vector<float> sums(static_cast<std::size_t>(values.Columns()));
    for (int cell = 0; cell < values.Rows(); ++cell) AddScaled(sums, 1, values[cell]);
    return sums;
}

}  // namespace ulvar::nn
