/*
 * Runs and trains a fully connected net whose layers are joined by one block of weights per gap:
 * weights_[n] leads from layer n to layer n + 1. Values go forwards through SetInputs and Run,
 * errors go backwards through FindHiddenErrors, and only then do Learn or Collect combine the two.
 * Values and errors live in the caller's cells, so a learning step needs the cells of the run it
 * learns from. Train and TrainMovesAfter go through the whole sequence for one example.
 */
#include "ai/nn/NeuralNet.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace ulvar::nn {

NeuralNet::NeuralNet(Plan plan, SubtractiveRandom& random) : plan_(std::move(plan)) {
    const std::size_t last = plan_.LayerSizes.size() - 1;
    // Sizes {4, 3, 2} need three squashings and two learning rates. Without any layers, last wraps
    // around to a huge number, but the first test throws before it is used.
    if (plan_.LayerSizes.size() < 2 || plan_.Squashings.size() != last + 1 || plan_.LearningRates.size() != last)
        throw std::invalid_argument("A net needs two layers or more, and settings for each");
    outputSquashings_.assign(static_cast<std::size_t>(plan_.LayerSizes.back()), plan_.Squashings.back());
    for (std::size_t layer = 0; layer < last; ++layer) {
        const int size = plan_.LayerSizes[layer];
        Weights& weights = weights_.emplace_back(size, plan_.LayerSizes[layer + 1]);
        // The more cells feed the next layer, the smaller their weights start, which keeps the
        // sums in a similar range: 50 cells give sqrt(2 / 50) = 0.2. Row 0 belongs to the constant
        // cell and gets no random weights.
        const auto deviation = static_cast<float>(std::sqrt(2.0 / size));
        for (int cell = 1; cell < size; ++cell)
            for (float& weight : weights[cell]) weight = DrawWeight(deviation, random);
    }
}

NeuralNet::Cells NeuralNet::CreateCells() const {
    Cells cells;
    for (int size : plan_.LayerSizes) {
        cells.Values.emplace_back(size);
        cells.Errors.emplace_back(size);
        // The count includes the layer just added, so this holds for each layer but the last,
        // whose cell 0 is an ordinary output.
        if (cells.Values.size() < plan_.LayerSizes.size()) cells.Values.back().at(0) = 1;
    }
    return cells;
}

bool NeuralNet::SetInputs(Cells& cells, std::span<const float> inputs) const {
    std::vector<float>& values = cells.Values.front();
    // Cell 0 is the constant, so a layer of 5 cells takes 4 inputs at most. They are stored from
    // cell 1 on.
    if (inputs.size() >= values.size()) throw std::invalid_argument("More inputs than the net has");
    const bool isSame = std::equal(inputs.begin(), inputs.end(), values.begin() + 1);
    std::copy(inputs.begin(), inputs.end(), values.begin() + 1);
    return !isSame;
}

// Outputs can each have a squashing of their own, set by SetSquashing; the cells of other layers
// share one.
Squashing NeuralNet::SquashingOf(int layer, int cell) const {
    return layer + 1 == NumLayers() ? outputSquashings_[static_cast<std::size_t>(cell)]
                                    : plan_.Squashings[static_cast<std::size_t>(layer)];
}

std::vector<float> NeuralNet::ValuesOf(int layer, std::span<const float> inputs, Workers* workers) const {
    // Threads take longer to wake up than to add up a few numbers.
    constexpr int fewInputs = 100;
    const Weights& weights = weights_[static_cast<std::size_t>(layer - 1)];
    std::vector<float> values(static_cast<std::size_t>(weights.Columns()));
    // Each call handles a range of columns, which are the cells of the new layer, and goes through
    // all inputs for it. Ranges therefore never write to the same sum, and threads need no lock.
    const auto addUp = [&](int begin, int end) {
        const auto first = static_cast<std::size_t>(begin);
        const std::size_t count = static_cast<std::size_t>(end) - first;
        const std::span<float> sums = std::span(values).subspan(first, count);
        for (int i = 0; float input : inputs) {
            // Counted before the skip below, so that the row still fits the input after a 0 was
            // left out.
            const int row = i++;
            if (plan_.Sparse && input == 0) continue;
            AddScaled(sums, input, weights[row].subspan(first, count));
        }
        for (int cell = begin; float& value : sums) value = Squash(SquashingOf(layer, cell++), value);
    };
    // 100 rows are still added up without workers, 101 are shared out.
    Share(weights.Rows() > fewInputs ? workers : nullptr, weights.Columns(), "Exception in NeuralNet::refreshLayer:\n",
          addUp);
    return values;
}

