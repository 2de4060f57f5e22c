/*
 * Builds two networks that judge a position by its flags about the players and the game alone.
 * FlagsWithoutBoard cuts off the flags about the hexes, and both networks read positions through
 * it, whether they are asked or taught. The weights live in the network, while the working cells
 * live in a Memory from its own CreateMemory, which the caller hands in again with each question
 * or lesson. Callers outside get the networks through the two functions at the end.
 */
#include "ai/search/TrialNetworks.h"

#include "ai/nn/ComboNet.h"
#include "ai/nn/Flags.h"
#include "ai/search/MoveClass.h"
#include "ai/search/NetworkParts.h"
#include "ai/search/PositionInputs.h"
#include "rules/base/ConsoleWriter.h"

#include <cmath>

namespace ulvar {
namespace {

using namespace NetworkParts;

/// What the flags say about the players and the game. It stands behind what they say about the hexes.
struct FlagsWithoutBoard {
    int NumPlayers;
    // Counts the flags of the hexes too, because Unpack needs the length of the whole row before
    // its front can be cut off.
    int NumFlags;

    explicit FlagsWithoutBoard(const Game& game)
        : NumPlayers(static_cast<int>(game.Players.size())), NumFlags(PositionInputs::NumFlags(game)) {}

    int Count() const { return NumPlayers * PositionInputs::FlagsPerPlayer + PositionInputs::FlagsOfGame; }
    std::vector<float> In(const PositionExample& position) const {
        std::vector<float> flags = nn::Unpack(position.Flags, NumFlags);
        // Counts from the end, so the number of hexes doesn't matter. With 100 flags and a Count()
        // of 30, the first 70 would go.
        flags.erase(flags.begin(), flags.end() - Count());
        return flags;
    }
};

// One net with a single hidden layer serves two purposes. Its outputs begin with one for each
// player's points, followed by one for each class of move. RateMoves, ForeseePoints and Learn all
// depend on this order.
class SmallNetwork final : public PositionNetwork {
public:
    SmallNetwork(const Game& game, SubtractiveRandom& random)
        : flags_(game),
          net_({.LayerSizes = {flags_.Count() + 1, hiddenCells, flags_.NumPlayers + MoveClass::COUNT},
                .Squashings = {nn::Squashing::Linear, nn::Squashing::LeakyLinRect, nn::Squashing::Linear},
                .LearningRates = {1e-4f, 1e-4f},
                .Sparse = true},
               random) {}

    NetworkType Type() const override { return NetworkType::Small; }
    std::unique_ptr<Memory> CreateMemory() const override {
        return std::make_unique<CellMemory<nn::NeuralNet::Cells>>(net_.CreateCells());
    }

    std::vector<float> RateMoves(Memory& memory, const PositionExample& position,
                                 const std::vector<int>& moves) const override {
        // Who can't see the board must not be too sure of a move.
        constexpr float temperature = 2;
        // With 3 players, move 0 is rated by output 3 and move 5 by output 8.
        const auto outputOf = [&](int move) { return static_cast<std::size_t>(flags_.NumPlayers + move); };
        // Has a place for each output of the net. Those for points stay false, since only moves
        // are to be compared.
        std::vector<bool> allowed(outputOf(MoveClass::COUNT));
        // A move too large for the list makes at() throw instead of writing past the end.
        for (int move : moves) allowed.at(outputOf(move)) = true;
        const std::vector<float> probabilities = net_.Probabilities(Look(memory, position), allowed, temperature);
        std::vector<float> ratings;
        for (int move : moves) ratings.push_back(probabilities[outputOf(move)]);
        return ratings;
    }
    std::vector<float> ForeseePoints(Memory& memory, const PositionExample& position) const override {
        return PointsBySeat(position, Look(memory, position).Outputs(), 1);
    }
    void Learn(Memory& memory, const PositionExample& example, bool collect) override {
        constexpr float weightOfMoves = 1;
        const std::vector<float> weightsOfPoints(static_cast<std::size_t>(flags_.NumPlayers), 1.0f);
        net_.TrainMovesAfter(CellsIn<nn::NeuralNet::Cells>(memory), flags_.In(example), TotalsOf(example), collect,
                             weightsOfPoints, example.Moves, example.MoveShares, weightOfMoves);
    }
    void LearnCollected() override { net_.LearnCollected(); }

    void Save(const std::string& folder) const override { net_.Save(PathIn(folder)); }
    void Load(const std::string& folder) override { net_.Load(PathIn(folder)); }

private:
    static constexpr int hiddenCells = 100;

