/*
 * Tests the errors that learning works with against slopes measured by running the net with a
 * small change up and down. The checks work out the wanted slope from stored values and errors,
 * then hand Check a way to make the change; it runs the net, prints a line and undoes the change.
 * Weights are moved in the live net itself, so nothing else may use it meanwhile.
 */
#include "ai/nn/GradientPrinter.h"

#include "ai/nn/HexNetTools.h"
#include "ai/nn/ResidualBlock.h"
#include "rules/base/ConsoleWriter.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace ulvar::nn {
namespace {

// The output is the input plus what the layer added, so only a rise by more than Nothing shows
// that the added part was above 0.
bool IsOutputActive(const HexLayer::Cells& cells, int cell, int channel) {
    const auto c = static_cast<std::size_t>(channel);
    return cells.Outputs[cell][c] > cells.Inputs[cell][c] + Nothing;
}

/// The errors of what a layer added to its inputs. Elsewhere its weights had no say.
Table ErrorsOfAdded(const HexLayer::Cells& layer) {
    Table errors = layer.OutputErrors;
    for (int cell = 0; cell < errors.Rows(); ++cell)
        for (int channel = 0; channel < errors.Columns(); ++channel)
            if (!IsOutputActive(layer, cell, channel)) errors[cell][static_cast<std::size_t>(channel)] = 0;
    return errors;
}

}  // namespace

void GradientPrinter::CheckNet() {
    ConsoleWriter::WriteLine(
        "What learning wants and what is observed when something changes a little: a weight of the points");
    CheckScoreWeight(net_.ScoreNet().NumLayers() - 2, 0, 0);
    // Starts at 1, as CheckInputs needs the outputs of the layer before.
    for (int layer = 1; layer < static_cast<int>(cells_.Layers.size()); ++layer) {
        ConsoleWriter::WriteLine("Layer " + std::to_string(layer + 1) + ", its inputs");
        CheckInputs(layer);
        if (net_.Layer(layer).Type() == HexLayerType::Residual) CheckBlock(layer);
    }
}

void GradientPrinter::CheckBlock(int layer) {
    constexpr int sameHex = HexGrid::NumPlaces - 1;
    constexpr int constant = -1;
    const HexLayer::Cells& cells = cells_.Layers[static_cast<std::size_t>(layer)];
    // The greatest channels are picked because the effect of a faint one would drown in rounding.
    const int middle = ChannelOfGreatest(cells.MiddleErrors);
    const int output = ChannelOfGreatest(ErrorsOfAdded(cells));
    const std::string name = "Layer " + std::to_string(layer + 1);
    ConsoleWriter::WriteLine(name + ", weights of its first and of its second step");
    CheckResidualWeight(layer, sameHex, ChannelOfGreatest(cells.Inputs), middle, true);
    CheckResidualWeight(layer, sameHex, constant, middle, true);
    CheckResidualWeight(layer, sameHex, ChannelOfGreatest(cells.Middle), output, false);
    CheckResidualWeight(layer, sameHex, constant, output, false);
    // The cast throws for another kind of layer; CheckNet comes here only with residual ones.
    if (!dynamic_cast<ResidualBlock&>(net_.Layer(layer)).Pooling().IsOn()) return;
    ConsoleWriter::WriteLine(name + ", a weight of what it knows about the whole board");
    const auto greatest = std::ranges::max_element(cells.Pooled);
    CheckPoolingWeight(layer, static_cast<int>(greatest - cells.Pooled.begin()), output);
}

std::string GradientPrinter::Remark() const {
    return "  Moves: " + std::to_string(lesson_.Moves.size()) + "  Players: " + std::to_string(lesson_.Targets.size());
}

void GradientPrinter::Check(float& weight, float wanted, const std::string& remark) {
    // Small enough to stay on the slope, and large enough to be seen behind the rounding.
    constexpr float step = 1e-3f;
    const float before = weight;
    // Each call counts from the old value, so shifts don't add up. The change lies in the net and
    // not in the cells, so the run starts at layer 0.
    Check([&](HexNet::Cells&, float shift) { weight = before + shift; }, step, 0, wanted, remark);
}

void GradientPrinter::Check(const Shift& shift, float step, int firstLayer, float wanted, const std::string& remark) {
    // The runs overwrite cells, and later checks still need the values and errors of the lesson,
    // so this works on a copy.
    HexNet::Cells cells = cells_;
    const auto lossAfter = [&](float change) {
        shift(cells, change);
        net_.Run(cells, inputs_, nullptr, firstLayer);
        return net_.LossOf(cells, lesson_);
    };
    const double above = lossAfter(step);
    // Stepping both ways cancels the curvature: losses of 0.503 and 0.499 at a step of 0.001 give
    // 0.004 / 0.002 = 2.
    const double observed = (above - lossAfter(-step)) / (2 * step);
    // Puts a weight back where it was; without this the check would leave the net changed.
    shift(cells, 0);
    std::ostringstream line;
    line << "Want: " << wanted << "  Obs: " << observed << "  Relative: " << (wanted - observed) / wanted << remark;
    ConsoleWriter::WriteLine(line.str());
}

