#pragma once

#include "ai/nn/Squashing.h"
#include "ai/nn/WeightFile.h"
#include "ai/nn/Weights.h"
#include "ai/nn/Workers.h"

#include <optional>

namespace ulvar::nn {

/// A net that learns from examples which outputs belong to which inputs.
///
/// Its cells lie in layers, from the inputs to the outputs, and each cell feeds all cells of the next layer through a
/// weight of its own. The first cell of every layer but the last is always 1: what leaves it helps or hinders the next
/// cells whatever the inputs are.
///
/// To learn, the net compares its outputs with what they should have been. These errors are led back through the layers
/// to everything that had a part in them, and each weight changes a little in the direction that makes them smaller.
///
/// The weights can serve any number of users at a time, as each brings cells of its own. Only learning changes them.
///
///     NeuralNet::Cells cells = net.CreateCells();
///     net.SetInputs(cells, inputs);
///     net.Run(cells);
///     use(cells.Outputs());
class NeuralNet {
public:
    struct Plan {
        /// How many cells each layer has, the constant one included.
        std::vector<int> LayerSizes;
        /// For each layer. That of the inputs does not count.
        std::vector<Squashing> Squashings;
        /// For the weights behind each layer but the last.
        std::vector<float> LearningRates;
        /// Whether inputs of 0 are skipped. The outputs are the same, but faster where many are 0.
        bool Sparse = false;
    };

    /// For each layer what its cells hold.
    struct Cells {
        std::vector<std::vector<float>> Values;
        /// How much greater each value should have been.
        std::vector<std::vector<float>> Errors;

        std::span<const float> Outputs() const { return Values.back(); }
        std::span<float> OutputErrors() { return Errors.back(); }
    };

    /// The same random numbers make the same net.
    NeuralNet(Plan plan, SubtractiveRandom& random);

    void SetSquashing(int output, Squashing squashing) { outputSquashings_.at(std::size_t(output)) = squashing; }

    int NumLayers() const { return static_cast<int>(plan_.LayerSizes.size()); }
    int LayerSize(int layer) const { return plan_.LayerSizes.at(static_cast<std::size_t>(layer)); }
    /// The weight from a cell of a layer to a cell of the next.
    float& WeightBetween(int layer, int from, int to) {
        return weights_.at(static_cast<std::size_t>(layer))[from][static_cast<std::size_t>(to)];
    }
    Cells CreateCells() const;

    /// Sets the first inputs and leaves the others. Returns whether any of them changed.
    bool SetInputs(Cells& cells, std::span<const float> inputs) const;
    /// Works out the outputs. If only some are wanted, the others stay as they are.
    void Run(Cells& cells, Workers* workers = nullptr,
             const std::optional<std::vector<int>>& onlyOutputs = std::nullopt) const;
    /// The outputs as probabilities of those that are allowed. The higher the temperature, the more alike they are.
    std::vector<float> Probabilities(const Cells& cells, const std::vector<bool>& allowed, float temperature) const;

    // Learning, step by step: after a run the caller sets the errors of the outputs.

    /// Works out the errors of a layer from those of the next one. Layers count from the inputs, which are layer 0.
    void FindErrors(Cells& cells, int layer) const;
    void FindHiddenErrors(Cells& cells) const;
    void Learn(const Cells& cells);
    /// Learning from several examples at once: collect each of them, then learn.
    void Collect(const Cells& cells);
    void LearnCollected();
    /// All steps in one, up to learning or collecting.
    void LearnFromOutputErrors(Cells& cells, bool collect);

    // Learning from an example in one go. Where `collect` is set, nothing changes until LearnCollected. These return
    // the targets less the outputs.

    /// The first `numMoves` outputs rate moves. Those listed in `moves` compete with each other, and their targets are
    /// probabilities; the other ones learn nothing. Errors count as much as `errorWeights` says, if given.
    std::vector<float> Train(Cells& cells, std::span<const float> inputs, std::vector<float> targets, bool collect,
                             std::span<const float> errorWeights = {}, int numMoves = 0,
                             std::span<const int> moves = {});
    /// As above, but the outputs that rate moves stand behind the others, of which there are as many as error weights.
    /// Returns squares.
    std::vector<float> TrainMovesAfter(Cells& cells, std::span<const float> inputs, std::vector<float> targets,
                                       bool collect, std::span<const float> errorWeights, std::span<const int> moves,
                                       std::span<const float> moveProbabilities, float moveWeight);

    void Save(const std::string& path) const;
    void Load(const std::string& path, const EmbeddedFiles* embedded = nullptr);
    void ForEachLine(const std::function<void(const WeightLine&)>& visit);

private:
    Squashing SquashingOf(int layer, int cell) const;
    std::vector<float> ValuesOf(int layer, std::span<const float> inputs, Workers* workers) const;

    Plan plan_;
    std::vector<Squashing> outputSquashings_;
    /// From each layer to the next.
    std::vector<Weights> weights_;
};

/// How likely each of the listed options is, if a greater rating makes it more likely.
std::vector<float> ProbabilitiesOf(std::span<const float> ratings, std::span<const int> options);

}  // namespace ulvar::nn
