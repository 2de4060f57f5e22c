#include "ai/search/PositionNetwork.h"

#include "ai/nn/Flags.h"
#include "ai/nn/HexNetTools.h"
#include "ai/search/MoveClass.h"
#include "ai/search/PositionInputs.h"

namespace ulvar {
namespace {

constexpr int numScores = PlayerResult::NumPoints;

/// For each player, in the order of the flags: the points, then for each hex whether a structure will stand there.
std::vector<float> TargetsOf(const PositionExample& example, const std::vector<int>& hexesInPlay) {
    std::vector<float> targets;
    for (int seat : example.Seats) {
        const PlayerResult& result = example.Results.at(static_cast<std::size_t>(seat));
        for (float points : result.Points) targets.push_back(points / PositionNetwork::PointsPerOutput);
        for (int hex : hexesInPlay) targets.push_back(Contains(result.Hexes, hex) ? 1 : 0);
    }
    return targets;
}

/// Puts what is known for each described player in the order of seats. Outputs of one player are `step` apart.
std::vector<float> PointsBySeat(const PositionExample& position, std::span<const float> outputs, std::size_t step) {
    std::vector<float> points(position.Seats.size());
    for (std::size_t i = 0; int seat : position.Seats)
        points.at(static_cast<std::size_t>(seat)) = outputs[step * i++] * PositionNetwork::PointsPerOutput;
    return points;
}

template <class Cells>
struct CellMemory final : PositionNetwork::Memory {
    explicit CellMemory(Cells newCells) : cells(std::move(newCells)) {}
    Cells cells;
};

template <class Cells>
Cells& CellsIn(PositionNetwork::Memory& memory) {
    return dynamic_cast<CellMemory<Cells>&>(memory).cells;
}

std::string NameFor(const std::string& folder, const std::string& kind, int numPlayers, const std::string& rest) {
    return folder + "/" + kind + "_" + std::to_string(numPlayers) + "_" + rest + ".csv";
}

class ComboNetwork final : public PositionNetwork {
public:
    ComboNetwork(const Game& game, SubtractiveRandom& random) : net_(PlanFor(game), random) {}

    NetworkType Type() const override { return NetworkType::Combo; }
    std::unique_ptr<Memory> CreateMemory() const override {
        return std::make_unique<CellMemory<nn::HexNet::Cells>>(net_.CreateCells());
    }

    std::vector<float> RateMoves(Memory& memory, const PositionExample& position,
                                 const std::vector<int>& moves) const override {
        return nn::ProbabilitiesOf(Look(memory, position).MoveRatings, moves);
    }
    std::vector<float> ForeseePoints(Memory& memory, const PositionExample& position) const override {
        return PointsBySeat(position, Look(memory, position).Scores.Outputs(), numScores);
    }
    void Learn(Memory& memory, const PositionExample& example) override {
        net_.Train(Look(memory, example), LessonOf(example));
    }
    void Print(Memory& memory, const PositionExample& example) override {
        nn::HexNet::Cells& cells = Look(memory, example);
        const PlayerResult& result = example.Results.at(static_cast<std::size_t>(example.Seats.at(0)));
        nn::PrintProbabilitiesAndScores(net_, cells, nn::ProbabilitiesOf(cells.MoveRatings, example.Moves),
                                        result.Points, 0);
        net_.PassBackErrors(cells, LessonOf(example));
        nn::GradientPrinter(net_, cells, LessonOf(example), InputsOf(example))
            .CheckScoreWeight(net_.ScoreNet().NumLayers() - 2, 0, 0);
    }

    void Save(const std::string& folder) const override { net_.Save(PathIn(folder)); }
    void Load(const std::string& folder) override { net_.Load(PathIn(folder)); }

private:
    static nn::HexNet::Plan PlanFor(const Game& game) {
        using Layer = nn::HexLayerType;
        const int numPlayers = static_cast<int>(game.Players.size());
        return {.Width = UlvarMap::MAP_WIDTH,
                .Height = UlvarMap::MAP_LENGTH,
                .Rows = nn::HexGrid::Rows::Slanted,
                .HexesInPlay = game.Map.HexesInPlay,
                .Layers = {Layer::Convolutional, Layer::Mobile, Layer::Mobile},
                .Channels = 64,
                .Pooling = true,
                .HiddenLayerSizes = {256},
                .LearningRate = 2e-5f,
                .InputsPerHex = PositionInputs::FlagsPerHex(numPlayers),
                .OtherInputs = numPlayers * PositionInputs::FlagsPerPlayer + PositionInputs::FlagsOfGame,
                .Players = numPlayers,
                .ScoresPerPlayer = numScores,
                .MapsPerPlayer = 1,
                .Moves = MoveClass::COUNT,
                .PointsPerScore = PointsPerOutput};
    }
    std::string PathIn(const std::string& folder) const {
        return NameFor(folder, "alphaWeights", net_.GetPlan().Players, std::to_string(net_.GetPlan().Channels));
    }
    nn::HexNet::Lesson LessonOf(const PositionExample& example) const {
        return {example.Moves, example.MoveShares, TargetsOf(example, net_.GetPlan().HexesInPlay)};
    }
    std::vector<float> InputsOf(const PositionExample& position) const {
        return nn::Unpack(position.Flags, net_.NumInputs());
    }
    nn::HexNet::Cells& Look(Memory& memory, const PositionExample& position) const {
        auto& cells = CellsIn<nn::HexNet::Cells>(memory);
        net_.Run(cells, InputsOf(position));
        return cells;
    }

