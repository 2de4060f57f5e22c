/*
 * Runs a small net once per player and a second net on all their outputs together. Run leaves the
 * state of the game net in the cells and Train builds on it, so Train must follow Run with the
 * same cells and player inputs. Errors flow back from the inputs of the game net into the player
 * net, one player after the other.
 */
#include "ai/nn/ComboNet.h"

#include <algorithm>
#include <cmath>

namespace ulvar::nn {
namespace {

NeuralNet::Plan PlanOf(std::vector<int> layerSizes, Squashing outputs, float learningRate, bool sparse) {
    return {.LayerSizes = std::move(layerSizes),
            .Squashings = {Squashing::Linear, Squashing::LeakyLinRect, outputs},
            .LearningRates = {learningRate, learningRate},
            .Sparse = sparse};
}

/// It learns once for each player, so it learns less each time.
NeuralNet::Plan PlanOfPlayerNet(const ComboNet::Plan& plan) {
    // The extra input is the constant cell. A rate of 0.01 becomes 0.005 with four players.
    return PlanOf({plan.InputsPerPlayer + 1, plan.HiddenCellsPerPlayer, plan.OutputsPerPlayer}, Squashing::Linear,
                  plan.LearningRate / static_cast<float>(std::sqrt(plan.Players)), plan.Sparse);
}

NeuralNet::Plan PlanOfGameNet(const ComboNet::Plan& plan) {
    // Four players with 5 outputs each and 10 other inputs make 31 cells with the constant one.
    return PlanOf({plan.OtherInputs + plan.OutputsPerPlayer * plan.Players + 1, plan.HiddenCells, plan.Outputs},
                  plan.OutputSquashing, plan.LearningRate, plan.Sparse);
}

}  // namespace

ComboNet::ComboNet(const Plan& plan, SubtractiveRandom& random)
    : plan_(plan),
      playerNet_(PlanOfPlayerNet(plan), random),
      gameNet_(PlanOfGameNet(plan), random),
      meanSquaredError_(plan.MeanSquaredError) {}

void ComboNet::Run(Cells& cells, const std::vector<std::vector<float>>& playerInputs,
                   std::span<const float> otherInputs, const std::optional<std::vector<int>>& onlyOutputs) const {
    std::vector<float> inputs;
    for (int player = 0; player < plan_.Players; ++player) {
        playerNet_.SetInputs(cells.Player, playerInputs.at(static_cast<std::size_t>(player)));
        playerNet_.Run(cells.Player);
        // The players share one set of cells, so these outputs must be copied before the next
        // player overwrites them.
        const std::span<const float> outputs = cells.Player.Outputs();
        inputs.insert(inputs.end(), outputs.begin(), outputs.end());
    }
    inputs.insert(inputs.end(), otherInputs.begin(), otherInputs.end());
    gameNet_.SetInputs(cells.Game, inputs);
    gameNet_.Run(cells.Game, nullptr, onlyOutputs);
}

std::vector<float> ComboNet::Train(Cells& cells, const std::vector<std::vector<float>>& playerInputs,
                                   std::vector<float> targets, bool skipPlayerNet, bool collect) {
    const std::span<const float> outputs = cells.Game.Outputs();
    // Missing targets count as 0, and surplus ones are dropped.
    targets.resize(outputs.size());
    float squaredError = 0;
    for (std::size_t i = 0; i < outputs.size(); ++i) {
        // From here on the targets hold errors: a target of 1 with an output of 0.75 leaves 0.25.
        targets[i] -= outputs[i];
        cells.Game.OutputErrors()[i] = targets[i];
        squaredError += targets[i] * targets[i];
    }
    gameNet_.LearnFromOutputErrors(cells.Game, collect);

    if (!skipPlayerNet) {
        gameNet_.FindErrors(cells.Game, 0);
        const std::size_t numOutputs = cells.Player.Outputs().size();
        // Behind the constant cell come the outputs of each player in turn.
        std::span<const float> errors = std::span(cells.Game.Errors.front()).subspan(1);
        for (int player = 0; player < plan_.Players; ++player) {
            playerNet_.SetInputs(cells.Player, playerInputs.at(static_cast<std::size_t>(player)));
            // After Run the shared cells hold only the last player, so each one is run again
            // before its errors are set.
            playerNet_.Run(cells.Player);
            std::ranges::copy(errors.first(numOutputs), cells.Player.OutputErrors().begin());
            errors = errors.subspan(numOutputs);
            playerNet_.LearnFromOutputErrors(cells.Player, collect);
        }
    }
    // A new example counts for one part in 10000: a mean of 0.5 and an example of 1.5 give 0.5001.
    meanSquaredError_ = (squaredError / static_cast<float>(outputs.size()) + meanSquaredError_ * 9999) / 10000;
    return targets;
}

void ComboNet::LearnCollected() {
    gameNet_.LearnCollected();
    playerNet_.LearnCollected();
}

void ComboNet::Save(const std::string& playerPath, const std::string& gamePath, bool skipPlayerNet) const {
    if (!skipPlayerNet) playerNet_.Save(playerPath);
    gameNet_.Save(gamePath);
}

void ComboNet::Load(const std::string& playerPath, const std::string& gamePath, const EmbeddedFiles* embedded) {
    // Both or none.
    NeuralNet playerNet = playerNet_;
    // If either Load throws, playerNet_ is still the old one. The game net must see to itself.
    playerNet.Load(playerPath, embedded);
    gameNet_.Load(gamePath, embedded);
    playerNet_ = std::move(playerNet);
}

}  // namespace ulvar::nn
