#pragma once

#include "ai/nn/NeuralNet.h"

namespace ulvar::nn {

/// Two nets for games of several players. The first looks at one player after the other, always with the same weights;
/// the second looks at what the first made of each of them, and at the rest of the game.
class ComboNet {
public:
    struct Plan {
        int Players = 0;
        int InputsPerPlayer = 0;
        int HiddenCellsPerPlayer = 0;
        int OutputsPerPlayer = 0;
        int OtherInputs = 0;
        int HiddenCells = 0;
        int Outputs = 0;
        Squashing OutputSquashing = Squashing::Linear;
        float LearningRate = 0;
        bool Sparse = false;
        /// The mean squared error that earlier training had reached.
        float MeanSquaredError = 0;
    };
    struct Cells {
        NeuralNet::Cells Player;
        NeuralNet::Cells Game;
    };

    ComboNet(const Plan& plan, SubtractiveRandom& random);

    Cells CreateCells() const { return {playerNet_.CreateCells(), gameNet_.CreateCells()}; }

    /// The results are the outputs of `cells.Game`.
    void Run(Cells& cells, const std::vector<std::vector<float>>& playerInputs, std::span<const float> otherInputs,
             const std::optional<std::vector<int>>& onlyOutputs = std::nullopt) const;

    /// Learns from the example that was run last, and returns the targets less the outputs.
    std::vector<float> Train(Cells& cells, const std::vector<std::vector<float>>& playerInputs,
                             std::vector<float> targets, bool skipPlayerNet, bool collect);
    void LearnCollected();

    /// Over the last ten thousand examples or so.
    float MeanSquaredError() const { return meanSquaredError_; }

    void Save(const std::string& playerPath, const std::string& gamePath, bool skipPlayerNet) const;
    void Load(const std::string& playerPath, const std::string& gamePath, const EmbeddedFiles* embedded = nullptr);

private:
    Plan plan_;
    NeuralNet playerNet_;
    NeuralNet gameNet_;
    float meanSquaredError_;
};

}  // namespace ulvar::nn
