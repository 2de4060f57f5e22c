/*
 * Lets neural nets tell which moves are promising and how many points players end with, and builds
 * the network of a requested type. One class here runs a single net on the flags of a whole
 * position and reads both answers from its outputs. The other has a net per round, which looks at
 * one player's counts at a time and foresees nothing but points. Either way a position becomes
 * inputs, runs through the cells in the caller's memory, and comes back as outputs. Asking changes
 * those cells alone, whereas learning changes the shared nets.
 */
#include "ai/search/PositionNetwork.h"

#include "ai/nn/Flags.h"
#include "ai/nn/NeuralNet.h"
#include "ai/search/ComboNetwork.h"
#include "ai/search/MoveClass.h"
#include "ai/search/NetworkParts.h"
#include "ai/search/PositionInputs.h"
#include "ai/search/TrialNetworks.h"

namespace ulvar {
namespace {

using namespace NetworkParts;

constexpr int numScores = PlayerResult::NumPoints;

// The outputs begin with one per move class. Then comes a block for each player, with numScores
// scores followed by one output per hex in play. The constructor, PlanFor, ForeseePoints and Learn
// rely on this layout, so they must change together.
class UnifiedNetwork final : public PositionNetwork {
public:
    UnifiedNetwork(const Game& game, SubtractiveRandom& random)
        : numPlayers_(static_cast<int>(game.Players.size())),
          hexesInPlay_(game.Map.HexesInPlay),
          net_(PlanFor(game), random) {
        // Outputs for hexes are kept between 0 and 1, while those for moves and scores stay
        // linear. With 3 scores and 10 hexes, the hexes of player 1 would start at
        // MoveClass::COUNT + 13 + 3.
        for (int player = 0; player < numPlayers_; ++player)
            for (int hex = 0; hex < static_cast<int>(hexesInPlay_.size()); ++hex)
                net_.SetSquashing(MoveClass::COUNT + player * OutputsPerPlayer() + numScores + hex,
                                  nn::Squashing::Logistic);
    }

    NetworkType Type() const override { return NetworkType::Unified; }
    std::unique_ptr<Memory> CreateMemory() const override {
        return std::make_unique<CellMemory<nn::NeuralNet::Cells>>(net_.CreateCells());
    }

    std::vector<float> RateMoves(Memory& memory, const PositionExample& position,
                                 const std::vector<int>& moves) const override {
        // A move class is also the index of its output, because the outputs for moves come first.
        return nn::ProbabilitiesOf(Look(memory, position), moves);
    }
    std::vector<float> ForeseePoints(Memory& memory, const PositionExample& position) const override {
        // Cuts off the outputs for moves and passes the length of a whole block, hexes included,
        // as the distance between players.
        return PointsBySeat(position, Look(memory, position).subspan(MoveClass::COUNT),
                            static_cast<std::size_t>(OutputsPerPlayer()));
    }
    void Learn(Memory& memory, const PositionExample& example, bool collect) override {
        // Classes that the example doesn't mention keep a target of 0.
        std::vector<float> targets(MoveClass::COUNT);
        for (std::size_t i = 0; i < example.Moves.size(); ++i)
            targets.at(static_cast<std::size_t>(example.Moves[i])) = example.MoveShares.at(i);
        // These must follow the layout of the player blocks, so that there is one target per
        // output.
        const std::vector<float> others = TargetsOf(example, hexesInPlay_);
        targets.insert(targets.end(), others.begin(), others.end());
        net_.Train(CellsIn<nn::NeuralNet::Cells>(memory), InputsOf(example), std::move(targets), collect, {},
                   MoveClass::COUNT, example.Moves);
    }
    void LearnCollected() override { net_.LearnCollected(); }

    void Save(const std::string& folder) const override { net_.Save(PathIn(folder)); }
    void Load(const std::string& folder) override { net_.Load(PathIn(folder)); }

private:
    static constexpr int hiddenCells = 500;

    // Static, as it runs in the initializer list before net_ exists. The size of a player block is
    // worked out from the game here and must agree with OutputsPerPlayer.
    static nn::NeuralNet::Plan PlanFor(const Game& game) {
        using nn::Squashing;
        const int numOutputs = MoveClass::COUNT + static_cast<int>(game.Players.size()) *
                                                      (numScores + static_cast<int>(game.Map.HexesInPlay.size()));
        // The input layer has one cell more than there are flags, which InputsOf subtracts again.
        return {.LayerSizes = {PositionInputs::NumFlags(game) + 1, hiddenCells, numOutputs},
                .Squashings = {Squashing::Linear, Squashing::LeakyLinRect, Squashing::Linear},
                .LearningRates = {8e-7f, 8e-7f},
                .Sparse = true};
    }
    std::string PathIn(const std::string& folder) const {
        return PathFor(folder, "weights", numPlayers_, std::to_string(hiddenCells));
    }
    int OutputsPerPlayer() const { return numScores + static_cast<int>(hexesInPlay_.size()); }
    std::vector<float> InputsOf(const PositionExample& position) const {
        return nn::Unpack(position.Flags, net_.LayerSize(0) - 1);
    }
    // The result is a view and not a copy. Looking at another position with the same memory
    // overwrites the cells, so read the outputs before that.
    std::span<const float> Look(Memory& memory, const PositionExample& position) const {
        auto& cells = CellsIn<nn::NeuralNet::Cells>(memory);
        net_.SetInputs(cells, InputsOf(position));
        net_.Run(cells, memory.Helpers);
        return cells.Outputs();
    }

