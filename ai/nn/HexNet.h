#pragma once

#include "ai/nn/HexLayer.h"
#include "ai/nn/NeuralNet.h"

namespace ulvar::nn {

/// A net that looks at a game on a board of hexes and tells three things: how promising each move is, how many points
/// each player will make, and which hexes each player will hold.
///
/// Some layers that look at the board come first. What they find at each hex rates the moves that choose this hex, and
/// says who will hold it. All of it together, with the inputs that belong to no hex, goes into a plain net, whose
/// outputs are the scores and whose last hidden layer rates the other moves.
///
/// As with any net, the weights serve any number of users, who bring their own cells.
class HexNet {
public:
    struct Plan {
        int Width = 0;
        int Height = 0;
        HexGrid::Rows Rows = HexGrid::Rows::Slanted;
        /// The cells that are part of the game, in the order of their inputs.
        std::vector<int> HexesInPlay;
        /// The first one takes yes and no for inputs if it is convolutional.
        std::vector<HexLayerType> Layers;
        int Channels = 0;
        /// Whether the last layer, and one in the middle, know about the whole board.
        bool Pooling = false;
        bool Sparse = true;
        /// Of the plain net, each with its constant cell.
        std::vector<int> HiddenLayerSizes;
        float LearningRate = 0;

        int InputsPerHex = 0;
        int OtherInputs = 0;

        int Players = 0;
        int ScoresPerPlayer = 0;
        /// How many things there are that each player may have or not have at each hex.
        int MapsPerPlayer = 0;
        /// The first moves choose a cell: there is one for each.
        int Moves = 0;
        /// What a score of 1 stands for.
        float PointsPerScore = 1;
    };

    struct Cells {
        std::vector<HexLayer::Cells> Layers;
        NeuralNet::Cells Scores;
        /// The greater, the better.
        std::vector<float> MoveRatings;
        /// For each player and thing a row with a probability for each cell in play.
        Table Maps;

        std::vector<float> MoveErrors;
        Table MapErrors;
    };

    /// What a position should have told.
    struct Lesson {
        /// The moves that were possible. Less than two teach nothing.
        std::vector<int> Moves;
        /// How good each of them is, as probabilities. If empty, the first one is all that counts.
        std::vector<float> MoveProbabilities;
        /// For each player the scores, then the maps with a value for each hex in play.
        std::vector<float> Targets;
    };
    /// Squared errors: the mean for each kind, but the sum over all moves.
    struct Errors {
        float Moves = 0;
        float FirstScores = 0;
        float OtherScores = 0;
        float Maps = 0;
    };

    /// The same random numbers make the same net.
    HexNet(Plan plan, SubtractiveRandom& random);

    const Plan& GetPlan() const { return plan_; }
    int NumInputs() const;
    int NumCells() const { return grid_->NumCells(); }
    Cells CreateCells() const;

    /// The inputs are those of each hex in play, then the others. Layers before `firstLayer` keep what they found in an
    /// earlier run.
    void Run(Cells& cells, std::span<const float> inputs, Workers* workers = nullptr, int firstLayer = 0) const;

    // Learning from the position that was run last

    /// Sets the errors of all that the net tells, and changes no weight.
    Errors FindErrors(Cells& cells, const Lesson& lesson) const;
    /// What learning makes smaller: a sum of all errors, each by its weight.
    double LossOf(const Cells& cells, const Lesson& lesson) const;
    /// Leads the errors back through the net, down to its inputs, without learning.
    void PassBackErrors(Cells& cells, const Lesson& lesson);
    Errors Train(Cells& cells, const Lesson& lesson);
    /// Learns from a game that is going on. The first move of the lesson was made, with the probability
    /// `shareOfMove`, and turned out to be worth so many points more than expected.
    Errors TrainActorCritic(Cells& cells, const Lesson& lesson, float advantage, float shareOfMove);

    void Save(const std::string& path) const;
    void Load(const std::string& path, const EmbeddedFiles* embedded = nullptr);

    HexLayer& Layer(int layer) { return *layers_.at(static_cast<std::size_t>(layer)); }
    NeuralNet& ScoreNet() { return scoreNet_; }

private:
    bool IsOfCell(int move) const { return move < NumCells(); }
    int LastHidden() const { return scoreNet_.NumLayers() - 2; }
    void RateMoves(Cells& cells) const;
    void DrawMaps(Cells& cells) const;
    Errors FindScoreErrors(Cells& cells, const Lesson& lesson) const;
    void PassBack(Cells& cells, std::span<const int> ratedMoves, bool withMaps, bool learn);
    void PassBackThroughScoreNet(Cells& cells, std::span<const int> ratedMoves, bool learn);
    void PassBackToBoard(Cells& cells, std::span<const int> ratedMoves, bool withMaps) const;
    void LearnMoves(const Cells& cells, std::span<const int> ratedMoves);
    void LearnMaps(const Cells& cells);
    void ForEachLine(const std::function<void(const WeightLine&)>& visit);

    Plan plan_;
    std::shared_ptr<const HexGrid> grid_;
    std::vector<std::unique_ptr<HexLayer>> layers_;
    /// From the last layer's channels to the moves that choose the cell.
    Weights toCellMoves_;
    /// A row for each other move, from the last hidden layer of the plain net.
    Weights toOtherMoves_;
    /// A row for each map, from the last layer's channels.
    Weights toMaps_;
    Weights mapConstants_;
    NeuralNet scoreNet_;
};

}  // namespace ulvar::nn
