/*
 * Runs the board through two sets of neighbour weights and adds the result to the input, so that
 * the layer only has to learn what to add. PassBack leads errors back along both ways, through the
 * weights and straight to the input. It works out from Inputs, Middle and Outputs which weights
 * had a part in the result, so these must still be as Run left them.
 */
#include "ai/nn/ResidualBlock.h"

#include "ai/nn/Squashing.h"

namespace ulvar::nn {
namespace {

/// Whether the layer added something to the input there. Only then did its weights have a say.
bool HasAdded(const HexLayer::Cells& cells, int cell, std::size_t channel) {
    // Run keeps only the sum of input and addition, so the addition has to be recognised by
    // comparing the two.
    return cells.Outputs[cell][channel] > cells.Inputs[cell][channel] + Nothing;
}

}  // namespace

ResidualBlock::ResidualBlock(const Plan& plan, SubtractiveRandom& random)
    : HexLayer(plan, plan.Channels),
      pooling_(plan.Pooling, plan.Channels, DeviationFor(plan.Channels), random),
      toMiddle_(plan.Channels, plan.Channels),
      toOutput_(plan.Channels, plan.Channels) {
    const float deviation = DeviationFor(plan.Channels);
    // Both sets take turns at the generator, one weight each. Another loop order would give the
    // same generator's numbers to other weights.
    for (int place = 0; place < HexGrid::NumPlaces; ++place)
        for (int channel = 0; channel < plan.Channels; ++channel)
            for (std::size_t outChannel = 0; outChannel < toMiddle_.Constants().size(); ++outChannel) {
                toMiddle_.From(place, channel)[outChannel] = DrawWeight(deviation, random);
                toOutput_.From(place, channel)[outChannel] = DrawWeight(deviation, random);
            }
}

// Uses the same deviation as the constructor gives to the pooling.
void ResidualBlock::TurnPoolingOn(SubtractiveRandom& random) { pooling_.TurnOn(DeviationFor(OutChannels()), random); }

void ResidualBlock::Run(Cells& cells, Workers* workers) const {
    RefuseUnlessSparse("Hasn't been made thread safe and doesn't have global pooling");
    FindActive(cells.Inputs, true, cells.Active);
    toMiddle_.Run(Grid(), cells, toMiddle_.Constants(), cells.Middle, workers,
                  "Exception in NNResidualBlocks::refreshBlock, FirstHalf:\n");
    pooling_.Pool(cells);
    CutOffBelowZero(cells.Middle);
    // Both halves share the one list in cells.Active, and it is what tells the second half to
    // start from the middle. It has to be found anew here, after the cut-off and before toOutput_
    // runs.
    FindActive(cells.Middle, true, cells.Active);
    toOutput_.Run(Grid(), cells, toOutput_.Constants(), cells.Outputs, workers,
                  "Exception in NNResidualBlocks::refreshBlock, second half:\n");
    const std::vector<float> effect = pooling_.Effect(cells);
    for (int cell = 0; cell < Grid().NumCells(); ++cell) AddScaled(cells.Outputs[cell], 1, effect);
    CutOffBelowZero(cells.Outputs);
    // Added after the cut-off, so an output is never below its input, which HasAdded relies on. A
    // sum of -0.7 over an input of 0.4 leaves 0.4, a sum of 0.3 makes it 0.7.
    for (int cell = 0; cell < Grid().NumCells(); ++cell) AddScaled(cells.Outputs[cell], 1, cells.Inputs[cell]);
}

void ResidualBlock::FindMiddleErrors(Cells& cells, bool learn) {
    for (int cell = 0; cell < Grid().NumCells(); ++cell)
        for (int channel = 0; channel < OutChannels(); ++channel) {
            const float value = cells.Middle[cell][static_cast<std::size_t>(channel)];
            if (value == 0) continue;
            float& error = cells.MiddleErrors[cell][static_cast<std::size_t>(channel)];
            // Adds to what the error already holds, so old errors left in the cells would count
            // too.
            error += pooling_.ErrorOf(cells, cell, channel);
            for (int place = 0; place < HexGrid::NumPlaces; ++place) {
                const int target = Grid().CellsAt(cell)[static_cast<std::size_t>(place)];
                if (target < 0) continue;
                for (int outChannel = 0; float weight : toOutput_.From(place, channel)) {
                    const int to = outChannel++;
                    // Where the sum was cut off, this weight did not change the output, so it
                    // neither passes an error back nor learns.
                    if (!HasAdded(cells, target, static_cast<std::size_t>(to))) continue;
                    const float outputError = cells.OutputErrors[target][static_cast<std::size_t>(to)];
                    error += outputError * weight;
                    if (learn) toOutput_.LearnOne(place, channel, to, outputError, value, plan_.LearningRate);
                }
            }
        }
}

void ResidualBlock::PassBack(Cells& cells, bool learn) {
    std::vector<float> outputErrors(static_cast<std::size_t>(OutChannels()));
    for (int cell = 0; cell < Grid().NumCells(); ++cell)
        for (std::size_t channel = 0; channel < outputErrors.size(); ++channel)
            if (HasAdded(cells, cell, channel)) outputErrors[channel] += cells.OutputErrors[cell][channel];
    pooling_.FindPooledErrors(cells, outputErrors);
    FindMiddleErrors(cells, learn);

    const float rate = plan_.LearningRate;
    // Needs the middle errors of the whole board, as each input feeds neighbouring cells too.
    // Without a rate the weights stay as they are.
    toMiddle_.PassBack(Grid(), cells.Inputs, &cells.InputErrors, cells.MiddleErrors,
                       learn ? std::optional(rate) : std::nullopt);
    // The input also went into the output unweighted, so it takes over the output's error in full,
    // whether or not the weights added something there.
    for (int cell = 0; cell < Grid().NumCells(); ++cell)
        AddScaled(cells.InputErrors[cell], 1, cells.OutputErrors[cell]);
    if (!learn) return;
    // The constants take part in each cell, so they learn from sums over the board. For the
    // outputs these sums leave out the places where nothing was added.
    toMiddle_.LearnConstants(SumOverBoard(cells.MiddleErrors), rate);
    toOutput_.LearnConstants(outputErrors, rate);
    pooling_.Learn(cells, outputErrors, rate);
}

// Each line joins the weights of both halves for one place and channel, so the two sets cannot be
// visited one after the other without changing the order.
void ResidualBlock::ForEachLine(const std::function<void(const WeightLine&)>& visit) {
    for (int place = 0; place < HexGrid::NumPlaces; ++place)
        for (int channel = 0; channel < InChannels(); ++channel)
            visit(LineOfPairs(toMiddle_.From(place, channel), toOutput_.From(place, channel)));
    visit(LineOfPairs(toMiddle_.Constants(), toOutput_.Constants()));
    pooling_.ForEachLine(visit);
}

}  // namespace ulvar::nn