void NeuralNet::Run(Cells& cells, Workers* workers, const std::optional<std::vector<int>>& onlyOutputs) const {
    const int last = NumLayers() - 1;
    for (int layer = 1; layer < last; ++layer) {
        std::vector<float>& values = cells.Values[static_cast<std::size_t>(layer)];
        values = ValuesOf(layer, cells.Values[static_cast<std::size_t>(layer - 1)], workers);
        // ValuesOf fills cell 0 like any other, so the constant has to be put back before the next
        // layer reads it.
        values[0] = 1;
    }
    // The whole last layer is worked out in either case; the list only decides which results reach
    // the cells. An index outside the layer throws.
    std::vector<float> outputs = ValuesOf(last, cells.Values[static_cast<std::size_t>(last - 1)], workers);
    if (!onlyOutputs) {
        // This replaces the storage, so a span taken from Outputs() before the run must not be
        // used after it.
        cells.Values.back() = std::move(outputs);
        return;
    }
    for (int output : *onlyOutputs) {
        const auto i = static_cast<std::size_t>(output);
        cells.Values.back().at(i) = outputs.at(i);
    }
}

// Each allowed output counts as exp(output / temperature), divided by the sum of all; the others
// stay at 0. Outputs 2 and 0 give about 0.88 and 0.12 at temperature 1, but 0.73 and 0.27 at 2. At
// least one output must be allowed and the temperature must not be 0, as both end up in a
// division.
std::vector<float> NeuralNet::Probabilities(const Cells& cells, const std::vector<bool>& allowed,
                                            float temperature) const {
    const std::span<const float> outputs = cells.Outputs();
    std::vector<float> probabilities(outputs.size());
    const auto addUp = [&](float zero) {
        float sum = 0;
        for (std::size_t i = 0; i < outputs.size(); ++i) {
            if (allowed.at(i))
                probabilities[i] = static_cast<float>(std::exp(static_cast<double>((outputs[i] - zero) / temperature)));
            sum += probabilities[i];
        }
        return sum;
    };
    float sum = addUp(0);
    // A float overflows from about exp(89) on. Outputs 100 and 99 at temperature 1 do so, but
    // measured from the best they become 1 and 0.37, which gives 0.73 and 0.27.
    if (!std::isfinite(sum)) {
        // Only differences count, so the best output can be the zero that keeps the others small.
        float best = std::numeric_limits<float>::lowest();
        // A forbidden output must not be the zero: if it lay far above the allowed ones, they
        // would all shrink to 0.
        for (std::size_t i = 0; i < outputs.size(); ++i)
            if (allowed[i]) best = std::max(best, outputs[i]);
        sum = addUp(best);
    }
    for (float& probability : probabilities) probability /= sum;
    return probabilities;
}

// The results stand in the order of the options, and ratings that are not listed have no say. The
// best option always counts as exp(0) = 1, so large ratings cannot overflow. Ratings {1, 3, 2}
// with options {0, 2} give about 0.27 and 0.73.
std::vector<float> ProbabilitiesOf(std::span<const float> ratings, std::span<const int> options) {
    const auto ratingOf = [&](int option) {
        if (option < 0 || option >= static_cast<int>(ratings.size())) throw std::out_of_range("No such option");
        return ratings[static_cast<std::size_t>(option)];
    };
    if (options.empty()) return {};
    const float best = ratingOf(*std::ranges::max_element(options, {}, ratingOf));
    std::vector<float> probabilities;
    float sum = 0;
    for (int option : options) {
        probabilities.push_back(static_cast<float>(std::exp(static_cast<double>(ratingOf(option) - best))));
        sum += probabilities.back();
    }
    for (float& probability : probabilities) probability /= sum;
    return probabilities;
}

// Needs the finished errors of the next layer, so the last layer is not a valid argument. The
// constant cell gets no error, as nothing before it can change it, and the inputs have no
// squashing whose slope would count. SlopeAt is given the value after squashing, the only one the
// cells keep.
void NeuralNet::FindErrors(Cells& cells, int layer) const {
    const auto l = static_cast<std::size_t>(layer);
    std::vector<float>& errors = cells.Errors[l];
    weights_[l].SumRows(cells.Errors[l + 1], errors);
    errors[0] = 0;
    if (layer == 0) return;
    for (std::size_t cell = 1; cell < errors.size(); ++cell)
        errors[cell] *= SlopeAt(plan_.Squashings[l], cells.Values[l][cell]);
}

// Goes backwards because each layer needs the errors of the one behind it: with four layers, first
// 2, then 1. Learning needs no errors for the inputs; whoever wants them calls FindErrors for
// layer 0.
void NeuralNet::FindHiddenErrors(Cells& cells) const {
    for (int layer = NumLayers() - 2; layer > 0; --layer) FindErrors(cells, layer);
}

void NeuralNet::Learn(const Cells& cells) {
    for (std::size_t layer = 0; layer < weights_.size(); ++layer)
        for (int cell = 0; float value : cells.Values[layer])
            weights_[layer].Learn(cell++, cells.Errors[layer + 1], value, plan_.LearningRates[layer]);
}

