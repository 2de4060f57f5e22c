/*
 * Drives the server's side of a game directly: recording and sending answers, running computer
 * players, replacing people who leave, comparing and checking settings, creating and starting
 * games, and summing them up. Most cases use a prepared game in its first round with a message
 * port that refers to it, then look at the recorded steps and the messages waiting to be sent. The
 * ranked case goes through the whole platform, because it compares a hosted game with one rebuilt
 * from its record.
 */
#include "server/BackendGameLogicController.h"

#include "ai/RandomPlayer.h"
#include "rules/engine/RecordedGame.h"
#include "server/ServerAchievementsManager.h"
#include "tests/support/RunningGame.h"
#include "tests/support/platform/GameHash.h"
#include "tests/support/platform/OnlineTable.h"

#include <gmock/gmock.h>

namespace ulvar::BackendGameLogicController {
namespace {

using testing::ElementsAre;
using testing::ThrowsMessage;

/// An online game of people in its first round.
struct OnlineGame : RunningGame {
    // Runs after the members below exist, so the settings can already be handed to the game. Both
    // keep the same object, and a test that changes settings changes what the game sees.
    explicit OnlineGame(int seats, GameType type = GameType::Casual) : RunningGame(seats) {
        game.UtcNow = PlatformTime;
        game.MetaGameInfos.GameType = type;
        game.NetworkGameInfos->AdditionalGameData = settings;
    }
    // Counts who is marked as having dropped out, which is not the same as being played by the
    // computer.
    int NumLeavers() const {
        return static_cast<int>(std::ranges::count_if(game.Players, [](const auto& p) { return p.second.DroppedOut; }));
    }

