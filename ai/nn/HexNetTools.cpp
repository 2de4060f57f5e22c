#include "ai/nn/HexNetTools.h"

#include "ai/nn/ResidualBlock.h"
#include "rules/base/ConsoleWriter.h"

#include <cmath>
#include <sstream>

namespace ulvar::nn {
namespace {

template <class... Parts>
void PrintPart(const Parts&... parts) {
    std::ostringstream text;
    (text << ... << parts);
    ConsoleWriter::Write(text.str(), ConsoleColor::Black, ConsoleColor::White);
}

void EndLine() { ConsoleWriter::WriteLine("", ConsoleColor::Black, ConsoleColor::White); }

ConsoleColor ColorOf(float value) {
    return value <= 0     ? ConsoleColor::DarkGray
           : value <= 0.5 ? ConsoleColor::DarkBlue
           : value <= 1   ? ConsoleColor::Blue
           : value <= 1.5 ? ConsoleColor::Green
           : value <= 2   ? ConsoleColor::Yellow
                          : ConsoleColor::Red;
}

constexpr int columnsOfPicture = 13;
constexpr int rowsOfPicture = 9;

bool IsOutputActive(const HexLayer::Cells& cells, int cell, int channel) {
    const auto c = static_cast<std::size_t>(channel);
    return cells.Outputs[cell][c] > cells.Inputs[cell][c] + Nothing;
}

}  // namespace

void PrintProbabilitiesAndScores(const HexNet& net, const HexNet::Cells& cells, std::span<const float> probabilities,
                                 std::span<const float> targetScores, float advantage) {
    PrintPart("Adv = ", advantage, "  ");
    for (float probability : probabilities) PrintPart(probability, " ");
    PrintPart("Target Scores: ");
    for (float score : targetScores) PrintPart(score, " ");
    PrintPart("Guess Scores: ");
    for (float guess : cells.Scores.Outputs().first(targetScores.size()))
        PrintPart(guess * net.GetPlan().PointsPerScore, " ");
    EndLine();
}

void PrintOutputChannel(const HexLayer::Cells& layer, int channel) {
    for (int cell = 0; cell < layer.Outputs.Rows(); ++cell) {
        PrintPart(layer.Outputs[cell][static_cast<std::size_t>(channel)], "\t");
        if (cell % columnsOfPicture == columnsOfPicture - 1) EndLine();
    }
    EndLine();
}

void PrintActivationColorMap(const HexLayer::Cells& layer) {
    constexpr int picturesSideBySide = 8;
    for (int first = 0; first + picturesSideBySide <= layer.Outputs.Columns(); first += picturesSideBySide)
        for (int row = 0; row < rowsOfPicture; ++row) {
            for (int channel = first; channel < first + picturesSideBySide; ++channel)
                for (int column = 0; column < columnsOfPicture; ++column) {
                    const int cell = row * columnsOfPicture + column;
                    const float value =
                        cell < layer.Outputs.Rows() ? layer.Outputs[cell][static_cast<std::size_t>(channel)] : 0;
                    ConsoleWriter::Write(" ", ColorOf(value), ConsoleColor::Black);
                }
            EndLine();
        }
    EndLine();
}

std::string AddPoolingToExistingNet(HexNet& net, const std::string& path, SubtractiveRandom& random) {
    const int numLayers = static_cast<int>(net.GetPlan().Layers.size());
    std::vector<ResidualBlock*> blocks{&dynamic_cast<ResidualBlock&>(net.Layer(numLayers - 1))};
    if (numLayers > 2) blocks.push_back(&dynamic_cast<ResidualBlock&>(net.Layer(numLayers / 2 - 1)));
    for (ResidualBlock* block : blocks)
        if (block->Pooling().IsOn()) throw std::logic_error("Already pooling layer");
    for (ResidualBlock* block : blocks) block->TurnPoolingOn(random);

    constexpr std::string_view ending = "_4P.csv";
    const std::string newPath =
        path.substr(0, path.size() - std::min(path.size(), ending.size())) + "p" + std::string(ending);
    net.Save(newPath);
    ConsoleWriter::WriteLine("Converted", ConsoleColor::Black, ConsoleColor::White);
    return newPath;
}

std::string GradientPrinter::Remark() const {
    return "  Moves: " + std::to_string(lesson_.Moves.size()) + "  Players: " + std::to_string(lesson_.Targets.size());
}

void GradientPrinter::Check(float& weight, float wanted, float step, const std::string& remark) {
    const float before = weight;
    const auto errorWith = [&](float value) {
        weight = value;
        net_.Run(cells_, inputs_);
        const HexNet::Errors errors = net_.FindErrors(cells_, lesson_);
        return static_cast<float>(errors.FirstScores - std::log(static_cast<double>(errors.Moves)));
    };
    const float above = errorWith(before + step);
    const float observed = (above - errorWith(before - step)) / (2 * step);
    weight = before;
    PrintPart("Want: ", wanted, "  Obs: ", observed, "  Relative: ", (wanted - observed) / wanted, remark);
    EndLine();
}

void GradientPrinter::CheckWeight(float& weight, float input, float error) {
    Check(weight, -error * input, 1e-6f, Remark());
}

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
    for (int hex : net_.GetPlan().HexesInPlay) {
        if (!intoMiddle && !IsOutputActive(cells, hex, outChannel)) continue;
        if (channel < 0) {
            wanted -= errors[hex][out];
            continue;
        }
        for (const HexGrid::Source& source : block.Grid().SourcesOf(hex))
            if (source.Place == place)
                wanted -= inputs[source.Cell][static_cast<std::size_t>(channel)] * errors[hex][out];
    }
    Check((channel < 0 ? filter.Constants() : filter.From(place, channel))[out], wanted, 1e-8f, "");
}

void GradientPrinter::CheckPoolingWeight(int layer, int pooled, int outChannel) {
    auto& block = dynamic_cast<ResidualBlock&>(net_.Layer(layer));
    const HexLayer::Cells& cells = cells_.Layers[static_cast<std::size_t>(layer)];
    const auto out = static_cast<std::size_t>(outChannel);
    float wanted = 0;
    for (int hex : net_.GetPlan().HexesInPlay)
        if (IsOutputActive(cells, hex, outChannel))
            wanted -= cells.Pooled.at(static_cast<std::size_t>(pooled)) * cells.OutputErrors[hex][out];
    Check(block.Pooling().From(pooled)[out], wanted, 1e-8f, "");
}

}  // namespace ulvar::nn
