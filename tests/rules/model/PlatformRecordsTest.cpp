/*
 * These tests cover the records around a game: turn times, general and network information,
 * statistics and header names. Turn times take two steps: SetPlayerTimeQuota works out a budget
 * from the old due time, and SetPlayerDueTime then adds that budget to the current time. The clock
 * is replaced by a constant, so the results can be compared exactly.
 */
#include "rules/base/HalvexConstants.h"
#include "rules/model/TurnTimeHelper.h"
#include "rules/protocol/AccountRecords.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

constexpr Guid Ada{0, 1};
constexpr Guid Ben{0, 2};

constexpr DateTime Noon{638'396'640'000'000'000, DateTimeKind::Utc};
constexpr TimeSpan Hours(int hours) { return TimeSpan::FromMinutes(hours * 60); }

TEST(TurnTimeTest, UnusedTimeCarriesOverUpToOneTurn) {
    struct Case {
        int hoursLeft;
        int budget;
    };
    // The time left plus one additional hour is the new budget, at most the 24 hours of a turn. 30
    // hours left would make 31 and are cut to 24, 5 become 6, and a player 2 hours late starts
    // from zero and gets 1.
    for (const Case& c : {Case{30, 24}, Case{5, 6}, Case{-2, 1}}) {
        Game game;
        game.UtcNow = [] { return Noon; };
        game.MetaGameInfos.GameType = GameType::Casual;
        game.MetaGameInfos.TimeForTurn = Hours(24);
        game.MetaGameInfos.AdditionalTimePerTurn = Hours(1);
        game.MetaGameInfos.PlayerDueTimes.Set(Ada, Noon + Hours(c.hoursLeft));

        TurnTimeHelper::SetPlayerTimeQuota(game, Ada);
        EXPECT_EQ(game.MetaGameInfos.PlayerTurnTimeQuotas[Ada], Hours(c.budget));
        TurnTimeHelper::SetPlayerDueTime(game, Ada);
        EXPECT_EQ(game.MetaGameInfos.PlayerDueTimes[Ada], Noon + Hours(c.budget));
        EXPECT_EQ(game.MetaGameInfos.NextTurnDueTime, Noon + Hours(c.budget));
        // Ben never got a quota, so there is nothing from which to set a due time.
        EXPECT_THROW(TurnTimeHelper::SetPlayerDueTime(game, Ben), std::out_of_range);
    }
}

TEST(TurnTimeTest, LocalGamesHaveNone) {
    Game game;
    game.MetaGameInfos.GameType = GameType::Local;
    // For a local game both calls do nothing, so the missing quota doesn't throw here either.
    TurnTimeHelper::SetPlayerTimeQuota(game, Ada);
    TurnTimeHelper::SetPlayerDueTime(game, Ada);
    EXPECT_TRUE(game.MetaGameInfos.PlayerDueTimes.empty());
}

TEST(MetaGameInfosTest, ValueCopyKeepsWhatBelongsToTheTarget) {
    MetaGameInfos source;
    source.CurrentMessageSequence = 5;
    source.GameStartDate = Noon;
    source.WinnerId = Ada;
    MetaGameInfos target;
    target.CurrentMessageSequence = 9;
    target.NextTurnDueTime = Noon;
    // Copies from source into its argument. The target keeps its own message sequence, 9 and not
    // 5, and its next due time.
    source.ValueCopy(target);
    EXPECT_EQ(target.CurrentMessageSequence, 9);
    EXPECT_EQ(target.NextTurnDueTime, Noon);
    EXPECT_EQ(target.GameStartDate, Noon);
    EXPECT_EQ(target.WinnerId, Ada);
}

TEST(NetworkGameInfosTest, ExecutesEachSignalOfAPlayerOnce) {
    constexpr Guid signal{7, 7};
    NetworkGameInfos infos;
    infos.AdditionalGameData = std::make_shared<EmptyAdditionalGameData>();
    // The question also records the signal: the first call answers no, the second yes. Signals are
    // kept per player, so the same id is still new for Ben.
    EXPECT_FALSE(infos.SignalAlreadyExecuted(Ada, signal));
    EXPECT_TRUE(infos.SignalAlreadyExecuted(Ada, signal));
    EXPECT_FALSE(infos.SignalAlreadyExecuted(Ben, signal));

    NetworkGameInfos settingsOnly = NetworkGameInfos::WithSettingsOf(infos);
    EXPECT_EQ(settingsOnly.AdditionalGameData, infos.AdditionalGameData);
    EXPECT_FALSE(settingsOnly.PlayerIds);
    // Without PlayerIds, even a signal that was never seen here counts as executed.
    EXPECT_TRUE(settingsOnly.SignalAlreadyExecuted(Ben, Guid{8, 8}));
}

TEST(StatisticsTest, CombineAddsMatchesAndKeepsTheHighestScore) {
    Statistics first;
    first.WonMatches = 2;
    first.HighestELOScore = 1500;
    first.WonAsFaction[Faction::Zerid] = 1;
    // A copy of the first, so matches add up to 2 + 2 and faction wins to 1 + 1, while the higher
    // of the two scores is kept.
    Statistics second = first;
    second.HighestELOScore = 1620;
    const Statistics sum = Statistics::Combine(first, second);
    EXPECT_EQ(sum.WonMatches, 4);
    EXPECT_EQ(sum.HighestELOScore, 1620);
    EXPECT_EQ(sum.WonAsFaction[Faction::Zerid], 2);
}

TEST(LocalAiStatisticsTest, AreKnownByTheirSetting) {
    const LocalAiStatistics won{.AiLevel = 2, .AiCount = 1, .Won = 3};
    const LocalAiStatistics lost{.AiLevel = 2, .AiCount = 1, .Games = 8};
    // AiLevel and AiCount decide equality; Won and Games differ here and don't count. The hash
    // must follow the same rule, since equal keys need equal hashes.
    EXPECT_EQ(won, lost);
    EXPECT_EQ(std::hash<LocalAiStatistics>()(won), 207920u);
    EXPECT_NE(won, LocalAiStatistics{.AiLevel = 1});
}

TEST(HalvexConstantsTest, NamesTheVersionHeaders) {
    // The name goes between the prefix and "version" without a separator of its own.
    EXPECT_EQ(HalvexConstants::HTTPVersionHeader("ulvar"), "Halvex-ulvarversion");
    EXPECT_EQ(HalvexConstants::HTTPHalvexVersionHeader(), "Halvex-version");
}

}  // namespace
}  // namespace ulvar