    std::shared_ptr<UlvarAdditionalData> settings = std::make_shared<UlvarAdditionalData>();
    // The base class is built first, so the game and its list of players are ready when the port
    // takes them.
    ServerMessageManager port{"ulvar", game, game.PlayerGuidsSorted};
};

TEST(ServerMessageManagerTest, NumbersAndSharesWhatItRecords) {
    OnlineGame online(3);
    // Computers decide on the server and need no messages, so this seat must be missing from those
    // to send.
    online.Seat(2).IsAI = true;
    online.port.RequestEndTurn(online.player.Id, {});
    online.port.RequestCompleteInteger(online.player.Id, 5, {});

    const auto& recorded = online.game.TurnSteps->at(0).Actions;
    ASSERT_EQ(recorded.size(), 2u);
    EXPECT_EQ(recorded[1]->GameMessageNumber, 2);
    EXPECT_EQ(online.game.MetaGameInfos.CurrentMessageSequence, 2);
    // These lists hold shared pointers, so equality means that the very same messages are recorded
    // and sent, to the sender as well.
    EXPECT_EQ(online.port.MessagesToSend[SeatId(0)], recorded);
    EXPECT_EQ(online.port.MessagesToSend[SeatId(1)], recorded);
    EXPECT_FALSE(online.port.MessagesToSend.Contains(SeatId(2)));

    const Guid id = recorded[1]->MessageID;
    // Putting a message again gives it a new id. The recorded one changes too, since it is the
    // same object.
    online.port.PutMsg(SeatId(1), online.game.Id, recorded[1]);
    EXPECT_NE(recorded[1]->MessageID, id);

    // Without receivers an answer must still be recorded in full, or the game couldn't be rebuilt
    // from its record.
    online.port.ReceiverIds.clear();
    online.port.RequestEndTurn(online.player.Id, {});
    EXPECT_EQ(recorded.back()->GameId, online.game.Id) << "though nobody else hears of it";
}

TEST(ServerMessageManagerTest, OpensAStepForEachTurnOfSomeGames) {
    // For three prefixes the end of a turn opens a new step; the others keep one step for the
    // whole game. The last pair shows that the case of the letters counts.
    for (const auto& [prefix, steps] : {std::pair("ulvar", 1u), {"zon", 2u}, {"wiq", 2u}, {"muj", 2u}, {"WIQ", 1u}}) {
        OnlineGame online(2);
        online.port.GamePrefix = prefix;
        online.port.RequestCompleteInteger(online.player.Id, 5, {});
        online.port.RequestEndTurn(online.player.Id, {});
        EXPECT_EQ(online.game.TurnSteps->size(), steps) << prefix;
        // Numbers run on across steps: this is the third message even where it is the first of its
        // step.
        online.port.RequestCompleteInteger(SeatId(1), 5, {});
        EXPECT_EQ(online.game.TurnSteps->back().Actions.back()->GameMessageNumber, 3) << prefix;
    }
}

TEST(ServerPlayersTest, ComputersAreAsStrongAsWhoeverIsAwaitedFirst) {
    OnlineGame online(2);
    // Without a level of their own for the awaited person, computers play at level 3.
    EXPECT_EQ(DetermineAiStrength(online.game), 3);
    online.game.NetworkGameInfos->AiPlayersLevelMap->Set(online.player.Id, 1);
    EXPECT_EQ(DetermineAiStrength(online.game), 1);
    // With nobody awaited there is no one to take the level from, and 0 is the answer.
    online.game.AwaitingInputFromPlayers.clear();
    EXPECT_EQ(DetermineAiStrength(online.game), 0);

    std::vector<double> seconds;
    // The seconds double with the level, from 1 at level 0 to 16 at level 4. Levels outside that
    // range count as the nearest end, so -1 gives 1 and 7 gives 16.
    for (int level : {-1, 0, 1, 2, 3, 4, 7}) seconds.push_back(BudgetOfLevel(level).Seconds.value());
    EXPECT_THAT(seconds, ElementsAre(1, 1, 2, 4, 8, 16, 16));
}

// Also decisions in the middle of a turn, where a person was taken over.
TEST(ServerPlayersTest, ComputersTakeUpAnyDecision) {
    OnlineGame online(2);
    RandomPlayer computer;
    EXPECT_THAT([&] { RunServerAI(online.game, online.port, computer); },
                ThrowsMessage<RulesError>("No AI Player found, but RunServerAI called."));
    // Now a computer is awaited, but the end of a round is not a decision it could answer.
    online.player.IsAI = true;
    online.game.RoundDescription.ActionToComplete = std::make_shared<RoundEndAction>();
    EXPECT_THAT([&] { RunServerAI(online.game, online.port, computer); },
                ThrowsMessage<RulesError>("Don't know where to start from: RoundEnd"));

    // The planet and the vessaformer are each noted twice, in the hex and in a bitboard. Both have
    // to be set by hand here, or the rules would see a board that contradicts itself.
    Hex& project = online.game.Map.Hexes[100];
    project.Planet = PlanetType::Transdim;
    online.game.Map.PlanetTypeBitboards[PlanetType::Transdim].turnOn(100);
    project.HasVessaformer = true;
    project.PrimaryOwner = online.player.Id;
    online.player.VessaformerBitboard.turnOn(100);
    online.Run(std::make_shared<ConvertTransdimAction>());
    // Makes sure that the game really waits in the middle of a turn before the computer takes
    // over.
    ASSERT_EQ(online.Pending(), ActionType::ConvertTransdim);
    RunServerAI(online.game, online.port, computer);
    EXPECT_EQ(project.Planet, PlanetType::Vessa);
    EXPECT_EQ(online.game.TurnSteps->at(0).Actions.size(), 1u);
}

TEST(ServerLeaversTest, SeatsGoToTheComputerWhereTheGameAllowsIt) {
    OnlineGame online(3);
    const Guid leaver = online.player.Id;
    // With three people in a casual game this way of giving up is refused.
    EXPECT_THAT([&] { SurrenderOnServer(online.game, leaver, online.port); },
                ThrowsMessage<RulesError>("mode not yet planned"));
    online.game.MetaGameInfos.GameType = GameType::Local;
    // A local game accepts the call but changes nothing: no leaver and no recorded message.
    SurrenderOnServer(online.game, leaver, online.port);
    EXPECT_EQ(online.NumLeavers(), 0);
    EXPECT_TRUE(online.game.TurnSteps->at(0).Actions.empty());

    // Two people remain after the first leaver, so the game goes on.
    ReplaceMissingPlayers(online.game, {leaver}, online.port);
    EXPECT_FALSE(online.game.MetaGameInfos.GameEnded);
    // Naming both others at once ends the game with two leavers, not three: the last person is not
    // marked as dropped out.
    ReplaceMissingPlayers(online.game, {SeatId(1), SeatId(2)}, online.port);
    EXPECT_TRUE(online.game.MetaGameInfos.GameEnded);
    EXPECT_EQ(online.NumLeavers(), 2);
}

TEST(ServerSettingsTest, LobbiesMatchWhereTheFilterAsks) {
    // The two differ in nearly everything a filter can ask about. Their rules agree at the first
    // place and differ at the second and the fifth.
    UlvarAdditionalData wanted, lobby;
    wanted.OptionalRules = {false, true, false, false, false};
    lobby.OptionalRules = {false, false, false, false, true};
    wanted.NumSectors = 7;
    wanted.Challenge = ChallengeType::RingWorld;
    wanted.ChallengeStars = 2;
    wanted.FactionSelectionMethod = FactionSelectionMethod::Random;
    wanted.Factions = {Faction::None, Faction::Rurud};
    lobby.Factions = {Faction::Rurud, Faction::Zivav};
    lobby.GameType = GameType::Casual;

    // One question to the filter and whether the two settings should still match; the name appears
    // when a case fails.
    struct Case {
        const char* asked;
        std::function<void(UlvarAdditionalDataFilter&)> ask;
        bool matches;
    };
    for (const Case& c : {
             Case{"nothing", [](auto&) {}, true},
             Case{"game type", [](auto& filter) { filter.GameType = true; }, false},
             Case{"a rule that is the same", [](auto& filter) { filter.OptionalRules = {true}; }, true},
             Case{"a rule that is not",
                  [](auto& filter) {
                      filter.OptionalRules = {false, true};
                  },
                  false},
             Case{"a rule that neither names", [](auto& filter) { filter.OptionalRules.emplace(5).push_back(true); },
                  true},
             Case{"sectors", [](auto& filter) { filter.NumSectors = true; }, false},
             Case{"scenario", [](auto& filter) { filter.Challenge = true; }, false},
             Case{"stars", [](auto& filter) { filter.ChallengeStars = true; }, false},
             Case{"how factions are chosen", [](auto& filter) { filter.FactionSelectionMethod = true; }, false},
             Case{"factions", [](auto& filter) { filter.Factions = true; }, true},
         }) {
        // A fresh filter for each case asks about nothing, so a failure points to the one field
        // that was set.
        UlvarAdditionalDataFilter filter;
        c.ask(filter);
        EXPECT_EQ(CompareAdditionalGameData(&filter, &wanted, &lobby), c.matches) << c.asked;
    }
    UlvarAdditionalDataFilter factions;
    factions.Factions = true;
    // Swapped, Zivav is wanted and missing. In the other direction Faction::None is passed over
    // and Rurud is found.
    EXPECT_FALSE(CompareAdditionalGameData(&factions, &lobby, &wanted)) << "a faction that isn't there";
    // No filter is not an empty filter: this one matches nothing, the empty one above matches
    // whatever it gets.
    EXPECT_FALSE(CompareAdditionalGameData(nullptr, &wanted, &lobby));

    EXPECT_TRUE(IsSetupValid(lobby));
    // A list shorter than the number of rules is still valid.
    wanted.OptionalRules = {false};
    EXPECT_TRUE(IsSetupValid(wanted));
    // Changing just the way factions are chosen makes valid settings invalid.
    lobby.FactionSelectionMethod = FactionSelectionMethod::Assigned;
    EXPECT_EQ(GetSetupValidationErrorCode(lobby), 1);
}

TEST(ServerSettingsTest, RankedGamesCanBeCreatedAgainFromTheirSettings) {
    std::vector<MatchMakingQueueRequest> requests(2);
    for (std::size_t i = 0; i < requests.size(); ++i) requests[i].UserInfo->HalvexId = SeatId(static_cast<int>(i));
    const auto settings = std::make_shared<UlvarAdditionalData>();
    settings->OptionalRules = std::vector<bool>(5);
    settings->NumSectors = 7;
    settings->TurnTimeInMinutes = 60;

    Platform platform(PlatformTime, PlayAtRandom);
    HostedGame& hosted = platform.StartRankedGame(requests, settings);
    // Starting the game writes the seed it drew into the shared settings, which is what lets the
    // game be created again.
    EXPECT_GT(settings->RandomSeed, 0);
    EXPECT_EQ(HashOf(RebuildGame(hosted.Stored(), PlatformTime)), HashOf(hosted.State()));

    // The new game has the same id, seats and seed as the hosted one but hasn't started, so it
    // awaits nobody.
    const Game fresh = CreateNewGameForReloadByTurnSteps(hosted.State(), PlatformTime);
    EXPECT_EQ(fresh.Id, hosted.State().Id);
    EXPECT_EQ(fresh.MetaGameInfos.GameType, GameType::Ranked);
    EXPECT_EQ(fresh.RandomSeed, settings->RandomSeed);
    EXPECT_EQ(fresh.PlayerGuidsSorted, hosted.State().PlayerGuidsSorted);
    EXPECT_TRUE(fresh.AwaitingInputFromPlayers.empty());

    // What is taken from a game are its choices alone; its id and the players' names are left out.
    const UlvarAdditionalData choices = GetAdditionalGameData(hosted.State());
    EXPECT_EQ(choices.RandomSeed, settings->RandomSeed);
    EXPECT_EQ(choices.NumSectors, 7);
    EXPECT_TRUE(choices.GameId.IsEmpty());
    EXPECT_FALSE(choices.SortedPlayerNamePairs);

    // One request is left, fewer than the game needs.
    requests.pop_back();
    EXPECT_THAT([&] { platform.StartRankedGame(requests, settings); },
                ThrowsMessage<RulesError>("you need at least 2 players for YOT"));
}

TEST(ServerStartTest, RefusesGamesThatNobodyCouldPlayAgain) {
    CustomGameDescription description;
    description.SortedPlayerNamePairs = {{.Id = SeatId(0)}, {.Id = SeatId(1)}};
    const auto settings = std::make_shared<UlvarAdditionalData>();
    settings->OptionalRules = std::vector<bool>(5);
    settings->NumSectors = 7;
    description.AdditionalGameData = settings;
    Game game = CreateGame(description, PlatformTime);
    // No receivers are needed, since the case looks at the game alone.
    ServerMessageManager port("ulvar", game, {});
    EXPECT_THAT([&] { StartGameOnServer(game, port); }, ThrowsMessage<RulesError>("The game has no rules version"));
    // The record has to name the rules it was played by. Once it does, the same game starts and
    // awaits somebody.
    game.NetworkGameInfos.emplace().Version = GameLogicController::LogicVersion;
    StartGameOnServer(game, port);
    EXPECT_FALSE(game.AwaitingInputFromPlayers.empty());
}

TEST(GameSummariesTest, ShowWhoIsAwaitedAndWhatStandsOnTheBoard) {
    RunningGame running(2);
    // Without the online part the summary has to leave the ready players out instead of failing.
    running.game.NetworkGameInfos.reset();
    running.game.AwaitingInputFromPlayers.clear();
    // Somebody who merely has to end the turn counts as a current player too.
    running.game.AwaitingEndTurnFromPlayers = {SeatId(1)};
    // The summary lists factions in the order of HexesInPlay, so the owner appears at place 3
    // there, whatever the number of the hex.
    const int hex = running.game.Map.HexesInPlay.at(3);
    running.game.Map.Hexes[hex].PrimaryOwner = SeatId(0);
    running.player.Faction = Faction::Zivav;

    const CompactGame summary = CreateCompactGame(running.game);
    EXPECT_THAT(*summary.CurrentPlayers, ElementsAre(SeatId(1)));
    EXPECT_FALSE(summary.ReadyPlayers);
    EXPECT_EQ(summary.Players->at(1).Name, "Player 2");
    EXPECT_EQ(summary.GameState->HexesFaction->at(3), +Faction::Zivav);
    EXPECT_EQ(summary.GameState->HexesFaction->at(4), +Faction::None);
}

TEST(AchievementsTest, FollowFromStatistics) {
    // Returns the names earned with the given number of wins. One win with each of two factions is
    // enough for their achievements, and each name must come with one message.
    const auto earned = [](int won) {
        Statistics statistics;
        statistics.WonMatches = won;
        statistics.WonAsFaction[Faction::Revorov] = 1;
        statistics.WonAsFaction[Faction::Zivav] = 2;
        ServerAchievementsManager manager;
        manager.CheckStatisticsAchievements(statistics, SeatId(0));
        std::vector<std::string> names;
        for (const auto& achievement : manager.AchievementsToUnlock) names.push_back(achievement.AchievementName);
        EXPECT_EQ(manager.MsgsToSend.size(), names.size());
        return names;
    };
    // A hundred wins is the exact limit for Champion; 99 stay below it. General names come before
    // those of factions.
    EXPECT_THAT(earned(99), ElementsAre("Noob", "Revorov", "Zivav"));
    EXPECT_THAT(earned(100), ElementsAre("Noob", "Champion", "Revorov", "Zivav"));
}

}  // namespace
}  // namespace ulvar::BackendGameLogicController
