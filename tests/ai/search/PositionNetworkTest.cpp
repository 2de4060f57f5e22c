/*
 * Checks how a position becomes numbers, how priors steer a search node, and that networks learn
 * from games and from single moves. The tests of inputs compare places in long flat lists with
 * fixed numbers, so a shift in the layout shows at once. The longest test goes the whole way: a
 * new network plays both seats of a game, the log turns the game into examples, the network learns
 * from one of them, and a second network loads what the first one saved.
 */
#include "ai/search/PositionNetwork.h"

#include <gmock/gmock.h>

#include "ai/TreeSearchPlayer.h"
#include "ai/search/ComboNetwork.h"
#include "ai/search/MoveClass.h"
#include "ai/search/PositionInputs.h"
#include "tests/support/FirstTurn.h"
#include "tests/support/NewGames.h"

#include <unistd.h>
#include <filesystem>

namespace ulvar {
namespace {

using testing::ElementsAre;

// Gives places counted from first, not from the start of the flags. A range that reaches beyond
// the end throws.
std::vector<int> SetPlaces(const std::vector<bool>& flags, int first, int count) {
    std::vector<int> places;
    for (int i = 0; i < count; ++i)
        if (flags.at(static_cast<std::size_t>(first + i))) places.push_back(i);
    return places;
}

TEST(PositionInputs, DescribeHexesPlayersAndTheGame) {
    using namespace PositionInputs;
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    const std::vector<bool> flags = FlagsFor(turn.game, QuestionKind::PlayerTurn);
    const auto& hexes = turn.game.Map.HexesInPlay;
    const int perHex = FlagsPerHex(2);
    // The flags of all hexes come first, then those of the players, then those of the game. So
    // this is where the players begin, and the game begins two players later.
    const int players = perHex * static_cast<int>(hexes.size());
    EXPECT_EQ(flags.size(), 19u * 7 * 62 + 948);
    // An own mine, empty space beside it, and a Vessa planet.
    EXPECT_THAT(SetPlaces(flags, IndexOf(hexes, 120) * perHex, perHex),
                ElementsAre(13, 20, 38, 41, 50, 52, 54, 56, 58, 60));
    EXPECT_THAT(SetPlaces(flags, IndexOf(hexes, 121) * perHex, perHex), ElementsAre(9, 16, 40, 41, 52, 54, 56, 58, 60));
    EXPECT_THAT(SetPlaces(flags, IndexOf(hexes, 155) * perHex, 50), ElementsAre(7, 12, 46, 47));
    EXPECT_THAT(SetPlaces(flags, players, FlagsPerPlayer),
                ElementsAre(15, 38, 51, 64, 71, 74, 95, 100, 113, 127, 131, 137, 143, 150, 155, 161, 169, 176, 181, 188,
                            237, 241, 254, 265, 276, 285, 293, 300));
    EXPECT_THAT(SetPlaces(flags, players + 2 * FlagsPerPlayer, FlagsOfGame),
                ElementsAre(0, 14, 21, 27, 34, 46, 56, 60, 73, 83, 93, 103, 108, 115, 116, 122, 135, 140, 159, 171, 192,
                            211, 214, 216, 217, 219, 221, 226, 227, 229, 245, 248, 251, 254, 257, 260, 275, 291, 293));

    turn.player.HasPassed = true;
    turn.game.PassedPlayerOrder = {turn.player.Id};
    turn.game.CurrentPlayer = turn.opponent.Id;
    EXPECT_THAT(PlayerOrder(turn.game), ElementsAre(turn.opponent.Id, turn.player.Id));
    // A player who has passed must stand in the list of those who passed. Without the entry no
    // order can be told, and that throws.
    turn.game.PassedPlayerOrder.clear();
    EXPECT_THROW(PlayerOrder(turn.game), RulesError);
}

TEST(PositionInputs, CountWhatAPlayerHas) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    const std::vector<int> counts = PositionInputs::CountsFor(turn.game, turn.player);
    const auto part = [&](int first, int count) {
        return std::vector(counts.begin() + first, counts.begin() + first + count);
    };
    EXPECT_EQ(counts.size(), 358u);
    EXPECT_THAT(part(14, 10), ElementsAre(15, 7, 4, 1, 1, 0, 8, 0, 0, 2));
    EXPECT_THAT(part(144, 6), ElementsAre(0, 0, 0, 0, 0, 1));
    // Two mines of power level 1, the second one three steps from the first.
    EXPECT_THAT(part(117, 15), ElementsAre(0, 0, 0, 2, 0, 0, 0, 2, 0, 0, 0, 2, 0, 0, 0));
    EXPECT_EQ(counts[137], 0);
    EXPECT_EQ(counts[350], 1);
    // A planet that both have settled, and tiles that score in several rounds.
    turn.opponent.StructureBitboards[Structure::ALL].turnOn(120);
    turn.game.RoundScorings = {0, 1, 0, 0, 1, 1};
    const std::vector<int> others = PositionInputs::CountsFor(turn.game, turn.player);
    EXPECT_EQ(others[119], 1);
    EXPECT_THAT(std::vector(others.begin() + 144, others.begin() + 150), ElementsAre(1, 0, 0, 0, 1, 0));