    std::string PathIn(const std::string& folder) const {
        return PathFor(folder, "smallWeights", flags_.NumPlayers, std::to_string(hiddenCells));
    }
    // Fills the cells inside the memory and returns a reference to them, so the outputs hold only
    // until the next run with the same memory.
    const nn::NeuralNet::Cells& Look(Memory& memory, const PositionExample& position) const {
        auto& cells = CellsIn<nn::NeuralNet::Cells>(memory);
        net_.SetInputs(cells, flags_.In(position));
        net_.Run(cells, memory.Helpers);
        return cells;
    }

    // Must stand before net_: members are built in this order, and the sizes of the layers are
    // worked out from flags_.
    FlagsWithoutBoard flags_;
    nn::NeuralNet net_;
};

// The first net has 8 outputs for each player. The second ends in one output for each player,
// which is read as points, and has none for moves.
class PairOfNetworks final : public PositionNetwork {
public:
    PairOfNetworks(const Game& game, SubtractiveRandom& random)
        : flags_(game),
          net_({.Players = flags_.NumPlayers,
                .InputsPerPlayer = PositionInputs::FlagsPerPlayer,
                .HiddenCellsPerPlayer = hiddenCells,
                .OutputsPerPlayer = 8,
                .OtherInputs = PositionInputs::FlagsOfGame,
                .HiddenCells = hiddenCells,
                .Outputs = flags_.NumPlayers,
                .LearningRate = 1e-4f,
                .Sparse = true,
                .MeanSquaredError = 1},
               random) {}

    NetworkType Type() const override { return NetworkType::Pair; }
    std::unique_ptr<Memory> CreateMemory() const override {
        return std::make_unique<CellMemory<nn::ComboNet::Cells>>(net_.CreateCells());
    }

    // The list is empty and not full of zeros, so a caller can't look up a rating by a move's
    // place in `moves`.
    std::vector<float> RateMoves(Memory&, const PositionExample&, const std::vector<int>&) const override { return {}; }
    std::vector<float> ForeseePoints(Memory& memory, const PositionExample& position) const override {
        return PointsBySeat(position, Look(memory, PlayersIn(position), position).Game.Outputs(), 1);
    }
    void Learn(Memory& memory, const PositionExample& example, bool collect) override {
        const std::vector<std::vector<float>> players = PlayersIn(example);
        // Look runs the nets on this very example first, and Train then gets the cells that this
        // run has filled.
        net_.Train(Look(memory, players, example), players, TotalsOf(example), false, collect);
    }
    void LearnCollected() override { net_.LearnCollected(); }
    void Print(Memory&, const PositionExample&) override {
        // The root turns the mean square back into the size of an error. A mean of 0.04 gives 0.2,
        // thus a fifth of PointsPerOutput.
        const long points = std::lround(std::sqrt(net_.MeanSquaredError()) * PointsPerOutput);
        ConsoleWriter::WriteLine("In its last ten thousand lessons it was off by " + std::to_string(points) +
                                 " points");
    }

    void Save(const std::string& folder) const override {
        net_.Save(PathIn(folder, "playerWeights"), PathIn(folder, "gameWeights"), false);
    }
    void Load(const std::string& folder) override {
        net_.Load(PathIn(folder, "playerWeights"), PathIn(folder, "gameWeights"));
    }

private:
    static constexpr int hiddenCells = 40;

    std::string PathIn(const std::string& folder, const std::string& name) const {
        return PathFor(folder, name, flags_.NumPlayers, std::to_string(hiddenCells));
    }
    std::vector<std::vector<float>> PlayersIn(const PositionExample& position) const {
        const std::vector<float> flags = flags_.In(position);
        std::vector<std::vector<float>> players;
        // Stops by the number of players and not at the end of the flags, because the flags of the
        // game still follow. Counted from 0, player 2 starts at 2 * FlagsPerPlayer.
        for (auto first = flags.begin(); std::ssize(players) < flags_.NumPlayers;
             first += PositionInputs::FlagsPerPlayer)
            players.emplace_back(first, first + PositionInputs::FlagsPerPlayer);
        return players;
    }
    nn::ComboNet::Cells& Look(Memory& memory, const std::vector<std::vector<float>>& players,
                              const PositionExample& position) const {
        auto& cells = CellsIn<nn::ComboNet::Cells>(memory);
        const std::vector<float> flags = flags_.In(position);
        net_.Run(cells, players, std::span(flags).last(PositionInputs::FlagsOfGame));
        return cells;
    }

    FlagsWithoutBoard flags_;
    nn::ComboNet net_;
};

}  // namespace

std::unique_ptr<PositionNetwork> CreateSmallNetwork(const Game& game, SubtractiveRandom& random) {
    return std::make_unique<SmallNetwork>(game, random);
}

std::unique_ptr<PositionNetwork> CreatePairOfNetworks(const Game& game, SubtractiveRandom& random) {
    return std::make_unique<PairOfNetworks>(game, random);
}

}  // namespace ulvar
