#pragma once

#include "ai/nn/HexNet.h"

/// Help for developers who train a net: these print to the terminal.
namespace ulvar::nn {

void PrintProbabilitiesAndScores(const HexNet& net, const HexNet::Cells& cells, std::span<const float> probabilities,
                                 std::span<const float> targetScores, float advantage);

/// One output channel of a layer, with a number for each cell.
void PrintOutputChannel(const HexLayer::Cells& layer, int channel);
/// All output channels as pictures of 13 by 9 cells, eight side by side. The warmer a colour, the greater the value.
void PrintActivationColorMap(const HexLayer::Cells& layer);

/// Tells what a layer needs to know about the whole board to nets that have learnt without it. The last layer and one
/// in the middle must be residual. Saves the net beside the old file, under a name with a "p" before its last part, and
/// returns this name.
std::string AddPoolingToExistingNet(HexNet& net, const std::string& path, SubtractiveRandom& random);

/// Compares what learning wants to do with a weight to what a small change of the weight really does. The errors of the
/// net must be those of the lesson, as PassBackErrors leaves them. The steps are so small that rounding often hides the
/// effect.
class GradientPrinter {
public:
    GradientPrinter(HexNet& net, HexNet::Cells& cells, HexNet::Lesson lesson, std::vector<float> inputs)
        : net_(net), cells_(cells), lesson_(std::move(lesson)), inputs_(std::move(inputs)) {}

    /// Any weight, if the caller knows its input and the error of its output.
    void CheckWeight(float& weight, float input, float error);
    /// A weight of the plain net.
    void CheckScoreWeight(int layer, int from, int to);
    /// A weight of a residual layer, into its middle or from there; a constant one if `channel` is negative.
    void CheckResidualWeight(int layer, int place, int channel, int outChannel, bool intoMiddle);
    void CheckPoolingWeight(int layer, int pooled, int outChannel);

private:
    void Check(float& weight, float wanted, float step, const std::string& remark);
    std::string Remark() const;

    HexNet& net_;
    HexNet::Cells& cells_;
    HexNet::Lesson lesson_;
    std::vector<float> inputs_;
};

}  // namespace ulvar::nn
