/*
 * Checks how CreateNewGame turns settings into a game that is ready for its start phase. Settings
 * come from SettingsFor, are changed by the test and handed over with a clock, which may be null
 * when a seed is known. Scenarios and the first game override parts of the settings, and these
 * tests pin which parts. The last two tests go through settings that must be refused.
 */
#include "tests/support/NewGames.h"

#include <gmock/gmock.h>

#include "rules/model/Json.h"
#include "rules/protocol/OnlineGames.h"

namespace ulvar {
namespace {

using namespace GameLogicController;
using testing::ElementsAre;

/// 1 second and 2 milliseconds after the start of the second day of year 1.
DateTime SomeTime() { return {(86'400 + 1) * TimeSpan::TicksPerSecond + 20'000, DateTimeKind::Utc}; }

TEST(NewGame, StandsAtTheBeginningOfItsStartPhase) {
    const Game game = CreateNewGame(SettingsFor(3), SomeTime);

    EXPECT_EQ(game.GamePhase, GamePhase::StartPhase);
    // No round has begun, so the index stands one before 0.
    EXPECT_EQ(game.CurrentRoundIndex, -1);
    EXPECT_TRUE(game.RoundDescription.EnqueuedActions.empty());
    EXPECT_FALSE(game.NetworkGameInfos);
    EXPECT_EQ(game.RandomSeed, 12345);
    // Three players normally get eight sectors. The first game further down gets ten for the same
    // number.
    EXPECT_EQ(game.Map.SectorLocationsInPlay.size(), 8u);
    EXPECT_EQ(game.AvailableFactions.size(), 14u);
    EXPECT_EQ(game.FederationTilesLeft, std::vector<int>(6));
    EXPECT_EQ(game.PowerActionUsedLog.size(), 7u);
    EXPECT_EQ(game.QICActionUsedLog.size(), 3u);

    EXPECT_THAT(game.PlayerGuidsSorted, ElementsAre(SeatId(0), SeatId(1), SeatId(2)));
    // In each area the first list holds the players in seat order, and the second is still empty.
    for (const Game::RankingsOfArea& area : game.ResearchRankings) {
        EXPECT_EQ(area[0], game.PlayerGuidsSorted);
        EXPECT_TRUE(area[1].empty());
    }
    for (const auto& [id, player] : game.Players) {
        EXPECT_EQ(player.Id, id);
        EXPECT_EQ(player.Faction, Faction::None);
        EXPECT_TRUE((*game.StoredOfflineActions)[id].empty());
        EXPECT_EQ(game.MetaGameInfos.PlayerDueTimes[id], SomeTime() + TimeSpan::FromMinutes(30));
    }
    EXPECT_EQ(game.MetaGameInfos.GameStartDate, SomeTime());
}

TEST(NewGame, TakesAMissingSeedFromTheClock) {
    NewGameSettings settings = SettingsFor(2);
    settings.RandomSeed = 0;
    // A seed of 0 counts as missing. The full day in SomeTime adds nothing, and the rest gives 1 *
    // 1000 + 2 = 1002.
    EXPECT_EQ(CreateNewGame(settings, SomeTime).RandomSeed, 1002);
    // The clock is needed to make a seed, so null is refused here. With the seed 5 below, null is
    // accepted.
    EXPECT_THROW(CreateNewGame(settings, nullptr), std::invalid_argument);
    settings.RandomSeed = 5;
    EXPECT_EQ(CreateNewGame(settings, nullptr).RandomSeed, 5);
}

TEST(NewGame, ScenariosBringTheirOwnSettings) {
    // The last value is left out because CreateNewGame refuses it, as the test of unusable
    // settings shows.
    for (int value = 1; value < +ChallengeType::TestNewComponents; ++value) {
        const auto challenge = static_cast<ChallengeType>(value);
        SCOPED_TRACE(NameOf(challenge));
        NewGameSettings settings = SettingsFor(NumberOfPlayersInChallenge(challenge));
        settings.Challenge = challenge;
        settings.ChallengeStars = 2;
        // A plain game would refuse this short list. A scenario puts its own five rules in its
        // place, so it does no harm here.
        settings.OptionalRules = {true};
        const Game game = CreateNewGame(settings, nullptr);

        EXPECT_EQ(game.FactionSelectionMethod, FactionSelectionMethod::Assigned);
        EXPECT_EQ(game.AvailableFactions.size(), game.Players.size());
        // The scenario's own seed wins over the one in the settings.
        EXPECT_NE(game.RandomSeed, settings.RandomSeed);
        EXPECT_THAT(game.OptionalRules.values, ElementsAre(false, true, false, false, false));
        const bool moreTokens = challenge == ChallengeType::TheHitchhikersGuideToTerraforming;
        EXPECT_EQ(game.FederationTilesLeft.size(), moreTokens ? 8u : 6u);
        EXPECT_EQ(game.PowerActionUsedLog.size(), game.PowerActions.size());

        // The description carries only the id, the turn time and the players. Equal JSON shows
        // that the rest follows from the scenario and its stars, and that both ways of creating it
        // lead to the same game.
        CustomGameDescription description;
        description.GameId = settings.GameId;
        description.TurnTimeInMinutes = settings.TurnTimeInMinutes;
        description.SortedPlayerNamePairs = settings.SortedPlayerNamePairs;
        EXPECT_EQ(ToJson(CreateNewChallenge(challenge, 2, description, nullptr)), ToJson(game));
    }
}

TEST(NewGame, FirstGameKeepsTheSetupSimple) {
    NewGameSettings settings = SettingsFor(3);
    settings.OptionalRules = std::vector<bool>(5, true);
    settings.FactionSelectionMethod = FactionSelectionMethod::Assigned;
    const Game game = CreateNewGame(settings, nullptr);

    // The method asked for was Assigned, and all five rules were switched on. The first game goes
    // back to PlayerChoice and keeps only the first three rules.
    EXPECT_EQ(game.FactionSelectionMethod, FactionSelectionMethod::PlayerChoice);
    EXPECT_THAT(game.OptionalRules.values, ElementsAre(true, true, true, false, false));
    // The fixed first mines of three players need the full board.
    EXPECT_EQ(game.Map.SectorLocationsInPlay.size(), 10u);
}

TEST(NewGame, RefusesFactionsThatCannotPlayTogether) {
    using enum Faction;
    using enum FactionSelectionMethod;
    struct Case {
        FactionSelectionMethod method;
        std::optional<std::vector<Faction>> factions;
        std::string error;
    };
    // Revorov and Derarid share the home planet Terra and so one color. Assigned needs one faction
    // per seat, all of different colors. Limited needs enough colors for the seats: Revorov,
    // Derarid and Vavirud offer two for three players, and Vevizo brings the third. PlayerChoice
    // accepts even a list that is too short.
    const Case cases[] = {
        {Assigned, {}, "Faction list missing"},
        {Assigned, {{Revorov, Vavirud}}, "Wrong size faction list"},
        {Assigned, {{Revorov, Vavirud, Derarid}}, "Factions have same color"},
        {Assigned, {{Revorov, Vavirud, Vevizo}}, ""},
        {Limited, {{Revorov, Derarid, Vavirud}}, "Not enough free colors"},
        {Limited, {{Revorov, Derarid, Vavirud, Vevizo}}, ""},
        {Limited, {}, ""},
        {PlayerChoice, {{Revorov, Derarid}}, ""},
    };
    for (const auto& [method, factions, error] : cases) {
        NewGameSettings settings = SettingsFor(3);
        settings.FactionSelectionMethod = method;
        settings.Factions = factions;
        // An empty text means that the game was created. Only RulesError is caught, so another
        // kind of exception fails the test.
        std::string thrown;
        try {
            CreateNewGame(settings, nullptr);
        } catch (const RulesError& refusal) {
            thrown = refusal.what();
        }
        EXPECT_EQ(thrown, error);
    }
}

TEST(NewGame, RefusesSettingsThatMakeNoGame) {
    // Each entry spoils one thing in settings that are made anew for it, so one refusal cannot
    // hide another. Five rules are known, which makes a list of six too long.
    const std::pair<const char*, void (*)(NewGameSettings&)> cases[] = {
        {"no optional rules", [](NewGameSettings& s) { s.OptionalRules.clear(); }},
        {"unknown optional rules", [](NewGameSettings& s) { s.OptionalRules.resize(6); }},
        {"a first game without all rules", [](NewGameSettings& s) { s.OptionalRules = {true}; }},
        {"one person on two seats", [](NewGameSettings& s) { s.SortedPlayerNamePairs[1].Id = SeatId(0); }},
        {"nobody on a seat", [](NewGameSettings& s) { s.SortedPlayerNamePairs[1].Id = Guid::Empty; }},
        {"an unfinished scenario", [](NewGameSettings& s) { s.Challenge = ChallengeType::TestNewComponents; }},
    };
    for (const auto& [name, spoil] : cases) {
        NewGameSettings settings = SettingsFor(4);
        spoil(settings);
        // The kind of exception is left open here, unlike in the test of factions, where the text
        // is compared.
        EXPECT_ANY_THROW(CreateNewGame(settings, nullptr)) << name;
    }
}

}  // namespace
}  // namespace ulvar
