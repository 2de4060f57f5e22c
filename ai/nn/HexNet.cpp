/*
 * Builds the net from its plan, runs a position through it and lists its weights for files. In a
 * run the inputs go to the rows of their hexes, through the board layers one after the other, then
 * as one long row into the score net; RateMoves and DrawMaps come last because they read the
 * outputs of the last layer and the last hidden layer. Save and Load share ForEachLine, so its
 * order of visits is the file format.
 */
#include "ai/nn/HexNet.h"

#include "ai/nn/HexConvolution.h"
#include "ai/nn/MobileLayer.h"
#include "ai/nn/ResidualBlock.h"

#include <algorithm>
#include <cmath>

namespace ulvar::nn {
namespace {

std::vector<std::unique_ptr<HexLayer>> CreateLayers(const HexNet::Plan& plan,
                                                    const std::shared_ptr<const HexGrid>& grid,
                                                    SubtractiveRandom& random) {
    // Layers are made before toOtherMoves_, so this also guards HiddenLayerSizes.back() in the
    // constructor.
    if (plan.HiddenLayerSizes.empty()) throw std::invalid_argument("Moves are rated by a hidden layer");
    std::vector<std::unique_ptr<HexLayer>> layers;
    const std::size_t count = plan.Layers.size();
    for (std::size_t i = 0; i < count; ++i) {
        const bool isLast = i + 1 == count;
        // With six layers this is the third, index 2; AddPoolingToExistingNet picks the same one.
        const bool isInTheMiddle = count > 2 && i + 1 == count / 2;
        const HexLayer::Plan layer{.Grid = grid,
                                   .Channels = plan.Channels,
                                   .LearningRate = plan.LearningRate,
                                   .Sparse = plan.Sparse,
                                   .Pooling = plan.Pooling && (isLast || isInTheMiddle)};
        switch (plan.Layers[i]) {
        case HexLayerType::Convolutional:
            layers.push_back(std::make_unique<HexConvolution>(layer, i == 0 ? plan.InputsPerHex : plan.Channels,
                                                              plan.OtherInputs, i == 0, random));
            continue;
        case HexLayerType::Residual: layers.push_back(std::make_unique<ResidualBlock>(layer, random)); continue;
        case HexLayerType::Mobile: layers.push_back(std::make_unique<MobileLayer>(layer, random)); continue;
        case HexLayerType::None: break;
        }
        throw std::invalid_argument("Unknown layer type");
    }
    // Residual and mobile layers are not told InputsPerHex, so one of them can come first only if
    // its InChannels() happens to agree.
    if (layers.empty() || layers[0]->InChannels() != plan.InputsPerHex)
        throw std::invalid_argument("The first layer must take as many inputs as there are for each hex");
    return layers;
}

/// For a head of the net: weights from all channels of all hexes in play, or from something of the same size.
Weights DrawHead(const HexNet::Plan& plan, int rows, int columns, SubtractiveRandom& random) {
    const double inputs = static_cast<double>(plan.Channels) * static_cast<double>(plan.HexesInPlay.size());
    // The more inputs add up, the smaller the weights: 64 channels and 100 hexes make 2 * sqrt(1 /
    // 6400) = 0.025.
    const float deviation = 2 * static_cast<float>(std::sqrt(1 / inputs));
    Weights weights(rows, columns);
    for (int row = 0; row < rows; ++row)
        for (float& weight : weights[row]) weight = DrawWeight(deviation, random);
    return weights;
}

NeuralNet::Plan PlanOfScoreNet(const HexNet::Plan& plan) {
    NeuralNet::Plan scores;
    // The leading 1 is the constant cell: 64 channels, 37 hexes and 5 other inputs make 1 + 2368 +
    // 5 = 2374. Hidden sizes count theirs already, and the outputs have none.
    scores.LayerSizes = {1 + plan.Channels * static_cast<int>(plan.HexesInPlay.size()) + plan.OtherInputs};
    scores.LayerSizes.insert(scores.LayerSizes.end(), plan.HiddenLayerSizes.begin(), plan.HiddenLayerSizes.end());
    scores.LayerSizes.push_back(plan.Players * plan.ScoresPerPlayer);
    scores.Squashings.assign(scores.LayerSizes.size(), Squashing::LeakyLinRect);
    scores.Squashings.back() = Squashing::Linear;
    scores.LearningRates.assign(scores.LayerSizes.size() - 1, plan.LearningRate);
    scores.Sparse = plan.Sparse;
    return scores;
}

}  // namespace

// Layers, heads and score net take the same `random` in the order in which the header declares
// them, so moving a member would change the net that a seed makes. With no more moves than cells,
// toOtherMoves_ has no rows.
HexNet::HexNet(Plan plan, SubtractiveRandom& random)
    : plan_(std::move(plan)),
      grid_(std::make_shared<HexGrid>(plan_.Width, plan_.Height, plan_.Rows)),
      layers_(CreateLayers(plan_, grid_, random)),
      toCellMoves_(DrawHead(plan_, 1, plan_.Channels, random)),
      toOtherMoves_(DrawHead(plan_, std::max(0, plan_.Moves - NumCells()), plan_.HiddenLayerSizes.back(), random)),
      toMaps_(DrawHead(plan_, plan_.Players * plan_.MapsPerPlayer, plan_.Channels, random)),
      mapConstants_(toMaps_.Rows(), 1),
      scoreNet_(PlanOfScoreNet(plan_), random) {}

int HexNet::NumInputs() const {
    return static_cast<int>(plan_.HexesInPlay.size()) * plan_.InputsPerHex + plan_.OtherInputs;
}

HexNet::Cells HexNet::CreateCells() const {
    Cells cells;
    for (const auto& layer : layers_) cells.Layers.push_back(layer->CreateCells());
    cells.Scores = scoreNet_.CreateCells();
    cells.MoveRatings.resize(static_cast<std::size_t>(plan_.Moves));
    cells.MoveErrors = cells.MoveRatings;
    cells.Maps = Table(toMaps_.Rows(), NumCells());
    cells.MapErrors = cells.Maps;
    return cells;
}

void HexNet::Run(Cells& cells, std::span<const float> inputs, Workers* workers, int firstLayer) const {
    if (static_cast<int>(inputs.size()) != NumInputs()) throw std::invalid_argument("Not the inputs of this net");
    const std::size_t numOthers = static_cast<std::size_t>(plan_.OtherInputs);
    const std::span<const float> others = inputs.last(numOthers);
    const auto perHex = static_cast<std::size_t>(plan_.InputsPerHex);
    HexLayer::Cells& first = cells.Layers.front();
    // Inputs are packed in the order of HexesInPlay: with hexes {3, 7} and 4 inputs per hex,
    // values 4 to 7 go to row 7. Rows of cells out of play are not touched.
    for (std::size_t i = 0; int hex : plan_.HexesInPlay)
        std::ranges::copy(inputs.subspan(i++ * perHex, perHex), first.Inputs[hex].begin());
    first.OtherInputs.assign(numOthers, false);
    // The first layer gets yes or no, while the score net below gets the numbers as they are.
    for (std::size_t i = 0; i < numOthers; ++i) first.OtherInputs[i] = others[i] > 0.5f;

    // Starting at layer 3 reads the outputs that layer 2 left in these cells, so the same cells
    // must have been through an earlier run.
    for (auto i = static_cast<std::size_t>(firstLayer); i < layers_.size(); ++i) {
        if (i > 0) cells.Layers[i].Inputs = cells.Layers[i - 1].Outputs;
        layers_[i]->Run(cells.Layers[i], workers);
    }

    std::vector<float> found;
    for (int hex : plan_.HexesInPlay) {
        const std::span<const float> channels = cells.Layers.back().Outputs[hex];
        found.insert(found.end(), channels.begin(), channels.end());
    }
    // Same order as in PlanOfScoreNet; PassBackToBoard relies on it too. The constant cell is not
    // part of `found`.
    found.insert(found.end(), others.begin(), others.end());
    scoreNet_.SetInputs(cells.Scores, found);
    scoreNet_.Run(cells.Scores, workers);
    RateMoves(cells);
    DrawMaps(cells);
}

void HexNet::RateMoves(Cells& cells) const {
    const Table& board = cells.Layers.back().Outputs;
    const auto numCells = static_cast<std::size_t>(std::min(NumCells(), plan_.Moves));
    for (std::size_t cell = 0; cell < numCells; ++cell)
        cells.MoveRatings[cell] = SumOfProducts(toCellMoves_[0], board[static_cast<int>(cell)]);
    // Needs the score net to have run. Ratings of other moves follow those of the cells, which is
    // why a move's row is its number minus NumCells().
    toOtherMoves_.SumRows(cells.Scores.Values[static_cast<std::size_t>(LastHidden())],
                          std::span(cells.MoveRatings).subspan(numCells));
}

void HexNet::DrawMaps(Cells& cells) const {
    for (int map = 0; map < toMaps_.Rows(); ++map)
        for (int hex : plan_.HexesInPlay)
            cells.Maps[map][static_cast<std::size_t>(hex)] =
                Logistic(SumOfProducts(toMaps_[map], cells.Layers.back().Outputs[hex], mapConstants_[map][0]));
}

void HexNet::ForEachLine(const std::function<void(const WeightLine&)>& visit) {
    constexpr const char* wrongSize = "Wrong network size";
    WeightLine sizes{
        {{static_cast<int>(layers_.size()), wrongSize}, {static_cast<int>(plan_.HiddenLayerSizes.size()), wrongSize}},
        {}};
    for (int size : plan_.HiddenLayerSizes) sizes.marks.push_back({size, wrongSize});
    visit(sizes);
    for (const auto& layer : layers_) {
        visit({{{+layer->Type(), "Wrong layer type"},
                {layer->InChannels(), "Wrong layer size"},
                {layer->OutChannels(), "Wrong layer size"}},
               {}});
        layer->ForEachLine(visit);
    }
    scoreNet_.ForEachLine(visit);

    // One long line. The weights of moves that choose a cell stand between those of the first map.
    WeightLine heads;
    const auto append = [&](const WeightLine& line) {
        heads.weights.insert(heads.weights.end(), line.weights.begin(), line.weights.end());
    };
    // Without maps there is no row to pair the weights of cell moves with, so they stand alone.
    if (toMaps_.Rows() == 0) append(LineOf(toCellMoves_[0]));
    for (int map = 0; map < toMaps_.Rows(); ++map) {
        append(LineOf(mapConstants_[map]));
        append(map == 0 ? LineOfPairs(toCellMoves_[0], toMaps_[0]) : LineOf(toMaps_[map]));
    }
    visit(heads);
    for (int move = 0; move < toOtherMoves_.Rows(); ++move) visit(LineOf(toOtherMoves_[move]));
}

void HexNet::Save(const std::string& path) const {
    // Whoever saves only looks at the weights.
    auto& self = const_cast<HexNet&>(*this);
    SaveWeights(path, [&](const auto& visit) { self.ForEachLine(visit); });
}

// Goes through the same visits as Save, so the net must have been made with the sizes and layer
// types of the saved one.
void HexNet::Load(const std::string& path, const EmbeddedFiles* embedded) {
    LoadWeights(
        path, embedded, [&](const auto& visit) { ForEachLine(visit); }, "Wrong weight file?");
}

}  // namespace ulvar::nn
