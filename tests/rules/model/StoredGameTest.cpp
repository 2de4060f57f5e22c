/*
 * Checks that a game survives saving and loading as text, and that text which describes an
 * impossible game is refused with a JsonError. The tests edit the saved JSON as a tree to imitate
 * older or damaged files, load it again and compare saves or error messages. Others play games to
 * the end with random computer players, going on from loaded games and copies on the way, and
 * compare the final saves.
 */
#include "ai/GameRunner.h"
#include "ai/RandomPlayer.h"
#include "rules/model/Json.h"
#include "rules/protocol/StoredGame.h"
#include "tests/support/FilledRecord.h"
#include "tests/support/NewGames.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace ulvar {
namespace {

using JsonTree = nlohmann::ordered_json;
using testing::HasSubstr;
using testing::ThrowsMessage;

/// A game with computer players on every seat.
struct PlayedGame {
    explicit PlayedGame(Game state) : game(std::move(state)) {}

    // Resumes instead of starting, because the game handed in is already under way; a new game is
    // started through the runner directly.
    void PlayOnToEnd() {
        runner.Resume();
        runner.PlayToEnd();
    }

    // Declared before port and runner, which are initialised from it in this order.
    Game game;
    QuestionPort port{game};
    // The number of seats comes from the game itself, so a loaded game of any size gets its
    // players. They are given as one shared RandomPlayer.
    GameRunner runner{game, port, GameRunner::Seats(game.Players.size(), std::make_shared<RandomPlayer>())};
};

Game NewGame(int seats) {
    auto settings = SettingsFor(seats);
    // Only three seats bid for factions, so the loop over 2, 3 and 4 seats meets both ways of
    // starting a game.
    settings.OptionalRules[+OptionalRuleOptions::FactionAuction] = seats == 3;
    return ReadyToStart(settings);
}

bool CanBeReturnedTo(QuestionKind kind) {
    using enum QuestionKind;
    return Contains(std::array{PlayerTurn, AcceptPower, SelectFaction, FactionBid, RotateSector, SelectRoundBooster,
                               PlaceStructureFreely, SelectAction},
                    kind);
}

TEST(StoredGameTest, KeepsEveryMemberOfEveryKindOfRecord) {
    Game game;
    // Fills the members first, since a default value that got lost on the way would look the same
    // after reading.
    Filler().Fill(game);
    const std::string json = ToJson(game);
    // Comparing inside EXPECT_TRUE keeps a failure from printing two whole games, as EXPECT_EQ
    // would do.
    EXPECT_TRUE(ToJson(FromJson<Game>(json)) == json);
}

// Covers four forms of the file: the seat list is missing, null, empty, or present while the
// players stand in another order. In the first three the order of the Players object has to
// decide, in the last one the list. This needs ordered_json, because the plain json type would
// sort the keys.
TEST(StoredGameTest, SeatsPlayersOfOlderFilesInTheOrderThatTheyName) {
    const std::string stored = SaveGame(ReadyToStart(SettingsFor(3)));
    JsonTree missing = JsonTree::parse(stored);
    missing.erase("PlayerGuidsSorted");
    JsonTree null = missing;
    null["PlayerGuidsSorted"] = nullptr;
    JsonTree empty = missing;
    empty["PlayerGuidsSorted"] = JsonTree::array();
    JsonTree shuffled = JsonTree::parse(stored);
    JsonTree& players = shuffled["Players"];
    const auto first = players.items().begin();
    // Copies the key and the value out, because erasing the entry ends the life of what the
    // iterator points to.
    const auto [id, player] = std::pair(first.key(), first.value());
    players.erase(id);
    // A new key goes to the end of an ordered object, so players A, B, C now stand as B, C, A,
    // while PlayerGuidsSorted stays as it was.
    players[id] = player;
    for (const JsonTree& older : {missing, null, empty, shuffled}) {
        EXPECT_TRUE(SaveGame(LoadGame(older.dump())) == stored) << older.value("PlayerGuidsSorted", JsonTree()).dump();
    }
}

TEST(StoredGameTest, RefusesGamesThatCannotBePlayed) {
    const Game game = GameLogicController::CreateNewGame(SettingsFor(2), [] { return DateTime(); });
    const std::string stored = SaveGame(game);
    // The unchanged text loads, so each refusal further down comes from the one value that was
    // altered.
    EXPECT_EQ(SaveGame(LoadGame(stored)), stored);

    JsonTree older = JsonTree::parse(stored);
    // A list with only two entries must load instead of being refused, so that games saved with
    // fewer rules stay readable.
    older["OptionalRules"] = {false, true};
    const Game withFewerRules = LoadGame(older.dump());
    EXPECT_TRUE(withFewerRules.OptionalRules[OptionalRuleOptions::PassingPlayerOrder]);
    EXPECT_FALSE(withFewerRules.OptionalRules[OptionalRuleOptions::FactionAuction]);

    const std::string player = "/Players/" + SeatId(0).ToString();
    // Each entry names a place in the saved game and a value that makes the game unplayable there:
    // an index out of range, a player who has no seat, a missing part or an absurd amount. Even 1
    // << 30 fits in an int, so here it is the check of the game that has to refuse it.
    const std::vector<std::pair<std::string, JsonTree>> damages{
        {"/Map/HexesInPlay/0", 306},
        {"/Map/Hexes/100/Neighbors/0", -1},
        {"/Map/Hexes/100/PowerLevel", 6},
        {"/RoundScorings/5", 10},
        {"/AllFederations/1/Id", 2},
        {"/PlayerGuidsSorted/0", SeatId(3).ToString()},
        {"/AwaitingInputFromPlayers", {SeatId(3).ToString()}},
        {"/RandGenerator/inext", 56},
        {"/PowerActions/0", nullptr},
        {player + "/CurrentRoundBoosterIndex", 99},
        {player + "/StandardTechTileIds", {1}},
        {player + "/Resources/9", -1},
        {player + "/BuildMineAction", nullptr},
        {player + "/SpendPowerValue", 0},
        {player + "/TerraformingStepCost", 0},
        {player + "/BasicRange", 1 << 30},
        {player + "/MineCost/0/Amount", 1 << 30},
        {"/AllRoundScorings/3/TriggerActionTypes/0", +ActionType::GainResource},
        {"/AllStandardTechTiles/0/ActionWhenTaken", nullptr},
        {"/AllFederations/0/BonusResources", nullptr},
        {"/RoundBoosters/0/IncomeAction", nullptr},
        {"/GameHistory", JsonTree::array({{{"IntegerReply", 1}}})},
    };
    for (const auto& [place, value] : damages) {
        auto tree = JsonTree::parse(stored);
        // at throws when the place does not exist, where operator[] would add it. A renamed member
        // therefore fails the test instead of leaving the game undamaged. The tree is parsed anew
        // for each entry, so damages never add up.
        tree.at(JsonTree::json_pointer(place)) = value;
        EXPECT_THAT([&] { LoadGame(tree.dump()); }, ThrowsMessage<JsonError>(HasSubstr("cannot be played"))) << place;
    }

    // These numbers are refused with a message about the number itself, not with the general one
    // above. For example, 99 as GamePhase must be reported as "unknown value 99".
    const std::tuple<std::string, int, std::string> strangeNumbers[] = {
        {"/GamePhase", 99, "unknown value 99"},
        {player + "/SatelliteResource", -1, "unknown value -1"},
        {player + "/ExchangeActions/0/ResourcesAndAmounts/0/Amount", 1 << 30, "the number is too large"},
    };
    for (const auto& [place, value, problem] : strangeNumbers) {
        auto tree = JsonTree::parse(stored);
        tree.at(JsonTree::json_pointer(place)) = value;
        EXPECT_THAT([&] { LoadGame(tree.dump()); }, ThrowsMessage<JsonError>(HasSubstr(problem))) << place;
    }
}

// Wherever undo returns to, a stored game goes on to the same end, and what happens on a copy stays there.
TEST(StoredGameTest, StoredGamesAndCopiesPlayOnByThemselves) {
    for (int seats : {2, 3, 4}) {
        SCOPED_TRACE(seats);
        PlayedGame original(NewGame(seats));
        std::vector<std::string> ends;
        Game copy;
        original.runner.Start();
        for (int decision = 0; original.runner.NextQuestion(); ++decision, original.runner.AnswerNext()) {
            // Branches at decisions 0, 15, 30 and so on, and only if the pending question is of a
            // listed kind; the others are just answered.
            if (decision % 15 != 0 || !CanBeReturnedTo(original.runner.NextQuestion()->Kind)) continue;
            SCOPED_TRACE(decision);
            const std::string stored = SaveGame(original.game);

            // The loaded game gets a runner and a RandomPlayer of its own. It can reach the same
            // end only if a new player, given the same state, chooses as the one who has answered
            // since the start.
            PlayedGame loaded(LoadGame(stored));
            ASSERT_TRUE(SaveGame(loaded.game) == stored);
            loaded.PlayOnToEnd();
            ends.push_back(SaveGame(loaded.game));

            // The same copy serves all branches of a game, so nothing of its former content may
            // shine through; the next line compares it with a newly constructed copy.
            copy.ValueCopyBase(original.game, false, false);
            ASSERT_TRUE(SaveGame(copy) == SaveGame(Game(original.game, false, false)));
            PlayedGame played(std::move(copy));
            played.PlayOnToEnd();
            // Moves the finished game back, so that the next branch copies over a game full of
            // content and not over an empty one.
            copy = std::move(played.game);
            // What the copy did up to its end must not have reached the original.
            ASSERT_TRUE(SaveGame(original.game) == stored);
        }
        const std::string end = SaveGame(original.game);
        EXPECT_TRUE(SaveGame(LoadGame(end)) == end);
        // Without this, a game that offered no place to branch would pass unnoticed.
        EXPECT_GT(ends.size(), 3u);
        for (const std::string& other : ends) EXPECT_TRUE(other == end);
    }
}

// Scenarios bend the rules further than free games do.
TEST(StoredGameTest, GamesOfEveryScenarioCanBeLoaded) {
    // Counts through the enum as integers, so the scenarios between these two must have
    // consecutive values, and one added after WaterWorld is not covered.
    for (int scenario = +ChallengeType::TheSpiceMustFlow; scenario <= +ChallengeType::WaterWorld; ++scenario) {
        const auto challenge = static_cast<ChallengeType>(scenario);
        SCOPED_TRACE(NameOf(challenge));
        // The scenario dictates the number of players, so the settings have to be made for that
        // number.
        auto settings = SettingsFor(GameLogicController::NumberOfPlayersInChallenge(challenge));
        settings.Challenge = challenge;
        settings.ChallengeStars = 1;
        PlayedGame played(ReadyToStart(settings));
        played.runner.Start();
        played.runner.PlayToEnd();
        // As if everybody had the tile that strengthens institutes.
        const TechTile& tile = *played.game.AllStandardTechTiles[+SpecificStandardTechTile::PowerLevelTo4];
        // Raises the level by hand, whether or not a player took the tile. Loading must accept
        // such levels.
        for (auto& [id, player] : played.game.Players)
            player.StructurePowerLevels[Structure::PlanetaryInstitute] =
                As<ChangeInstituteAcademyPowerLevelAction>(tile.ActionWhenTaken).NewLevel;
        // It holds the game as it stood at the start of each round.
        const std::string end = SaveGame(played.game);
        EXPECT_TRUE(SaveGame(LoadGame(end)) == end);
    }
}

}  // namespace
}  // namespace ulvar