    nn::HexNet net_;
};

class UnifiedNetwork final : public PositionNetwork {
public:
    UnifiedNetwork(const Game& game, SubtractiveRandom& random)
        : numPlayers_(static_cast<int>(game.Players.size())),
          hexesInPlay_(game.Map.HexesInPlay),
          net_(PlanFor(game), random) {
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
        return nn::ProbabilitiesOf(Look(memory, position), moves);
    }
    std::vector<float> ForeseePoints(Memory& memory, const PositionExample& position) const override {
        return PointsBySeat(position, Look(memory, position).subspan(MoveClass::COUNT),
                            static_cast<std::size_t>(OutputsPerPlayer()));
    }
    void Learn(Memory& memory, const PositionExample& example) override {
        std::vector<float> targets(MoveClass::COUNT);
        for (std::size_t i = 0; i < example.Moves.size(); ++i)
            targets.at(static_cast<std::size_t>(example.Moves[i])) = example.MoveShares.at(i);
        const std::vector<float> others = TargetsOf(example, hexesInPlay_);
        targets.insert(targets.end(), others.begin(), others.end());
        net_.Train(CellsIn<nn::NeuralNet::Cells>(memory), InputsOf(example), std::move(targets), false, {},
                   MoveClass::COUNT, example.Moves);
    }

    void Save(const std::string& folder) const override { net_.Save(PathIn(folder)); }
    void Load(const std::string& folder) override { net_.Load(PathIn(folder)); }

private:
    static constexpr int hiddenCells = 500;

    static nn::NeuralNet::Plan PlanFor(const Game& game) {
        using nn::Squashing;
        const int numOutputs = MoveClass::COUNT + static_cast<int>(game.Players.size()) *
                                                      (numScores + static_cast<int>(game.Map.HexesInPlay.size()));
        return {.LayerSizes = {PositionInputs::NumFlags(game) + 1, hiddenCells, numOutputs},
                .Squashings = {Squashing::Linear, Squashing::LeakyLinRect, Squashing::Linear},
                .LearningRates = {8e-7f, 8e-7f},
                .Sparse = true};
    }
    std::string PathIn(const std::string& folder) const {
        return NameFor(folder, "weights", numPlayers_, std::to_string(hiddenCells));
    }
    int OutputsPerPlayer() const { return numScores + static_cast<int>(hexesInPlay_.size()); }
    std::vector<float> InputsOf(const PositionExample& position) const {
        return nn::Unpack(position.Flags, net_.LayerSize(0) - 1);
    }
    std::span<const float> Look(Memory& memory, const PositionExample& position) const {
        auto& cells = CellsIn<nn::NeuralNet::Cells>(memory);
        net_.SetInputs(cells, InputsOf(position));
        net_.Run(cells);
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
        for (int round = 0; round < Game::LastRound; ++round) nets_.emplace_back(plan, random);
    }

    NetworkType Type() const override { return NetworkType::Simple; }
    std::unique_ptr<Memory> CreateMemory() const override {
        return std::make_unique<CellMemory<nn::NeuralNet::Cells>>(nets_[0].CreateCells());
    }

    std::vector<float> RateMoves(Memory&, const PositionExample&, const std::vector<int>&) const override { return {}; }
    std::vector<float> ForeseePoints(Memory& memory, const PositionExample& position) const override {
        std::vector<float> points(position.Counts.size());
        if (position.Round == Game::LastRound) return points;
        auto& cells = CellsIn<nn::NeuralNet::Cells>(memory);
        const nn::NeuralNet& net = nets_.at(static_cast<std::size_t>(position.Round));
        for (std::size_t seat = 0; seat < points.size(); ++seat) {
            net.SetInputs(cells, PositionInputs::AsInputs(position.Counts[seat]));
            net.Run(cells);
            points[seat] = cells.Outputs()[0] * PointsPerOutput;
        }
        return points;
    }
    void Learn(Memory& memory, const PositionExample& example) override {
        for (std::size_t seat = 0; seat < example.Counts.size(); ++seat)
            nets_.at(static_cast<std::size_t>(example.Round))
                .Train(CellsIn<nn::NeuralNet::Cells>(memory), PositionInputs::AsInputs(example.Counts[seat]),
                       {example.Results.at(seat).Points.at(0) / PointsPerOutput}, false);
    }

    void Save(const std::string& folder) const override {
        for (std::size_t round = 0; round < nets_.size(); ++round) nets_[round].Save(PathIn(folder, round));
    }
    void Load(const std::string& folder) override {
        std::vector<nn::NeuralNet> nets = nets_;
        for (std::size_t round = 0; round < nets.size(); ++round) nets[round].Load(PathIn(folder, round));
        nets_ = std::move(nets);
    }

private:
    static constexpr int hiddenCells = 40;

    std::string PathIn(const std::string& folder, std::size_t round) const {
        return NameFor(folder, "weights", numPlayers_, std::to_string(round) + "_" + std::to_string(hiddenCells));
    }

    int numPlayers_;
    std::vector<nn::NeuralNet> nets_;
};

}  // namespace

std::unique_ptr<PositionNetwork> PositionNetwork::Create(NetworkType type, const Game& game,
                                                         SubtractiveRandom& random) {
    switch (type) {
    case NetworkType::Simple: return std::make_unique<SimpleNetwork>(game, random);
    case NetworkType::Combo: return std::make_unique<ComboNetwork>(game, random);
    case NetworkType::Unified: return std::make_unique<UnifiedNetwork>(game, random);
    }
    throw std::invalid_argument("No such network");
}

}  // namespace ulvar
