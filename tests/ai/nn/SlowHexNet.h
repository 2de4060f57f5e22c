/*
 * Computes scores, maps of the board and move ratings with plain loops, and from them the loss of
 * a lesson. Run sends the inputs through the layers of the plan and then on to the three results.
 * On the way the steps take their weights from one shared place in the list, which moves on with
 * each number. So the order of the takes is the layout of the file, and swapping two of them gives
 * both the wrong weights. Loss reads what the last Run left behind, so Run comes first.
 */
#pragma once

#include "ai/nn/HexNet.h"

#include <cmath>

namespace ulvar::nn {

/// A hex net once more, as plainly as can be and in double precision, to see what a change of one weight brings. It
/// reads the weights in the order of their file.
class SlowHexNet {
public:
    std::vector<double> weights;
    /// Whether learning changes the weight only once for each example. The others gain momentum on the way.
    std::vector<bool> changesOnce;

    using Rows = std::vector<std::vector<double>>;
    std::vector<double> moveRatings;
    std::vector<double> scores;
    // One row for each map, player after player, with a number for each cell. Cells out of play
    // keep 0.
    Rows maps;

    // Members are set in the order of their declaration: changesOnce asks the filled weights for
    // their size, and the grid reads the stored plan, as both parameters have been moved from by
    // then.
    SlowHexNet(HexNet::Plan plan, std::vector<double> weightsInFile)
        : weights(std::move(weightsInFile)),
          changesOnce(weights.size()),
          plan_(std::move(plan)),
          grid_(plan_.Width, plan_.Height, plan_.Rows) {}

    void Run(std::span<const float> inputs) {
        // Skips two numbers and one for each hidden layer, then three more before each layer. With
        // two hidden layers, the first weight taken is number 2 + 2 + 3 = 7, counted from 0.
        next_ = 2 + plan_.HiddenLayerSizes.size();
        const std::size_t perHex = static_cast<std::size_t>(plan_.InputsPerHex);
        const std::vector<double> others(inputs.end() - plan_.OtherInputs, inputs.end());
        Rows board(Size(grid_.NumCells()), std::vector<double>(perHex));
        for (std::size_t i = 0; i < plan_.HexesInPlay.size(); ++i)
            for (std::size_t c = 0; c < perHex; ++c) board[Size(plan_.HexesInPlay[i])][c] = inputs[i * perHex + c];
        for (std::size_t i = 0; i < plan_.Layers.size(); ++i) {
            next_ += 3;
            // The last layer pools and, with more than two layers, one in the middle as well: of
            // five layers the second, as 5 / 2 = 2, and the fifth. A convolutional layer does not
            // pool even there.
            const bool pools = plan_.Pooling && (i + 1 == plan_.Layers.size() ||
                                                 (plan_.Layers.size() > 2 && i + 1 == plan_.Layers.size() / 2));
            board = plan_.Layers[i] == HexLayerType::Convolutional ? Convolve(board, others, i == 0)
                    : plan_.Layers[i] == HexLayerType::Residual    ? AddResidual(board, pools)
                                                                   : MixMobile(board, pools);
        }
        ScoreAndRate(board, others);
    }

    /// What learning makes smaller.
    double Loss(const HexNet::Lesson& lesson) const {
        double loss = 0;
        const std::size_t numHexes = plan_.HexesInPlay.size();
        const double mapWeight = 0.6 / static_cast<double>(numHexes * maps.size());
        // The targets stand in one row: for each player first the scores, then each map hex by
        // hex. So target runs on through both inner loops, while scores and maps have counters of
        // their own.
        for (std::size_t player = 0, target = 0, map = 0; player < Size(plan_.Players); ++player) {
            for (std::size_t i = 0; i < Size(plan_.ScoresPerPlayer); ++i, ++target) {
                const double miss = lesson.Targets[target] - scores[player * Size(plan_.ScoresPerPlayer) + i];
                loss += miss * miss * (i == 0 ? 1 : 0.025);
            }
            for (int i = 0; i < plan_.MapsPerPlayer; ++i, ++map)
                for (int hex : plan_.HexesInPlay) {
                    const double wanted = lesson.Targets[target++];
                    const double drawn = maps[map][Size(hex)];
                    loss -= 2 * mapWeight * (wanted * std::log(drawn) + (1 - wanted) * std::log(1 - drawn));
                }
        }
        // A softmax over the moves of the lesson alone, so the ratings of other moves have no part
        // in it. Two moves rated alike, with probabilities that add up to 1, cost 8 * ln 2, about
        // 5.55.
        double sum = 0;
        for (int move : lesson.Moves) sum += std::exp(moveRatings[Size(move)]);
        for (std::size_t i = 0; i < lesson.Moves.size(); ++i)
            loss -= 8 * lesson.MoveProbabilities[i] * (moveRatings[Size(lesson.Moves[i])] - std::log(sum));
        return loss;
    }

private:
    static std::size_t Size(int count) { return static_cast<std::size_t>(count); }

