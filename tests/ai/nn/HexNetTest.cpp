/*
 * Checks the net for hexagonal boards against a slow second implementation, against measured
 * slopes of the loss and against its own weight files. SmallPlan describes a tiny net, Create
 * fills it with weights from a seed, Ran gives the cells after a run, and Told joins the outputs
 * for comparing. Training works on cells from a preceding Run, so the tests run the net again
 * before they read errors or ratings after a change. NumbersOf reads the weights, which shows what
 * training, loading or printing did to them.
 */
#include "ai/nn/HexNet.h"

#include <gmock/gmock.h>

#include "ai/nn/GradientPrinter.h"
#include "ai/nn/HexNetTools.h"
#include "ai/nn/ResidualBlock.h"
#include "tests/ai/nn/SlowHexNet.h"
#include "tests/ai/nn/WeightText.h"

namespace ulvar::nn {
namespace {

using testing::ThrowsMessage;
using Type = HexLayerType;

// The board has 4 * 3 = 12 cells, of which seven are in play; 3, 4, 7, 8 and 11 are not. Inputs
// per hex and channels differ on purpose, so a test whose first layer is residual has to make them
// equal, because such a layer adds its input to its result.
HexNet::Plan SmallPlan(std::vector<HexLayerType> layers) {
    return {.Width = 4,
            .Height = 3,
            .HexesInPlay = {0, 1, 2, 5, 6, 9, 10},
            .Layers = std::move(layers),
            .Channels = 5,
            .Pooling = true,
            .HiddenLayerSizes = {7, 6},
            .LearningRate = 5e-6f,
            .InputsPerHex = 3,
            .OtherInputs = 4,
            .Players = 2,
            .ScoresPerPlayer = 3,
            .MapsPerPlayer = 1,
            .Moves = 16};
}

// The same plan and seed give the same weights, which lets tests build a net twice instead of
// copying it.
HexNet Create(const HexNet::Plan& plan, int seed = 1) {
    SubtractiveRandom random(seed);
    return HexNet(plan, random);
}

std::vector<float> SomeFlags(int count, int seed) {
    SubtractiveRandom random(seed);
    std::vector<float> flags;
    for (int i = 0; i < count; ++i) flags.push_back(static_cast<float>(random.Next(2)));
    return flags;
}

// Scores and maps get targets of 0 or 1 from a fixed seed. For SmallPlan that makes 2 * (3 + 1 *
// 7) = 20 targets, since maps have targets only for hexes in play. The probabilities may be empty.
HexNet::Lesson SomeLesson(const HexNet::Plan& plan, std::vector<int> moves, std::vector<float> probabilities) {
    HexNet::Lesson lesson{std::move(moves), std::move(probabilities), {}};
    const int numTargets =
        plan.Players * (plan.ScoresPerPlayer + plan.MapsPerPlayer * static_cast<int>(plan.HexesInPlay.size()));
    lesson.Targets = SomeFlags(numTargets, 9);
    return lesson;
}

// Takes new cells for each run, so nothing can linger from an earlier position.
HexNet::Cells Ran(const HexNet& net, std::span<const float> inputs, Workers* workers = nullptr) {
    HexNet::Cells cells = net.CreateCells();
    net.Run(cells, inputs, workers);
    return cells;
}

/// All that a net tells.
std::vector<float> Told(const HexNet::Cells& cells) {
    std::vector<float> told = cells.MoveRatings;
    const std::span<const float> scores = cells.Scores.Outputs();
    told.insert(told.end(), scores.begin(), scores.end());
    for (int map = 0; map < cells.Maps.Rows(); ++map)
        told.insert(told.end(), cells.Maps[map].begin(), cells.Maps[map].end());
    return told;
}

// The first six entries are the neighbours in the order in which weights are applied, the seventh
// is the cell itself, and -1 stands for a place off the board. With Offset rows they go clockwise
// from the upper right, and odd rows lie half a hex to the right: cell 5 is in row 1, column 1,
// and touches 1 and 2 above and 9 and 10 below. Slanted rows begin with the row below, so cell 5
// has 8 and 9 there and 1 and 2 above.
TEST(HexGrid, KnowsTheNeighboursInTheirOrder) {
    struct Case {
        HexGrid::Rows rows;
        int cell;
        std::array<int, 7> cells;
    };
    // Four columns and three rows.
    for (const Case& c : {Case{HexGrid::Rows::Offset, 0, {-1, 1, 4, -1, -1, -1, 0}},
                          Case{HexGrid::Rows::Offset, 5, {2, 6, 10, 9, 4, 1, 5}},
                          Case{HexGrid::Rows::Offset, 7, {-1, -1, -1, 11, 6, 3, 7}},
                          Case{HexGrid::Rows::Offset, 9, {5, 10, -1, -1, 8, 4, 9}},
                          Case{HexGrid::Rows::Slanted, 0, {-1, 4, 1, -1, -1, -1, 0}},
                          Case{HexGrid::Rows::Slanted, 5, {8, 9, 6, 2, 1, 4, 5}},
                          Case{HexGrid::Rows::Slanted, 11, {-1, -1, -1, -1, 7, 10, 11}}}) {
        const HexGrid grid(4, 3, c.rows);
        EXPECT_EQ(grid.CellsAt(c.cell), c.cells) << c.cell;
        const std::span<const HexGrid::Source> sources = grid.SourcesOf(c.cell);
        // Sources are the reverse of CellsAt: if a source names cell s and place p, then entry p
        // of CellsAt(s) must be the cell asked about. They come sorted by cell.
        EXPECT_TRUE(std::ranges::is_sorted(sources, {}, &HexGrid::Source::Cell));
        for (const HexGrid::Source& source : sources)
            EXPECT_EQ(grid.CellsAt(source.Cell)[static_cast<std::size_t>(source.Place)], c.cell);
    }
}

// These begin with a convolution because it can turn the 3 inputs of a hex into 5 channels. The
// other layers then find as many channels as they give.
const std::vector<std::vector<HexLayerType>> layerings{
    {Type::Convolutional, Type::Mobile, Type::Mobile},
    {Type::Convolutional, Type::Residual, Type::Convolutional},
    {Type::Convolutional, Type::Residual, Type::Mobile, Type::Residual}};

TEST(HexNet, TellsWhatItsWeightsSayInEveryWay) {
    Workers workers(3);
    for (const auto& layers : layerings) {
        const HexNet::Plan plan = SmallPlan(layers);
        const HexNet net = Create(plan);
        const std::vector<float> inputs = SomeFlags(net.NumInputs(), 4);
        const HexNet::Cells cells = Ran(net, inputs);
        // Same seed, or work shared among three threads: the results must be exactly equal. Only
        // another seed may change them.
        EXPECT_EQ(Told(Ran(Create(plan), inputs)), Told(cells));
        EXPECT_EQ(Told(Ran(net, inputs, &workers)), Told(cells));
        EXPECT_NE(Told(Ran(Create(plan, 2), inputs)), Told(cells));

        // The slow net gets the very weights of the fast one. As it adds up in another way,
        // results are compared with a tolerance.
        SlowHexNet slow(plan, NumbersOf(net));
        slow.Run(inputs);
        for (std::size_t i = 0; i < slow.scores.size(); ++i)
            EXPECT_NEAR(cells.Scores.Outputs()[i], slow.scores[i], 1e-4);
        for (std::size_t i = 0; i < slow.moveRatings.size(); ++i)
            EXPECT_NEAR(cells.MoveRatings[i], slow.moveRatings[i], 1e-4) << i;
        // Maps are compared just where a hex is in play, and for row 1 only.
        for (int hex : plan.HexesInPlay)
            EXPECT_NEAR(cells.Maps[1][static_cast<std::size_t>(hex)], slow.maps[1][static_cast<std::size_t>(hex)],
                        1e-5);
    }
}

/// Learning leaves out how moves depend on hidden cells that are not active, so comparisons need a net without such.
HexNet WithAllHiddenCellsActive(const HexNet::Plan& plan, std::span<const float> inputs) {
    for (int seed = 1;; ++seed) {
        HexNet net = Create(plan, seed);
        const HexNet::Cells cells = Ran(net, inputs);
        if (std::ranges::min(cells.Scores.Values[plan.HiddenLayerSizes.size()]) > 0) return net;
    }
}

TEST(HexNet, ChangesEachWeightByWhatItContributesToTheErrors) {
    const auto check = [](const HexNet::Plan& plan, const HexNet::Lesson& lesson) {
        const std::vector<float> inputs = SomeFlags(Create(plan).NumInputs(), 4);
        HexNet net = WithAllHiddenCellsActive(plan, inputs);
        // The slow net must be built before training, since it keeps the weights from which the
        // slopes are measured.
        SlowHexNet slow(plan, NumbersOf(net));
        HexNet::Cells cells = Ran(net, inputs);
        net.Train(cells, lesson);
        const std::vector<double> after = NumbersOf(net);
        int numChecked = 0;
        for (std::size_t i = 0; i < after.size(); ++i) {
            constexpr double step = 1e-4;
            const double before = slow.weights[i];
            const auto lossWith = [&](double weight) {
                slow.weights[i] = weight;
                slow.Run(inputs);
                return slow.Loss(lesson);
            };
            // This is the downward slope of the loss, measured from both sides of the weight.
            // Training moves a weight by the learning rate times this slope, so the change is
            // divided by the rate before the two are compared.
            const double wanted = (lossWith(before - step) - lossWith(before + step)) / (2 * step);
            // The weight must be put back before anything is skipped, or the slopes of later
            // weights would be measured on a changed net.
            slow.weights[i] = before;
            // Weights that are changed several times in one training step don't follow the slope
            // measured at the start closely enough to be compared.
            if (!slow.changesOnce[i]) continue;
            // A weight can't change by less than its last digit.
            const double rounding = 1e-7 * std::abs(before) / plan.LearningRate;
            EXPECT_NEAR((after[i] - before) / plan.LearningRate, wanted, 0.01 * std::abs(wanted) + rounding) << i;
            if (std::abs(wanted) > 10 * rounding) ++numChecked;
        }
        // Guards against a test that passes because hardly any weight had a change worth
        // comparing.
        EXPECT_GT(numChecked, 50);
    };
    for (const auto& layers : std::vector<std::vector<HexLayerType>>{
             {Type::Convolutional, Type::Mobile, Type::Mobile}, {Type::Residual, Type::Convolutional, Type::Mobile}}) {
        HexNet::Plan plan = SmallPlan(layers);
        // The second stack starts with a residual layer, which needs as many inputs per hex as
        // channels.
        plan.InputsPerHex = plan.Channels;
        check(plan, SomeLesson(plan, {1, 9, 10}, {0.2f, 0.7f, 0.1f}));
        // With a single cell, learning changes every weight only once.
        plan.Width = plan.Height = 1;
        plan.HexesInPlay = {0};
        check(plan, SomeLesson(plan, {0, 5}, {0.3f, 0.7f}));
    }
}

TEST(HexNet, LearnsFromAPosition) {
    for (const auto& layers : layerings) {
        HexNet::Plan plan = SmallPlan(layers);
        plan.LearningRate = 0.0005f;
        HexNet net = Create(plan);
        const HexNet::Lesson lesson = SomeLesson(plan, {1, 9, 13}, {0.2f, 0.1f, 0.7f});
        const std::vector<float> inputs = SomeFlags(net.NumInputs(), 4);
        HexNet::Cells cells = Ran(net, inputs);
        const std::vector<double> untaught = NumbersOf(net);
        // Passing errors back fills the cells but leaves the weights alone; only Train changes
        // them.
        net.PassBackErrors(cells, lesson);
        EXPECT_EQ(NumbersOf(net), untaught);
        const HexNet::Errors before = net.FindErrors(cells, lesson);
        for (int step = 0; step < 200; ++step) {
            net.Run(cells, inputs);
            net.Train(cells, lesson);
        }
        // The last Train changed the weights after the run before it, so the cells are out of date
        // until this run.
        net.Run(cells, inputs);
        const HexNet::Errors after = net.FindErrors(cells, lesson);
        EXPECT_LT(after.Moves, before.Moves / 10);
        EXPECT_LT(after.FirstScores, before.FirstScores / 10);
        // Maps learn more slowly than moves and first scores here, so they only have to get better
        // at all.
        EXPECT_LT(after.Maps, before.Maps);

        // A move that did better than expected is made more often from then on.
        const float share = ProbabilitiesOf(cells.MoveRatings, lesson.Moves)[0];
        for (float advantage : {100.0f, -100.0f}) {
            // A fresh, untaught net for each sign of the advantage, so the first round can't
            // influence the second. The share of the first move must rise for 100 and fall for
            // -100.
            HexNet player = Create(plan);
            player.Run(cells, inputs);
            const float usual = ProbabilitiesOf(cells.MoveRatings, lesson.Moves)[0];
            for (int step = 0; step < 20; ++step) {
                player.Run(cells, inputs);
                player.TrainActorCritic(cells, lesson, advantage, share);
            }
            player.Run(cells, inputs);
            EXPECT_EQ(ProbabilitiesOf(cells.MoveRatings, lesson.Moves)[0] > usual, advantage > 0);
        }
    }
}

TEST(HexNet, CountsErrorsOfAllItTells) {
    HexNet::Plan plan = SmallPlan({Type::Convolutional});
    plan.ScoresPerPlayer = 1;
    const HexNet net = Create(plan);
    HexNet::Cells cells = Ran(net, SomeFlags(net.NumInputs(), 4));
    // Equal ratings give both moves a probability of one half. Without given probabilities the
    // first move of the lesson counts as the right one, so it is short by 0.5 and the other is too
    // high by 0.5, which shows as 4 and -4 in the move errors.
    cells.MoveRatings[3] = cells.MoveRatings[15] = 7;
    HexNet::Lesson lesson = SomeLesson(plan, {3, 15}, {});
    const HexNet::Errors errors = net.FindErrors(cells, lesson);
    EXPECT_EQ(errors.Moves, 0.5f);
    // With one score per player there are no scores besides the first.
    EXPECT_EQ(errors.OtherScores, 0);
    EXPECT_EQ(cells.MoveErrors[3], 4);
    EXPECT_EQ(cells.MoveErrors[15], -4);
    // Leaves 15 targets where 2 * (1 + 7) = 16 are due.
    lesson.Targets.pop_back();
    EXPECT_THROW(net.FindErrors(cells, lesson), std::invalid_argument);
}

TEST(HexNet, KeepsItsWeightsInAFileThatSaysWhatTheyAreFor) {
    // Nets without maps must be able to save and load too. The other net starts from another seed,
    // so equal results can only come from the file.
    for (int maps : {1, 0}) {
        HexNet::Plan plan = SmallPlan(layerings[2]);
        plan.MapsPerPlayer = maps;
        const HexNet net = Create(plan);
        const std::vector<float> inputs = SomeFlags(net.NumInputs(), 4);
        net.Save(WeightPath());
        HexNet other = Create(plan, 2);
        other.Load(WeightPath());
        EXPECT_EQ(Told(Ran(other, inputs)), Told(Ran(net, inputs)));
    }

    HexNet net = Create(SmallPlan(layerings[0]));
    net.Save(WeightPath());
    const std::string text = TextIn(WeightPath());
    std::remove(WeightPath().c_str());
    // The cases below cut the text at fixed places, which is right only for this beginning: the
    // first line ends before place 7, the layer type is at place 8, and the second line ends
    // before place 13.
    ASSERT_TRUE(text.starts_with("3,2,7,6\n1,3,5\n"));
    const std::vector<double> before = NumbersOf(net);
    struct Case {
        std::string text;
        const char* error;
    };
    for (const Case& c :
         {Case{"2" + text.substr(1), "Wrong network size"}, Case{"3,2,7,5" + text.substr(7), "Wrong network size"},
          Case{"3,2,7,6\n2" + text.substr(9), "Wrong layer type"},
          Case{"3,2,7,6\n1,3,4" + text.substr(13), "Wrong layer size"}, Case{text + "1\n", "Wrong weight file?"},
          Case{text.substr(0, 999), "Too few weights"}, Case{"", "Wrong network size"}}) {
        const EmbeddedFiles files{{"file", c.text}};
        EXPECT_THAT([&] { net.Load("file", &files); }, ThrowsMessage<std::exception>(std::string("file: ") + c.error));
        // A refused file must leave the weights untouched, even if the mistake shows only after
        // many good numbers.
        EXPECT_EQ(NumbersOf(net), before);
    }
}

TEST(HexNet, GetsToKnowTheBoardLater) {
    HexNet::Plan plan = SmallPlan({Type::Residual, Type::Residual});
    plan.InputsPerHex = plan.Channels;
    plan.Pooling = false;
    HexNet net = Create(plan);
    const std::vector<float> inputs = SomeFlags(net.NumInputs(), 4);
    const std::vector<float> before = Told(Ran(net, inputs));
    SubtractiveRandom random(1);
    // The process number keeps test runs at the same time from writing to the same file.
    const std::string path = testing::TempDir() + "net" + std::to_string(getpid());
    testing::internal::CaptureStdout();
    // The new file gets a p before the ending: net12_2P.csv becomes net12p_2P.csv.
    EXPECT_EQ(AddPoolingToExistingNet(net, path + "_2P.csv", random), path + "p_2P.csv");
    EXPECT_THAT(testing::internal::GetCapturedStdout(), testing::HasSubstr("Converted"));
    // The added pooling must at first contribute nothing, so the converted net gives exactly the
    // former results until it learns.
    EXPECT_EQ(Told(Ran(net, inputs)), before);
    EXPECT_THAT([&] { AddPoolingToExistingNet(net, path, random); },
                ThrowsMessage<std::logic_error>("Already pooling layer"));

    plan.Pooling = true;
    // Starts with random pooling weights. The results can equal the former ones only if the file
    // brings the pooling weights along.
    HexNet pooling = Create(plan);
    pooling.Load(path + "p_2P.csv");
    std::remove((path + "p_2P.csv").c_str());
    EXPECT_EQ(Told(Ran(pooling, inputs)), before);
}

TEST(HexNet, RefusesWhatItCannotDo) {
    HexNet::Plan plan = SmallPlan({Type::Convolutional, Type::None});
    EXPECT_THAT([&] { Create(plan); }, ThrowsMessage<std::invalid_argument>("Unknown layer type"));
    plan.Layers = {Type::Convolutional, Type::Mobile};
    plan.Sparse = false;
    // A mobile layer that isn't sparse can be created; it is running it that fails. A wrong number
    // of inputs is reported as its own kind of error.
    const HexNet net = Create(plan);
    EXPECT_THROW(Ran(net, SomeFlags(net.NumInputs(), 1)), std::logic_error);
    EXPECT_THROW(Ran(net, SomeFlags(3, 1)), std::invalid_argument);

    // Convolutions come to the same result without skipping anything.
    plan.Layers = {Type::Convolutional, Type::Convolutional};
    const std::vector<float> inputs = SomeFlags(net.NumInputs(), 1);
    const std::vector<float> told = Told(Ran(Create(plan), inputs));
    plan.Sparse = true;
    EXPECT_EQ(Told(Ran(Create(plan), inputs)), told);
}

TEST(HexNet, ShowsDevelopersWhatItDoes) {
    HexNet::Plan plan = SmallPlan({Type::Convolutional, Type::Residual});
    plan.Channels = 8;
    const std::vector<float> inputs = SomeFlags(Create(plan).NumInputs(), 4);
    HexNet net = WithAllHiddenCellsActive(plan, inputs);
    HexNet::Cells cells = Ran(net, inputs);
    const HexNet::Lesson lesson = SomeLesson(plan, {1, 9, 14}, {0.3f, 0.6f, 0.1f});
    // The printer compares errors held in the cells with observed changes, so they have to be
    // passed back first.
    net.PassBackErrors(cells, lesson);
    const std::vector<double> before = NumbersOf(net);
    testing::internal::CaptureStdout();
    GradientPrinter printer(net, cells, lesson, inputs);
    printer.CheckScoreWeight(0, 1, 2);
    printer.CheckInputs(1);
    for (int outChannel = 0; outChannel < plan.Channels; ++outChannel) {
        for (int channel : {2, -1})
            for (bool intoMiddle : {true, false}) printer.CheckResidualWeight(1, 6, channel, outChannel, intoMiddle);
        printer.CheckPoolingWeight(1, 2, outChannel);
    }
    std::istringstream gradients(testing::internal::GetCapturedStdout());
    // The 20 players' values are the targets of the lesson: 2 * (3 + 7).
    EXPECT_THAT(gradients.str(), testing::ContainsRegex("Want: .*  Obs: .*  Relative: .*  Moves: 3  Players: 20"));
    int numThatMatter = 0;
    for (std::string line; std::getline(gradients, line);) {
        // Every printed line must contain "Want:", otherwise substr throws and the test fails.
        // After that a name and a number follow twice.
        std::istringstream words(line.substr(line.find("Want:")));
        std::string name;
        double wanted = 0;
        double observed = 0;
        words >> name >> wanted >> name >> observed;
        // Rounding, and cells that a change switches on or off.
        EXPECT_NEAR(observed, wanted, 0.04 * std::abs(wanted) + 3e-3) << line;
        if (std::abs(wanted) > 0.1) ++numThatMatter;
    }
    EXPECT_GT(numThatMatter, 20);
    // To observe an effect, weights have to be changed for a while; afterwards they must be
    // exactly as before.
    EXPECT_EQ(NumbersOf(net), before);

    testing::internal::CaptureStdout();
    PrintProbabilitiesAndScores(net, cells, std::vector{0.5f}, std::vector{2.0f}, 1.5f);
    PrintOutputChannel(net, cells.Layers[1], 2);
    PrintActivationColorMap(net, cells.Layers[1]);
    const std::string output = testing::internal::GetCapturedStdout();
    EXPECT_THAT(output, testing::HasSubstr("Guess Scores: "));
    // One line for probabilities and scores, then a line for each of the three rows plus one more
    // for both the channel and the colour map: 1 + 4 + 4 = 9.
    EXPECT_EQ(std::ranges::count(output, '\n'), 1 + (plan.Height + 1) + (plan.Height + 1));
}

}  // namespace
}  // namespace ulvar::nn
