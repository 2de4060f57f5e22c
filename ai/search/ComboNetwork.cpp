/*
 * Ties the hex net to the game: it turns a position into inputs, runs the net and reads move
 * probabilities and points from its cells. Rating, foreseeing, learning and printing all go
 * through Look, which fills the cells in the caller's Memory; the steps after it read them there.
 * So training needs a run for the same example just before it. LessonOf supplies the targets, and
 * PathIn names the file by the shape of the net.
 */
#include "ai/search/ComboNetwork.h"

#include "ai/nn/Flags.h"
#include "ai/nn/GradientPrinter.h"
#include "ai/nn/HexNetTools.h"
#include "ai/search/MoveClass.h"
#include "ai/search/NetworkParts.h"
#include "ai/search/PositionInputs.h"
#include "rules/base/ConsoleWriter.h"

namespace ulvar {
namespace {

// The number of players and the hexes in play come from this game, so the net is built for games
// that agree with it in both.
nn::HexNet::Plan PlanFor(NetworkType type, const Game& game, bool pooling) {
    using Layer = nn::HexLayerType;
    const int numPlayers = static_cast<int>(game.Players.size());
    const bool isResidual = type == NetworkType::Residual;
    return {.Width = UlvarMap::MAP_WIDTH,
            .Height = UlvarMap::MAP_LENGTH,
            .Rows = nn::HexGrid::Rows::Slanted,
            .HexesInPlay = game.Map.HexesInPlay,
            .Layers = isResidual ? std::vector{Layer::Convolutional, Layer::Residual, Layer::Residual, Layer::Residual}
                                 : std::vector{Layer::Convolutional, Layer::Mobile, Layer::Mobile},
            .Channels = isResidual ? 16 : 64,
            .Pooling = pooling,
            .HiddenLayerSizes = {256},
            .LearningRate = 2e-5f,
            .InputsPerHex = PositionInputs::FlagsPerHex(numPlayers),
            .OtherInputs = numPlayers * PositionInputs::FlagsPerPlayer + PositionInputs::FlagsOfGame,
            .Players = numPlayers,
            .ScoresPerPlayer = PlayerResult::NumPoints,
            .MapsPerPlayer = 1,
            .Moves = MoveClass::COUNT,
            .PointsPerScore = PositionNetwork::PointsPerOutput};
}

}  // namespace

// Meant for Combo and Residual alone: PlanFor takes whatever is not Residual for a Combo, but
// PathIn takes whatever is not Combo for a Residual.
ComboNetwork::ComboNetwork(NetworkType type, const Game& game, bool pooling, SubtractiveRandom& random)
    : type_(type), pooling_(pooling), net_(PlanFor(type, game, pooling), random) {}

// Callers that work at the same time need one each, as every run overwrites the cells.
std::unique_ptr<PositionNetwork::Memory> ComboNetwork::CreateMemory() const {
    return std::make_unique<NetworkParts::CellMemory<nn::HexNet::Cells>>(net_.CreateCells());
}

std::vector<float> ComboNetwork::InputsOf(const PositionExample& position) const {
    return nn::Unpack(position.Flags, net_.NumInputs());
}

// Returns the cells inside the memory, not a copy, so the next run with this memory replaces what
// the caller sees.
nn::HexNet::Cells& ComboNetwork::Look(Memory& memory, const PositionExample& position) const {
    auto& cells = NetworkParts::CellsIn<nn::HexNet::Cells>(memory);
    net_.Run(cells, InputsOf(position), memory.Helpers);
    return cells;
}

std::vector<float> ComboNetwork::RateMoves(Memory& memory, const PositionExample& position,
                                           const std::vector<int>& moves) const {
    return nn::ProbabilitiesOf(Look(memory, position).MoveRatings, moves);
}

std::vector<float> ComboNetwork::ForeseePoints(Memory& memory, const PositionExample& position) const {
    return NetworkParts::PointsBySeat(position, Look(memory, position).Scores.Outputs(), PlayerResult::NumPoints);
}

// The lesson has lists of its own, so callers may reorder or clear them and the example stays
// whole.
nn::HexNet::Lesson ComboNetwork::LessonOf(const PositionExample& example) const {
    return {example.Moves, example.MoveShares, NetworkParts::TargetsOf(example, net_.GetPlan().HexesInPlay)};
}

void ComboNetwork::Learn(Memory& memory, const PositionExample& example, bool) {
    net_.Train(Look(memory, example), LessonOf(example));
}

// Trains on the difference between the points the mover got and those foreseen: 110 where 100 were
// foreseen gives 10. A move with share 0 among 20 moves counts as drawn with a chance of 1 / 20 =
// 0.05.
void ComboNetwork::LearnFromMoveMade(Memory& memory, const PositionExample& example) {
    nn::HexNet::Lesson lesson = LessonOf(example);
    const auto made = std::ranges::find(lesson.Moves, example.MoveMade);
    if (made == lesson.Moves.end()) throw std::invalid_argument("Nobody noted which move was made");
    const float share = lesson.MoveProbabilities.at(static_cast<std::size_t>(made - lesson.Moves.begin()));
    // The share is read before this, as the swap brings the move made to the front of Moves but
    // leaves MoveProbabilities alone.
    std::iter_swap(lesson.Moves.begin(), made);

    const auto mover = static_cast<std::size_t>(example.Mover);
    // This run also fills the cells that TrainActorCritic gets below.
    const float foreseen = ForeseePoints(memory, example).at(mover);
    // What no search tried was drawn from all moves alike.
    net_.TrainActorCritic(NetworkParts::CellsIn<nn::HexNet::Cells>(memory), lesson,
                          example.Results.at(mover).Points.at(0) - foreseen,
                          share > 0 ? share : 1 / static_cast<float>(lesson.Moves.size()));
}

void ComboNetwork::AddPooling(const std::string& folder, SubtractiveRandom& random) {
    // PathIn is asked while pooling_ is still false, so a Residual made without pooling passes the
    // name without the p. Once pooling_ is set, Save and Load use the name with it.
    nn::AddPoolingToExistingNet(net_, PathIn(folder), random);
    pooling_ = true;
}

void ComboNetwork::Print(Memory& memory, const PositionExample& example) {
    nn::HexNet::Cells& cells = Look(memory, example);
    // Results go by seat, and Seats.at(0) is the seat that comes first in this example.
    const PlayerResult& result = example.Results.at(static_cast<std::size_t>(example.Seats.at(0)));
    nn::PrintProbabilitiesAndScores(net_, cells, nn::ProbabilitiesOf(cells.MoveRatings, example.Moves), result.Points,
                                    0);
    const nn::HexLayer::Cells& board = cells.Layers.back();
    ConsoleWriter::WriteLine("What its last layer finds on the board, in " + std::to_string(board.Outputs.Columns()) +
                             " channels");
    nn::PrintActivationColorMap(net_, board);
    const int liveliest = nn::ChannelOfGreatest(board.Outputs);
    ConsoleWriter::WriteLine("Channel " + std::to_string(liveliest + 1) + " in numbers");
    nn::PrintOutputChannel(net_, board, liveliest);

    // Learning leaves out how moves depend on hidden cells that are not active, so their errors would not quite fit.
    nn::HexNet::Lesson lesson = LessonOf(example);
    lesson.Moves.clear();
    lesson.MoveProbabilities.clear();
    // The errors must be in the cells before CheckNet looks at them, and must come from the same
    // lesson.
    net_.PassBackErrors(cells, lesson);
    nn::GradientPrinter(net_, cells, lesson, InputsOf(example)).CheckNet();
}

// A Residual with 16 channels, pooling and 4 players gets residualWeights_16p_4P.csv, so nets of
// different shapes don't overwrite each other. For a Combo, pooling does not show in the name.
std::string ComboNetwork::PathIn(const std::string& folder) const {
    const nn::HexNet::Plan& plan = net_.GetPlan();
    const std::string channels = std::to_string(plan.Channels);
    if (type_ == NetworkType::Combo) return NetworkParts::PathFor(folder, "alphaWeights", plan.Players, channels);
    return folder + "/residualWeights_" + channels + (pooling_ ? "p_" : "_") + std::to_string(plan.Players) + "P.csv";
}

}  // namespace ulvar