    // Reads one weight and moves on. On a grid of a single cell no weight is shared between cells,
    // so there each one counts as changing once.
    double Take(bool once = false) {
        changesOnce[next_] = once || grid_.NumCells() == 1;
        return weights.at(next_++);
    }
    /// Rows of numbers that stand one behind the other, or interleaved with others.
    Rows TakeRows(std::size_t rows, std::size_t columns, bool once = false) {
        Rows taken(rows, std::vector<double>(columns));
        for (auto& row : taken)
            for (double& number : row) number = Take(once);
        return taken;
    }
    /// Pairs, of which the first ones and the second ones belong together.
    std::pair<Rows, Rows> TakePairs(std::size_t rows, std::size_t columns, bool once = false) {
        std::pair taken{Rows(rows, std::vector<double>(columns)), Rows(rows, std::vector<double>(columns))};
        // The two stand in turns: a, b, c, d for one row of two columns become {a, c} and {b, d}.
        for (std::size_t i = 0; i < rows; ++i)
            for (std::size_t j = 0; j < columns; ++j) {
                taken.first[i][j] = Take(once);
                taken.second[i][j] = Take(once);
            }
        return taken;
    }

    /// Each input spreads to the cell and its neighbours.
    void Spread(const Rows& from, const Rows& filter, Rows& to) const {
        const std::size_t numChannels = from[0].size();
        // The place is seen from the cell that gives, and a negative target is skipped. Each row
        // of the filter belongs to one place and one input channel: of 8 channels, channel 3 at
        // place 2 has row 2 * 8 + 3 = 19. Sums are added to what the output holds, so the starts
        // must be in it before.
        for (int cell = 0; cell < grid_.NumCells(); ++cell)
            for (std::size_t place = 0; place < HexGrid::NumPlaces; ++place)
                if (const int target = grid_.CellsAt(cell)[place]; target >= 0)
                    for (std::size_t c = 0; c < numChannels; ++c)
                        for (std::size_t out = 0; out < to[0].size(); ++out)
                            to[Size(target)][out] += from[Size(cell)][c] * filter[place * numChannels + c][out];
    }
    static void CutOff(Rows& board) {
        for (auto& cell : board)
            for (double& value : cell) value = std::max(0.0, value);
    }
    Rows Filled(const std::vector<double>& start) const { return Rows(Size(grid_.NumCells()), start); }

    Rows Convolve(const Rows& inputs, const std::vector<double>& others, bool isFirst) {
        const Rows filter = TakeRows(HexGrid::NumPlaces * inputs[0].size(), Size(plan_.Channels));
        std::vector<double> start = TakeRows(1, Size(plan_.Channels), true)[0];
        for (double& value : start)
            for (double other : others) {
                // Taken in every convolutional layer, even where it has no effect, because it
                // fills a place in the file. In the first layer an input above 0.5 adds the whole
                // weight, not a share of it.
                const double weight = Take(true);
                if (isFirst && other > 0.5) value += weight;
            }
        Rows outputs = Filled(start);
        Spread(inputs, filter, outputs);
        CutOff(outputs);
        return outputs;
    }

    void Pool(const Rows& middle, Rows& outputs) {
        std::vector<double> pooled(2 * middle[0].size());
        for (const auto& cell : middle)
            for (std::size_t c = 0; c < cell.size(); ++c) {
                pooled[c] += cell[c] / static_cast<double>(middle.size());
                // The greatest values begin at 0, which changes nothing, as both callers cut off
                // the middle at 0 before.
                pooled[cell.size() + c] = std::max(pooled[cell.size() + c], cell[c]);
            }
        const Rows effects = TakeRows(pooled.size(), middle[0].size(), true);
        for (auto& cell : outputs)
            for (std::size_t i = 0; i < pooled.size(); ++i)
                for (std::size_t c = 0; c < cell.size(); ++c) cell[c] += pooled[i] * effects[i][c];
    }

