/*
 * Checks the plain layered net, the packing of flags, the sharing of work among threads and the
 * combined net for several players. CreateNet builds a net from a seed, SomeInputs makes
 * repeatable inputs, and OutputsFor runs them through fresh cells. Learning is compared with
 * slopes measured on SquaredError, a second calculation in double precision that reads the same
 * weights in the same order. Cell 0 of the input and hidden layers is a constant 1, so a net takes
 * one input fewer than its first size says.
 */
#include "ai/nn/NeuralNet.h"

#include <gmock/gmock.h>

#include "ai/nn/ComboNet.h"
#include "ai/nn/Flags.h"
#include "tests/ai/nn/WeightText.h"

#include <cmath>
#include <locale>
#include <numeric>

namespace ulvar::nn {
namespace {

using testing::ElementsAre;
using testing::FloatNear;
using testing::ThrowsMessage;

constexpr std::array allSquashings{Squashing::Linear,  Squashing::Tanh,     Squashing::FlatTanh,
                                   Squashing::ExtTanh, Squashing::Logistic, Squashing::LeakyLinRect,
                                   Squashing::LinRect};

// There is a squashing for each layer but a rate only for each step between two layers, hence one
// fewer. The last layer is linear. The sizes are moved only in the last statement, after their
// number has been used.
NeuralNet CreateNet(std::vector<int> sizes, Squashing hidden, int seed = 1, bool sparse = true) {
    SubtractiveRandom random(seed);
    std::vector<Squashing> squashings(sizes.size(), hidden);
    squashings.back() = Squashing::Linear;
    std::vector<float> rates(sizes.size() - 1, 0.01f);
    return NeuralNet({std::move(sizes), std::move(squashings), std::move(rates), sparse}, random);
}

// About a third of the inputs are zero, so a sparse net has something to skip; the others lie
// between -1 and 1.
std::vector<float> SomeInputs(int count, int seed) {
    SubtractiveRandom random(seed);
    std::vector<float> inputs;
    for (int i = 0; i < count; ++i)
        inputs.push_back(random.Next(3) == 0 ? 0 : static_cast<float>(random.NextDouble() * 2 - 1));
    return inputs;
}

std::vector<float> OutputsFor(const NeuralNet& net, std::span<const float> inputs) {
    NeuralNet::Cells cells = net.CreateCells();
    net.SetInputs(cells, inputs);
    net.Run(cells);
    return cells.Values.back();
}

TEST(NeuralNet, ComesToTheSameOutputsInEveryWay) {
    // Large enough to give three workers something to share. The 300 cells of the first layer take
    // 299 inputs.
    const std::vector<int> sizes{300, 150, 40, 20};
    const NeuralNet sparse = CreateNet(sizes, Squashing::LeakyLinRect);
    const NeuralNet plain = CreateNet(sizes, Squashing::LeakyLinRect, 1, false);
    Workers workers(3);
    NeuralNet::Cells cells = sparse.CreateCells();
    for (int seed = 1; seed <= 5; ++seed) {
        const std::vector<float> inputs = SomeInputs(299, seed);
        EXPECT_TRUE(sparse.SetInputs(cells, inputs));
        // The result tells whether the inputs changed, so setting the same ones again gives false.
        EXPECT_FALSE(sparse.SetInputs(cells, inputs));
        const float previous = cells.Outputs()[3];
        // Asks for output 2 alone. Output 3 must keep its value from before, while output 2 must
        // already be the full result.
        sparse.Run(cells, nullptr, std::vector{2});
        EXPECT_EQ(cells.Outputs()[3], previous);
        EXPECT_EQ(cells.Outputs()[2], OutputsFor(plain, inputs)[2]);
        sparse.Run(cells, &workers);
        EXPECT_EQ(cells.Values.back(), OutputsFor(sparse, inputs));
        // Skipping zeros and sharing work must not change even the last bit, and neither must
        // using the same cells for several positions.
        EXPECT_EQ(cells.Values.back(), OutputsFor(plain, inputs));
    }
    EXPECT_NE(OutputsFor(CreateNet(sizes, Squashing::LeakyLinRect, 2), SomeInputs(299, 1)),
              OutputsFor(sparse, SomeInputs(299, 1)));
}

TEST(NeuralNet, SquashesSumsAtTheirLimits) {
    struct Case {
        Squashing squashing;
        float sum;
        float output;
    };
    // Worked out in double precision and then rounded, as the expected result must match exactly.
    const auto logisticOf10 = static_cast<float>(1 / (1 + std::exp(-10.0)));
    for (const Case& c :
         {Case{Squashing::Logistic, 0, 0.5f}, Case{Squashing::Logistic, 10, logisticOf10},
          Case{Squashing::Logistic, 10.1f, 1}, Case{Squashing::Logistic, -10.1f, 0}, Case{Squashing::Tanh, 11, 1},
          Case{Squashing::Tanh, -11, -1}, Case{Squashing::FlatTanh, -3, -0.75f}, Case{Squashing::LinRect, 1e-8f, 0},
          Case{Squashing::LeakyLinRect, -2, -0.1f}, Case{Squashing::LeakyLinRect, 2, 2}})
        EXPECT_EQ(Squash(c.squashing, c.sum), c.output) << +c.squashing << " of " << c.sum;
    EXPECT_THAT([] { Squash(static_cast<Squashing>(7), 1); },
                ThrowsMessage<std::invalid_argument>("Unrecognized squashing function!\n"));
}

/// The same net once more, slowly and in double precision.
double Squashed(Squashing squashing, double sum) {
    switch (squashing) {
    case Squashing::Linear: return sum;
    case Squashing::Tanh: return std::tanh(sum);
    case Squashing::FlatTanh: return sum / (1 + std::abs(sum));
    case Squashing::ExtTanh: return 1.7159 * std::tanh(sum * 0.666667);
    case Squashing::Logistic: return 1 / (1 + std::exp(-sum));
    case Squashing::LinRect: return std::max(0.0, sum);
    case Squashing::LeakyLinRect: return sum > 0 ? sum : 0.05 * sum;
    }
    return 0;
}

// Weights are used up in one go: for each cell of a layer, those to the cells of the next. Sizes
// 6, 5, 4, 3 need 30 + 20 + 12 = 62. The inputs must be one fewer than the first size, and there
// must be a target for each output.
double SquaredError(const std::vector<double>& weights, const std::vector<int>& sizes, Squashing hidden,
                    std::span<const float> inputs, std::span<const float> targets) {
    std::vector<double> values{1};
    values.insert(values.end(), inputs.begin(), inputs.end());
    for (std::size_t layer = 1, next = 0; layer < sizes.size(); ++layer) {
        std::vector<double> sums(static_cast<std::size_t>(sizes[layer]));
        for (double value : values)
            for (double& sum : sums) sum += value * weights[next++];
        values = sums;
        // Outputs are neither squashed nor given a constant cell, so the loop ends before both.
        if (layer + 1 == sizes.size()) break;
        for (double& value : values) value = Squashed(hidden, value);
        // Whatever was added up for cell 0 is thrown away. Weights leading into it have no effect,
        // and their wanted change is 0.
        values[0] = 1;
    }
    double error = 0;
    for (std::size_t i = 0; i < values.size(); ++i) error += (targets[i] - values[i]) * (targets[i] - values[i]);
    return error;
}

TEST(NeuralNet, ChangesEachWeightByWhatItContributesToTheError) {
    const std::vector<int> sizes{6, 5, 4, 3};
    const std::vector<float> inputs = SomeInputs(5, 3);
    const std::vector<float> targets{0.7f, -0.4f, 1.2f};
    for (Squashing hidden : allSquashings) {
        NeuralNet net = CreateNet(sizes, hidden, 5);
        const std::vector<double> before = NumbersOf(net);
        NeuralNet::Cells cells = net.CreateCells();
        // One step on a new net, so no part of an earlier step is carried into the change.
        net.Train(cells, inputs, targets, false);
        const std::vector<double> after = NumbersOf(net);
        for (std::size_t i = 0; i < before.size(); ++i) {
            constexpr double step = 1e-4;
            std::vector<double> weights = before;
            weights[i] = before[i] + step;
            const double above = SquaredError(weights, sizes, hidden, inputs, targets);
            weights[i] = before[i] - step;
            const double slope = (above - SquaredError(weights, sizes, hidden, inputs, targets)) / (2 * step);
            // The slope of a squared error has a factor of 2 that learning leaves out. With a
            // target of 1, an output of 0.5 and an input of 1, the slope is -1 and the wanted
            // change 0.5, which is the plain error.
            const double wanted = -slope / 2;
            // The 0.01 by which the change is divided is the rate from CreateNet and has to be
            // kept equal to it.
            EXPECT_NEAR((after[i] - before[i]) / 0.01, wanted, 0.01 * std::abs(wanted) + 1e-5)
                << "weight " << i << " with squashing " << +hidden;
        }
    }
}

TEST(NeuralNet, LearnsFromExamples) {
    constexpr int numExamples = 8;
    const auto totalError = [](const NeuralNet& net) {
        float error = 0;
        for (int i = 0; i < numExamples; ++i)
            for (float output : OutputsFor(net, SomeInputs(9, i)))
                error += (output - static_cast<float>(i % 3)) * (output - static_cast<float>(i % 3));
        return error;
    };
    for (bool collect : {false, true}) {
        NeuralNet net = CreateNet({10, 12, 2}, Squashing::LeakyLinRect);
        NeuralNet::Cells cells = net.CreateCells();
        const float before = totalError(net);
        for (int step = 0; step < 200; ++step) {
            for (int i = 0; i < numExamples; ++i)
                net.Train(cells, SomeInputs(9, i), std::vector(2, static_cast<float>(i % 3)), collect);
            if (collect) net.LearnCollected();
        }
        EXPECT_LT(totalError(net), before / 20);
    }
}

TEST(NeuralNet, LearnsWhichMovesAreGood) {
    // Two plain outputs and three moves, of which the second is not on offer.
    const std::vector<float> inputs{1, -1};
    const std::vector<int> moves{0, 2};
    NeuralNet first = CreateNet({3, 5, 5}, Squashing::Tanh);
    NeuralNet second = first;
    NeuralNet::Cells cells = first.CreateCells();
    for (int step = 0; step < 400; ++step) {
        // Here the three moves come first and the plain outputs behind them. The 9 belongs to the
        // move that is not on offer and must not count, which the next line checks.
        first.Train(cells, inputs, {0.2f, 9, 0.8f, 5, -1}, false, {}, 3, moves);
        EXPECT_EQ(cells.OutputErrors()[1], 0);
        // Here the plain outputs come first and the moves behind them, so move numbers count from
        // output 2 on. The probabilities are given only for the moves on offer.
        second.TrainMovesAfter(cells, inputs, {5, -1}, false, std::vector(2, 1.0f), moves, std::vector{0.2f, 0.8f}, 1);
    }
    first.SetInputs(cells, inputs);
    first.Run(cells);
    EXPECT_THAT(ProbabilitiesOf(cells.Outputs(), moves), ElementsAre(FloatNear(0.2f, 0.02f), FloatNear(0.8f, 0.02f)));
    EXPECT_NEAR(cells.Outputs()[3], 5, 0.05);
    // Moves that are not allowed get 0, and so do the two plain outputs.
    EXPECT_THAT(first.Probabilities(cells, {true, false, true, false, false}, 1),
                ElementsAre(FloatNear(0.2f, 0.02f), 0, FloatNear(0.8f, 0.02f), 0, 0));
    const std::vector<float> outputs = OutputsFor(second, inputs);
    EXPECT_NEAR(outputs[1], -1, 0.05);
    EXPECT_NEAR(ProbabilitiesOf(std::span(outputs).subspan(2), moves)[1], 0.8, 0.02);

    // Ratings beyond what an exponent can hold.
    cells.Values.back() = {900, 900, 2000, -900, 0};
    EXPECT_THAT(first.Probabilities(cells, {true, true, false, true, true}, 1), ElementsAre(0.5f, 0.5f, 0, 0, 0));
}

TEST(NeuralNet, StopsWhenAWeightWouldLeap) {
    Weights weights(1, 40);
    std::vector<float> errors(40, 0.5f);
    // A step is error times input times rate: 0.5 here and 0.05 in the next line. With the 0.45
    // kept from the first step and the 0.1 at the start, the weight comes to 1.1.
    weights.Learn(0, errors, 1, 1);
    weights.Learn(0, errors, 1, 0.1f);
    // The second step keeps nine tenths of the first one.
    EXPECT_FLOAT_EQ(weights[0][0], 0.1f + 0.5f + 0.05f + 0.45f);
    const std::vector<float> before(weights[0].begin(), weights[0].end());
    // A single error that is too large or not a number stops the whole step. The last weight has a
    // harmless error and must stay as it was too.
    for (float leap : {3.0f, std::nanf("")}) {
        errors[20] = leap;
        EXPECT_THAT([&] { weights.Learn(0, errors, 1, 1); }, ThrowsMessage<std::runtime_error>("Problem with weights"));
        EXPECT_EQ(weights[0][20], before[20]);
        EXPECT_EQ(weights[0][39], before[39]);
    }
}

TEST(Flags, ArePackedIntoBlocksOf64) {
    std::vector<bool> flags(65);
    flags[0] = flags[2] = flags[64] = true;
    // Flags 0 and 2 make 1 + 4 = 5 in the first block, and flag 64 is the lowest bit of the
    // second.
    EXPECT_THAT(Pack(flags), ElementsAre(5, 1));
    EXPECT_THAT(Pack({}), testing::IsEmpty());
    EXPECT_EQ(Unpack(Pack(flags), 65), std::vector<float>(flags.begin(), flags.end()));
    // What lies behind the last input is left out, and what was never packed is not set.
    EXPECT_THAT(Unpack(Pack(flags), 3), ElementsAre(1, 0, 1));
    // Two blocks hold 128 flags; asking for 200 gives zeros for the rest instead of reading past
    // the end.
    EXPECT_EQ(Unpack(Pack(flags), 200).at(199), 0);
}

TEST(Workers, FinishTheirWorkAndTellAllThatWentWrong) {
    Workers workers(3);
    // The same workers are used again and again, so an exception in one round must not spoil the
    // next.
    for (int round = 0; round < 50; ++round) {
        std::vector<int> done(100);
        const auto work = [&](int begin, int end) {
            // The ranges don't overlap, so threads can count without a lock. The check for 1
            // everywhere finds both work left out and work done twice.
            for (int i = begin; i < end; ++i) ++done[static_cast<std::size_t>(i)];
            // Only one range contains 50, so the error is reported once. It is thrown after the
            // range is done, which is why the count is complete all the same.
            if (begin <= 50 && end > 50) throw std::runtime_error("fifty");
        };
        EXPECT_THAT([&] { workers.Share(100, "Exception:\n", work); },
                    ThrowsMessage<std::runtime_error>("Exception:\nfifty\n\n\n"));
        EXPECT_EQ(done, std::vector(100, 1));
    }
}

/// A country that writes "0,5".
struct DecimalComma : std::numpunct<char> {
    char do_decimal_point() const override { return ','; }
};

TEST(NeuralNet, KeepsItsWeightsInAFile) {
    // Commas separate the weights in the file, so a decimal comma would make it unreadable. Both
    // saving and loading happen under this locale. The locale owns the facet and deletes it.
    const std::locale usual = std::locale::global(std::locale(std::locale::classic(), new DecimalComma));
    const std::string path = WeightPath();
    const NeuralNet net = CreateNet({8, 6, 3}, Squashing::Tanh, 1);
    net.Save(path);
    NeuralNet other = CreateNet({8, 6, 3}, Squashing::Tanh, 2);
    other.Load(path);
    // Put back before the first expectation, so that other tests don't run with a decimal comma.
    std::locale::global(usual);
    const std::vector<float> expected = OutputsFor(net, SomeInputs(7, 1));
    EXPECT_EQ(OutputsFor(other, SomeInputs(7, 1)), expected);

    // Line breaks don't count, nor does a comma at the end of a line.
    std::string text = TextIn(path);
    text.insert(text.find(',') + 1, "\r\n");
    // Puts an infinite first weight in an otherwise complete file.
    const std::string endless = "inf" + text.substr(text.find(','));
    const EmbeddedFiles files{{"whole", text},      {"short", std::string_view(text).substr(0, 40)},
                              {"gap", "0.5,,1"},    {"word", "0.5,half"},
                              {"endless", endless}, {"empty line", "0.5\n\n1"}};
    // Starts from other weights again, or the results would be right even if loading did nothing.
    other = CreateNet({8, 6, 3}, Squashing::Tanh, 2);
    other.Load("whole", &files);
    EXPECT_EQ(OutputsFor(other, SomeInputs(7, 1)), expected);
    for (const char* broken : {"short", "gap", "word", "endless", "empty line"}) {
        EXPECT_ANY_THROW(other.Load(broken, &files)) << broken;
        // The good weights from "whole" must survive every failed attempt.
        EXPECT_EQ(OutputsFor(other, SomeInputs(7, 1)), expected) << broken;
    }
    EXPECT_THAT([&] { other.Load("none", &files); },
                ThrowsMessage<std::runtime_error>("none not found as embedded ressource."));
    std::remove(path.c_str());
    EXPECT_ANY_THROW(other.Load(path));
}

// The net must learn a sum over three players that it sees one by one, with its two parts trained
// together or only the second. Skipping and collecting are mixed, so the ways of training have to
// get along.
TEST(ComboNet, LearnsWithOneNetForAllPlayers) {
    SubtractiveRandom random(1);
    ComboNet net({.Players = 3,
                  .InputsPerPlayer = 2,
                  .HiddenCellsPerPlayer = 6,
                  .OutputsPerPlayer = 2,
                  .OtherInputs = 1,
                  .HiddenCells = 8,
                  .Outputs = 1,
                  .LearningRate = 0.01f,
                  .MeanSquaredError = 1},
                 random);
    ComboNet::Cells cells = net.CreateCells();
    // The sum of what the players have, less what lies in the middle.
    const std::vector<std::vector<std::vector<float>>> players{{{1, 0}, {0, 1}, {1, 1}}, {{0, 0}, {1, 0}, {0, 0}}};
    const std::vector<std::vector<float>> others{{1}, {2}};
    const std::vector<float> targets{3, -1};
    const auto trainAll = [&](bool skipPlayerNet, bool collect) {
        float error = 0;
        for (std::size_t i = 0; i < players.size(); ++i) {
            net.Run(cells, players[i], others[i]);
            // Train needs the cells of the Run just before it. The error it returns dates from
            // before the change, so the total tells how good the net was during the pass.
            error += std::abs(net.Train(cells, players[i], {targets[i]}, skipPlayerNet, collect)[0]);
        }
        if (collect) net.LearnCollected();
        return error;
    };
    const float before = trainAll(true, false);
    // Every third pass leaves the player net alone, and every second one learns only at its end.
    // Over six steps each combination of the two occurs.
    for (int step = 0; step < 300; ++step) trainAll(step % 3 == 0, step % 2 == 0);
    EXPECT_LT(trainAll(false, false), before / 20);
    // The mean starts at the 1 given above and must have fallen with the errors.
    EXPECT_LT(net.MeanSquaredError(), 1);
}

}  // namespace
}  // namespace ulvar::nn