void GradientPrinter::CheckInputs(int layer) {
    const auto l = static_cast<std::size_t>(layer);
    // For layer 0 the index wraps round and at() throws.
    const Table before = cells_.Layers.at(l - 1).Outputs;
    Table direction = cells_.Layers[l].InputErrors;
    float squares = 0;
    for (int cell = 0; cell < direction.Rows(); ++cell)
        for (std::size_t channel = 0; float& error : direction[cell]) {
            // Inputs of 0 were cut off, so nobody asks what a change of them would do.
            if (before[cell][channel++] == 0) error = 0;
            squares += error * error;
        }
    // A move along the errors, scaled to length 1, should lower the loss with a slope of their
    // length. Errors of 3 and 4 have the length 5 and move the inputs by 0.6 and 0.8, and 3 * 0.6
    // + 4 * 0.8 is 5 again.
    const float length = std::sqrt(squares);
    const auto shift = [&](HexNet::Cells& cells, float by) {
        // The run starts at the layer behind these outputs, so they are not worked out anew and
        // the shift lasts.
        Table& inputs = cells.Layers[l - 1].Outputs;
        inputs = before;
        for (int cell = 0; cell < direction.Rows(); ++cell) AddScaled(inputs[cell], by / length, direction[cell]);
    };
    // The less they matter, the further they can go: each of them still moves only a little.
    Check(shift, std::clamp(1e-4f / length, 1e-3f, 0.1f), layer, -length, "");
}

// Errors point to where the loss falls, so the slope has the opposite sign: an input of 0.5 and an
// error of 2 want -1.
void GradientPrinter::CheckWeight(float& weight, float input, float error) { Check(weight, -error * input, Remark()); }

void GradientPrinter::CheckScoreWeight(int layer, int from, int to) {
    const auto l = static_cast<std::size_t>(layer);
    CheckWeight(net_.ScoreNet().WeightBetween(layer, from, to),
                cells_.Scores.Values.at(l).at(static_cast<std::size_t>(from)),
                cells_.Scores.Errors.at(l + 1).at(static_cast<std::size_t>(to)));
}

void GradientPrinter::CheckResidualWeight(int layer, int place, int channel, int outChannel, bool intoMiddle) {
    auto& block = dynamic_cast<ResidualBlock&>(net_.Layer(layer));
    const HexLayer::Cells& cells = cells_.Layers[static_cast<std::size_t>(layer)];
    HexFilter& filter = intoMiddle ? block.ToMiddle() : block.ToOutput();
    const Table& inputs = intoMiddle ? cells.Inputs : cells.Middle;
    const Table& errors = intoMiddle ? cells.MiddleErrors : cells.OutputErrors;
    const auto out = static_cast<std::size_t>(outChannel);
    float wanted = 0;
    // One weight serves the whole board, so its slope is the sum over the hexes it works in.
    for (int hex = 0; hex < net_.NumCells(); ++hex) {
        // Where the layer added nothing, the weight had no say in the output.
        if (!intoMiddle && !IsOutputActive(cells, hex, outChannel)) continue;
        if (channel < 0) {
            wanted -= errors[hex][out];
            continue;
        }
        for (const HexGrid::Source& source : block.Grid().SourcesOf(hex))
            if (source.Place == place)
                wanted -= inputs[source.Cell][static_cast<std::size_t>(channel)] * errors[hex][out];
    }
    Check((channel < 0 ? filter.Constants() : filter.From(place, channel))[out], wanted, "");
}

void GradientPrinter::CheckPoolingWeight(int layer, int pooled, int outChannel) {
    auto& block = dynamic_cast<ResidualBlock&>(net_.Layer(layer));
    const HexLayer::Cells& cells = cells_.Layers[static_cast<std::size_t>(layer)];
    const auto out = static_cast<std::size_t>(outChannel);
    float wanted = 0;
    // The pooled value is the same for each hex; only the errors differ.
    for (int hex = 0; hex < net_.NumCells(); ++hex)
        if (IsOutputActive(cells, hex, outChannel))
            wanted -= cells.Pooled.at(static_cast<std::size_t>(pooled)) * cells.OutputErrors[hex][out];
    Check(block.Pooling().From(pooled)[out], wanted, "");
}

}  // namespace ulvar::nn