    // The inputs are added after the cut, so no output falls below its input. The number of
    // channels has to stay the same for that.
    Rows AddResidual(const Rows& inputs, bool pools) {
        const std::size_t numChannels = inputs[0].size();
        const auto [toMiddle, toOutput] = TakePairs(HexGrid::NumPlaces * numChannels, numChannels);
        const auto [startOfMiddle, startOfOutput] = TakePairs(1, numChannels, true);
        Rows middle = Filled(startOfMiddle[0]);
        Spread(inputs, toMiddle, middle);
        CutOff(middle);
        Rows outputs = Filled(startOfOutput[0]);
        Spread(middle, toOutput, outputs);
        if (pools) Pool(middle, outputs);
        CutOff(outputs);
        for (std::size_t cell = 0; cell < inputs.size(); ++cell)
            for (std::size_t c = 0; c < numChannels; ++c) outputs[cell][c] += inputs[cell][c];
        return outputs;
    }

    Rows MixMobile(const Rows& inputs, bool pools) {
        const std::size_t numChannels = inputs[0].size();
        const Rows toMiddle = TakeRows(HexGrid::NumPlaces, numChannels);
        const Rows toOutput = TakeRows(numChannels, numChannels);
        const auto [startOfMiddle, startOfOutput] = TakePairs(1, numChannels, true);
        // Writes one weight for each place and channel as a full filter, with zeros wherever input
        // and output channel differ, so that Spread serves here too.
        Rows filter(HexGrid::NumPlaces * numChannels, std::vector<double>(numChannels));
        for (std::size_t place = 0; place < HexGrid::NumPlaces; ++place)
            for (std::size_t c = 0; c < numChannels; ++c) filter[place * numChannels + c][c] = toMiddle[place][c];
        Rows middle = Filled(startOfMiddle[0]);
        Spread(inputs, filter, middle);
        CutOff(middle);
        Rows outputs = Filled(startOfOutput[0]);
        for (std::size_t cell = 0; cell < inputs.size(); ++cell)
            for (std::size_t c = 0; c < numChannels; ++c)
                for (std::size_t out = 0; out < numChannels; ++out)
                    outputs[cell][out] += middle[cell][c] * toOutput[c][out];
        if (pools) Pool(middle, outputs);
        CutOff(outputs);
        return outputs;
    }

    void ScoreAndRate(const Rows& board, const std::vector<double>& others) {
        std::vector<double> values{1};
        for (int hex : plan_.HexesInPlay) values.insert(values.end(), board[Size(hex)].begin(), board[Size(hex)].end());
        values.insert(values.end(), others.begin(), others.end());
        std::vector<int> sizes = plan_.HiddenLayerSizes;
        sizes.push_back(plan_.Players * plan_.ScoresPerPlayer);
        std::vector<double> lastHidden;
        for (const int& size : sizes) {
            lastHidden = values;
            std::vector<double> sums(Size(size));
            // All weights of the first value come first, one for each sum, then those of the
            // second value.
            for (double value : values)
                for (double& sum : sums) sum += value * Take(true);
            values = sums;
            // Compares addresses, since two layers may have the same size. The last layer keeps
            // its plain sums, and lastHidden keeps what went into it for the moves further down.
            if (&size == &sizes.back()) break;
            for (double& value : values) value = value > 0 ? value : 0.05 * value;
            // The constant 1 takes the place of the first sum, so the weights that lead there are
            // read without effect, and a layer of 32 has 31 numbers of its own.
            values[0] = 1;
        }
        scores = values;

        maps.assign(Size(plan_.Players * plan_.MapsPerPlayer), std::vector<double>(board.size()));
        std::vector<double> toCells(Size(plan_.Channels));
        for (std::size_t map = 0; map < maps.size(); ++map) {
            const double start = Take(true);
            std::vector<double> toMap;
            for (double& toCell : toCells) {
                // The weights that rate cells stand in turns with those of the first map, so they
                // have to be picked up here, long before their use.
                if (map == 0) toCell = Take();
                toMap.push_back(Take());
            }
            for (int hex : plan_.HexesInPlay) {
                double sum = start;
                for (std::size_t c = 0; c < toMap.size(); ++c) sum += toMap[c] * board[Size(hex)][c];
                maps[map][Size(hex)] = 1 / (1 + std::exp(-sum));
            }
        }
        moveRatings.assign(Size(plan_.Moves), 0);
        // Moves numbered below the count of cells share one set of weights and look at their own
        // cell. Each later move has weights of its own for the last hidden values.
        for (std::size_t move = 0; move < moveRatings.size(); ++move)
            if (move < board.size())
                for (std::size_t c = 0; c < toCells.size(); ++c) moveRatings[move] += toCells[c] * board[move][c];
            else
                for (double value : lastHidden) moveRatings[move] += value * Take(true);
    }

    HexNet::Plan plan_;
    HexGrid grid_;
    // Where Take reads next. Run sets it back, so the weights may be changed between two runs.
    std::size_t next_ = 0;
};

}  // namespace ulvar::nn