    std::vector<int> some(358);
    some[14] = 77;
    some[200] = 1;
    // One count is left out on the way: 358 become 357. Count 14 keeps its place and is divided by
    // 2.7, while count 200 moves to 199, so the gap lies between them.
    const std::vector<float> inputs = PositionInputs::AsInputs(some);
    EXPECT_EQ(inputs.size(), 357u);
    EXPECT_EQ(inputs[14], 77 / 2.7f);
    EXPECT_EQ(inputs[199], 1);
}

TEST(SearchNode, FollowsPriorsUntilResultsSpeakAgainstThem) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    const Experience experience;
    SearchNode root;
    // The first move has the highest value, 9, but the lowest prior. That it ends up behind the
    // others in visits shows that the priors decide.
    root.Open(0, {{MoveKind::RequestPass, 9, {0}}, {MoveKind::RequestPass, 0, {1}}, {MoveKind::RequestPass, 0, {2}}},
              {1, 2, 3});
    root.SetPriors({0.1f, 0.2f, 0.7f});
    std::array<int, 3> visits{};
    for (int i = 0; i < 300; ++i) {
        SearchNode& son = root.Descend(turn.game, experience);
        const int move = son.MoveToHere().Arguments.at(0);
        ++visits[static_cast<std::size_t>(move)];
        // For 100 rounds every move brings the same, so nothing but the priors tells them apart.
        // Then move 1, with a middling prior, turns out to be the good one.
        son.AddResult(i < 100 ? 5.0f : move == 1 ? 60.0f : -60.0f);
        root.AddResult(0);
        if (i == 99) {
            EXPECT_GT(visits[2], 2 * visits[1]);
            EXPECT_GT(visits[1], visits[0]);
        }
    }
    // After 100 rounds move 1 has at most 33 visits, as move 2 has more than twice as many. To
    // pass 150 it needs at least 118 of the other 200.
    EXPECT_GT(visits[1], 150);
}

struct TaughtGame {
    Game game;
    std::vector<PositionExample> examples;
};

/// A whole game between players who ask the network and note what they think.
TaughtGame PlayWith(const std::shared_ptr<const PositionNetwork>& network) {
    Game game = ReadyToStart(SettingsFor(2));
    const auto log = std::make_shared<ExampleLog>(network);
    // The clock stands still at 0, so the thinking is bounded by the two simulations and not by
    // the speed of the machine.
    const auto player = std::make_shared<TreeSearchPlayer>(ThinkingBudget{.Simulations = 2}, [] { return 0.0; });
    player->SetNetwork(network);
    player->SetLog(log);
    QuestionPort port(game);
    GameRunner runner(game, port, {player, player});
    runner.Start();
    runner.PlayToEnd();
    EXPECT_EQ(player->NumFailures(), 0) << player->LastFailure();
    // Finish still needs the game, so it has to come before the game is moved into the result.
    std::vector<PositionExample> examples = log->Finish(game);
    return {std::move(game), std::move(examples)};
}

class PositionNetworks : public testing::TestWithParam<NetworkType> {};

