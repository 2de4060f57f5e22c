/*
 * Prints what a net found, as numbers or as coloured pictures, and adds pooling to a trained net.
 * The printing functions read cells that a run has filled and leave them as they are;
 * AddPoolingToExistingNet alters the blocks of the net it is given before saving it.
 */
#include "ai/nn/HexNetTools.h"

#include "ai/nn/ResidualBlock.h"
#include "rules/base/ConsoleWriter.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace ulvar::nn {
namespace {

template <class... Parts>
void PrintPart(const Parts&... parts) {
    std::ostringstream text;
    (text << ... << parts);
    ConsoleWriter::Write(text.str());
}

void EndLine() { ConsoleWriter::WriteLine(""); }

// Upper limits belong to their band: 0.5 is DarkBlue, 0.51 is Blue. A NaN fails each comparison
// and shows as Red.
ConsoleColor ColorOf(float value) {
    return value <= 0     ? ConsoleColor::DarkGray
           : value <= 0.5 ? ConsoleColor::DarkBlue
           : value <= 1   ? ConsoleColor::Blue
           : value <= 1.5 ? ConsoleColor::Green
           : value <= 2   ? ConsoleColor::Yellow
                          : ConsoleColor::Red;
}

}  // namespace

void PrintProbabilitiesAndScores(const HexNet& net, const HexNet::Cells& cells, std::span<const float> probabilities,
                                 std::span<const float> targetScores, float advantage) {
    PrintPart("Adv = ", advantage, "  ");
    for (float probability : probabilities) PrintPart(probability, " ");
    PrintPart("Target Scores: ");
    for (float score : targetScores) PrintPart(score, " ");
    PrintPart("Guess Scores: ");
    // Guesses are turned into points, so targetScores must be points as well to compare. There may
    // be at most as many of them as outputs.
    for (float guess : cells.Scores.Outputs().first(targetScores.size()))
        PrintPart(guess * net.GetPlan().PointsPerScore, " ");
    EndLine();
}

int ChannelOfGreatest(const Table& channels) {
    int found = 0;
    float greatest = 0;
    for (int cell = 0; cell < channels.Rows(); ++cell)
        for (int channel = 0; float value : channels[cell]) {
            // Strictly greater, so the first of equals wins; if all values are 0, the answer is
            // channel 0.
            if (std::abs(value) > greatest) {
                greatest = std::abs(value);
                found = channel;
            }
            ++channel;
        }
    return found;
}

void PrintOutputChannel(const HexNet& net, const HexLayer::Cells& layer, int channel) {
    for (int cell = 0; cell < net.NumCells(); ++cell) {
        PrintPart(layer.Outputs[cell][static_cast<std::size_t>(channel)], "\t");
        if ((cell + 1) % net.GetPlan().Width == 0) EndLine();
    }
    EndLine();
}

void PrintActivationColorMap(const HexNet& net, const HexLayer::Cells& layer) {
    constexpr int picturesSideBySide = 8;
    // A terminal is filled line by line, so one row of the board is printed for eight channels
    // before the next row begins.
    for (int first = 0; first + picturesSideBySide <= layer.Outputs.Columns(); first += picturesSideBySide)
        for (int start = 0; start < net.NumCells(); start += net.GetPlan().Width) {
            for (int channel = first; channel < first + picturesSideBySide; ++channel)
                for (int cell = start; cell < start + net.GetPlan().Width; ++cell)
                    ConsoleWriter::Write(" ", ColorOf(layer.Outputs[cell][static_cast<std::size_t>(channel)]),
                                         ConsoleColor::Black);
            EndLine();
        }
    EndLine();
}

std::string AddPoolingToExistingNet(HexNet& net, const std::string& path, SubtractiveRandom& random) {
    const int numLayers = static_cast<int>(net.GetPlan().Layers.size());
    // A cast to a reference throws std::bad_cast if the layer is of another kind.
    std::vector<ResidualBlock*> blocks{&dynamic_cast<ResidualBlock&>(net.Layer(numLayers - 1))};
    if (numLayers > 2) blocks.push_back(&dynamic_cast<ResidualBlock&>(net.Layer(numLayers / 2 - 1)));
    // Checks come before changes, so a throw here leaves the net as it was.
    for (ResidualBlock* block : blocks)
        if (block->Pooling().IsOn()) throw std::logic_error("Already pooling layer");
    for (ResidualBlock* block : blocks) block->TurnPoolingOn(random);

    // Behind the "p" stays what tells the number of players, such as "_4P.csv".
    constexpr std::size_t lengthOfEnding = 7;
    // "net_4P.csv" has 10 characters, so the p goes in at 3: "netp_4P.csv". Paths shorter than the
    // ending get it in front.
    const std::string newPath = std::string(path).insert(path.size() - std::min(path.size(), lengthOfEnding), "p");
    net.Save(newPath);
    ConsoleWriter::WriteLine("Converted");
    return newPath;
}

}  // namespace ulvar::nn