void NeuralNet::Collect(const Cells& cells) {
    for (std::size_t layer = 0; layer < weights_.size(); ++layer)
        for (int cell = 0; float value : cells.Values[layer]) {
            if (value != 0) weights_[layer].Collect(cell, cells.Errors[layer + 1], value);
            ++cell;
        }
}

void NeuralNet::LearnCollected() {
    for (std::size_t layer = 0; layer < weights_.size(); ++layer)
        weights_[layer].LearnCollected(plan_.LearningRates[layer]);
}

// All errors have to be found first, as they are led back through the very weights that Learn
// changes.
void NeuralNet::LearnFromOutputErrors(Cells& cells, bool collect) {
    FindHiddenErrors(cells);
    if (collect)
        Collect(cells);
    else
        Learn(cells);
}

// With numMoves 3, moves {0, 2}, outputs {1, 5, 1, 0.25} and targets {1, 0, 0, 1}, the two moves
// get a probability of 0.5 each, and the errors are {0.5, 0, -0.5, 0.75}. Move 1 is not listed:
// its error stays 0 and its target is returned as given. No move may be listed twice, or its
// answer is subtracted twice. Error weights change the errors but not the returned differences.
std::vector<float> NeuralNet::Train(Cells& cells, std::span<const float> inputs, std::vector<float> targets,
                                    bool collect, std::span<const float> errorWeights, int numMoves,
                                    std::span<const int> moves) {
    SetInputs(cells, inputs);
    Run(cells);
    const std::span<const float> outputs = cells.Outputs();
    const std::span<float> errors = cells.OutputErrors();
    if (targets.size() != outputs.size()) throw std::invalid_argument("One target is needed for each output");
    std::ranges::fill(errors, 0.0f);
    const auto miss = [&](std::size_t output, float answer) {
        targets[output] -= answer;
        errors[output] = targets[output] * (errorWeights.empty() ? 1 : errorWeights[output]);
    };
    const std::vector<float> probabilities = ProbabilitiesOf(outputs, moves);
    for (std::size_t i = 0; i < moves.size(); ++i) miss(static_cast<std::size_t>(moves[i]), probabilities[i]);
    for (auto output = static_cast<std::size_t>(numMoves); output < outputs.size(); ++output)
        miss(output, outputs[output]);
    LearnFromOutputErrors(cells, collect);
    return targets;
}

// The number of error weights marks where the moves begin, so they cannot be left out here. Moves
// count from that point: with 2 error weights, move 3 is output 5. The entries of
// moveProbabilities belong to those of moves in the same position. The returned squares cover the
// targets only, without error weights and without the moves.
std::vector<float> NeuralNet::TrainMovesAfter(Cells& cells, std::span<const float> inputs, std::vector<float> targets,
                                              bool collect, std::span<const float> errorWeights,
                                              std::span<const int> moves, std::span<const float> moveProbabilities,
                                              float moveWeight) {
    SetInputs(cells, inputs);
    Run(cells);
    const std::span<const float> outputs = cells.Outputs();
    const std::span<float> errors = cells.OutputErrors();
    std::ranges::fill(errors, 0.0f);
    const std::size_t numOthers = errorWeights.size();
    const std::vector<float> probabilities = ProbabilitiesOf(outputs.subspan(numOthers), moves);
    for (std::size_t i = 0; i < moves.size(); ++i)
        errors[numOthers + static_cast<std::size_t>(moves[i])] = (moveProbabilities[i] - probabilities[i]) * moveWeight;
    for (std::size_t i = 0; i < numOthers; ++i) {
        targets.at(i) -= outputs[i];
        errors[i] = targets[i] * errorWeights[i];
    }
    LearnFromOutputErrors(cells, collect);
    for (float& target : targets) target *= target;
    return targets;
}

// Save and Load both go through this, so the order of the lines is part of the file format. Sizes
// {3, 4, 2} give 3 lines of 4 weights, then 4 lines of 2.
void NeuralNet::ForEachLine(const std::function<void(const WeightLine&)>& visit) {
    for (Weights& weights : weights_)
        for (int cell = 0; cell < weights.Rows(); ++cell) visit(LineOf(weights[cell]));
}

void NeuralNet::Save(const std::string& path) const {
    // Whoever saves only looks at the weights.
    auto& self = const_cast<NeuralNet&>(*this);
    SaveWeights(path, [&](const auto& visit) { self.ForEachLine(visit); });
}

void NeuralNet::Load(const std::string& path, const EmbeddedFiles* embedded) {
    LoadWeights(
        path, embedded, [&](const auto& visit) { ForEachLine(visit); }, nullptr);
}

}  // namespace ulvar::nn