TEST_P(PositionNetworks, PlayWholeGamesAndLearnFromThem) {
    const Game game = GameLogicController::CreateNewGame(SettingsFor(2), nullptr);
    SubtractiveRandom random(1);
    const std::shared_ptr<PositionNetwork> network = PositionNetwork::Create(GetParam(), game, random);
    const TaughtGame taught = PlayWith(network);
    ASSERT_TRUE(taught.game.MetaGameInfos.GameEnded);
    ASSERT_GT(taught.examples.size(), 5u);

    const auto memory = network->CreateMemory();
    PositionExample example = taught.examples[0];
    ASSERT_EQ(example.Results.size(), 2u);
    example.Results[0].Points[0] = 40;
    example.Results[1].Points[0] = -40;
    // How far the foreseen points are off, added up over the seats. The memory comes from the
    // first network but serves the loaded one too.
    const auto error = [&](const PositionNetwork& asked) {
        const std::vector<float> foreseen = asked.ForeseePoints(*memory, example);
        float sum = 0;
        for (std::size_t seat = 0; seat < foreseen.size(); ++seat)
            sum += std::abs(example.Results[seat].Points[0] - foreseen[seat]);
        return sum;
    };
    const float before = error(*network);
    int lessons = 0;
    // Ends as soon as the error is halved. A count of 300 means that it was not halved in time.
    for (; lessons < 300 && error(*network) > before / 2; ++lessons) {
        // Now at once, now both together.
        const bool collect = lessons % 3 != 0;
        // Of three lessons the first is learned at once, and the next two are collected until
        // LearnCollected takes them together.
        network->Learn(*memory, example, collect);
        if (lessons % 3 == 2) network->LearnCollected();
    }
    EXPECT_LT(lessons, 300);

    // The process number keeps test processes that run side by side out of each other's folder.
    const std::string folder = testing::TempDir() + "network" + std::to_string(getpid());
    std::filesystem::create_directories(folder);
    network->Save(folder);
    const std::unique_ptr<PositionNetwork> loaded = PositionNetwork::Create(GetParam(), game, random);
    loaded->Load(folder);
    std::filesystem::remove_all(folder);
    // Compares exactly, so no weight that matters here may lose digits in the files.
    EXPECT_EQ(error(*loaded), error(*network));
}

// A new type of network is tested only once it stands in this list. GoogleTest puts the names into
// those of the tests, so they must differ and consist of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(All, PositionNetworks,
                         testing::Values(NetworkType::Simple, NetworkType::Combo, NetworkType::Unified,
                                         NetworkType::Residual, NetworkType::Small, NetworkType::Pair),
                         [](const auto& tested) { return NameOf(tested.param); });

TEST(ComboNetwork, LearnsFromTheMoveMade) {
    const FirstTurn turn({Faction::Revorov, Faction::Zerid});
    PositionExample example = PositionExample::Of(turn.game, QuestionKind::PlayerTurn, NetworkType::Combo);
    example.Results = PositionExample::ResultsOf(turn.game);
    example.Moves = {MoveClass::BuildMine, MoveClass::AdvanceResearch, MoveClass::PassPoor};
    // The last one was made now and then although no search tried it.
    example.MoveShares = {0.7f, 0.3f, 0};
    example.Mover = 1;
    // Builds a new network from the same seed each time, so two results differ only by the move
    // made. The example is captured by reference and brings along the points set in the loop
    // below.
    const auto ratingsAfter = [&](int made) {
        SubtractiveRandom random(1);
        ComboNetwork network(NetworkType::Residual, turn.game, false, random);
        const auto memory = network.CreateMemory();
        example.MoveMade = made;
        for (int lesson = 0; lesson < 5; ++lesson) network.LearnFromMoveMade(*memory, example);
        return network.RateMoves(*memory, example, example.Moves);
    };
    for (float points : {100.0f, -100.0f}) {
        example.Results[1].Points[0] = points;
        example.Results[0].Points[0] = -points;
        const std::vector<float> afterResearch = ratingsAfter(MoveClass::AdvanceResearch);
        const std::vector<float> afterPassing = ratingsAfter(MoveClass::PassPoor);
        // A move made in a game won by 100 must end up rated higher than if the other move had
        // been made, and after a loss not higher. The passing move counts as well, although its
        // share is 0.
        EXPECT_EQ(afterResearch[1] > afterPassing[1], points > 0);
        EXPECT_EQ(afterPassing[2] > afterResearch[2], points > 0);
    }
    EXPECT_THROW(ratingsAfter(-1), std::invalid_argument);
}

}  // namespace
}  // namespace ulvar
