#pragma once

#include "ai/nn/HexNet.h"

/// Help for developers who train a net: these print to the terminal.
namespace ulvar::nn {

void PrintProbabilitiesAndScores(const HexNet& net, const HexNet::Cells& cells, std::span<const float> probabilities,
                                 std::span<const float> targetScores, float advantage);

/// One output channel of a layer, with a number for each cell of the board.
void PrintOutputChannel(const HexNet& net, const HexLayer::Cells& layer, int channel);
/// The channel that has the number furthest from 0.
int ChannelOfGreatest(const Table& channels);
/// All output channels as pictures of the board, eight side by side. The warmer a colour, the greater the value.
void PrintActivationColorMap(const HexNet& net, const HexLayer::Cells& layer);

/// Tells what a layer needs to know about the whole board to nets that have learnt without it. The last layer and one
/// in the middle must be residual. Saves the net beside the old file, under a name with a "p" before its last part, and
/// returns this name.
std::string AddPoolingToExistingNet(HexNet& net, const std::string& path, SubtractiveRandom& random);

}  // namespace ulvar::nn