    int numPlayers_;
    std::vector<int> hexesInPlay_;
    nn::NeuralNet net_;
};

/// In the last round there is too little left to foresee.
class SimpleNetwork final : public PositionNetwork {
public:
    SimpleNetwork(const Game& game, SubtractiveRandom& random) : numPlayers_(static_cast<int>(game.Players.size())) {
        using nn::Squashing;
        const nn::NeuralNet::Plan plan{.LayerSizes = {PositionInputs::NumCounts, hiddenCells, 1},
                                       .Squashings = {Squashing::Linear, Squashing::LeakyLinRect, Squashing::Linear},
                                       .LearningRates = {1e-4f, 1e-4f},
                                       .Sparse = true};
        // The last round gets no net, so rounds 0 to LastRound - 1 are the valid indices.
        for (int round = 0; round < Game::LastRound; ++round) nets_.emplace_back(plan, random);
    }

    NetworkType Type() const override { return NetworkType::Simple; }
    std::unique_ptr<Memory> CreateMemory() const override {
        // The nets share one plan, so cells made for the first fit those of the other rounds too.
        return std::make_unique<CellMemory<nn::NeuralNet::Cells>>(nets_[0].CreateCells());
    }

    std::vector<float> RateMoves(Memory&, const PositionExample&, const std::vector<int>&) const override { return {}; }
    std::vector<float> ForeseePoints(Memory& memory, const PositionExample& position) const override {
        std::vector<float> points(position.Counts.size());
        // Zeros say that everyone will end at the mean.
        if (position.Round == Game::LastRound) return points;
        auto& cells = CellsIn<nn::NeuralNet::Cells>(memory);
        const nn::NeuralNet& net = nets_.at(static_cast<std::size_t>(position.Round));
        // Seats go through the net one by one and reuse the same cells. Nothing makes the
        // forecasts add up to 0.
        for (std::size_t seat = 0; seat < points.size(); ++seat) {
            net.SetInputs(cells, PositionInputs::AsInputs(position.Counts[seat]));
            net.Run(cells);
            points[seat] = cells.Outputs()[0] * PointsPerOutput;
        }
        return points;
    }
    // Trains once per seat, on the first of its Points. These are divided by the constant that
    // ForeseePoints multiplies by, so 6.1 points become a target of 0.5. The example must come
    // from before the last round, since at() throws where there is no net.
    void Learn(Memory& memory, const PositionExample& example, bool collect) override {
        for (std::size_t seat = 0; seat < example.Counts.size(); ++seat)
            nets_.at(static_cast<std::size_t>(example.Round))
                .Train(CellsIn<nn::NeuralNet::Cells>(memory), PositionInputs::AsInputs(example.Counts[seat]),
                       {example.Results.at(seat).Points.at(0) / PointsPerOutput}, collect);
    }
    void LearnCollected() override {
        for (nn::NeuralNet& net : nets_) net.LearnCollected();
    }

    void Save(const std::string& folder) const override {
        for (std::size_t round = 0; round < nets_.size(); ++round) nets_[round].Save(PathIn(folder, round));
    }
    void Load(const std::string& folder) override {
        // Reading into a copy keeps the present nets whole if one of the files makes Load throw.
        // Otherwise some rounds could have new weights and others old ones.
        std::vector<nn::NeuralNet> nets = nets_;
        for (std::size_t round = 0; round < nets.size(); ++round) nets[round].Load(PathIn(folder, round));
        nets_ = std::move(nets);
    }

private:
    static constexpr int hiddenCells = 40;

    std::string PathIn(const std::string& folder, std::size_t round) const {
        // For round 3 the last part is "3_40", which keeps the rounds apart in one folder.
        return PathFor(folder, "weights", numPlayers_, std::to_string(round) + "_" + std::to_string(hiddenCells));
    }

    int numPlayers_;
    std::vector<nn::NeuralNet> nets_;
};

}  // namespace

std::unique_ptr<PositionNetwork> PositionNetwork::Create(NetworkType type, const Game& game,
                                                         SubtractiveRandom& random) {
    switch (type) {
    case NetworkType::Simple: return std::make_unique<SimpleNetwork>(game, random);
    case NetworkType::Combo:
    // One class covers both types and is told which of them to be.
    case NetworkType::Residual: return std::make_unique<ComboNetwork>(type, game, true, random);
    case NetworkType::Unified: return std::make_unique<UnifiedNetwork>(game, random);
    case NetworkType::Small: return CreateSmallNetwork(game, random);
    case NetworkType::Pair: return CreatePairOfNetworks(game, random);
    }
    throw std::invalid_argument("No such network");
}

}  // namespace ulvar
