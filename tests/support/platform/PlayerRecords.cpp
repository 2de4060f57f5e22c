/*
 * Counts finished games into one record per account. Rate adjusts the ratings of a game's people
 * together and writes them back, and AddGame copies the rating it finds into the statistics, so
 * Rate goes first where a game changes ratings. AddGame looks for rating results in the game
 * itself, while Rate only returns them, so the caller has to put them there in between for the
 * comparison with stronger opponents.
 */
#include "tests/support/platform/PlayerRecords.h"

#include "server/ServerAchievementsManager.h"

namespace ulvar {
namespace {

// A higher rank number is better, and those who share the highest have all won: with 3, 3 and 1,
// both accounts at 3 are winners.
bool HasWon(const Game& game, const Guid& account) {
    const Dictionary<Guid, int>& ranks = game.MetaGameInfos.PlayerIdRankDictionary;
    return std::ranges::none_of(ranks, [&](const auto& rank) { return rank.second > ranks[account]; });
}

/// The game as a line of the account's statistics.
Statistics ResultOf(const Game& game, const Guid& account) {
    Statistics result = game.Players[account].Stats;
    const bool ranked = game.MetaGameInfos.GameType == GameType::Ranked;
    ++(ranked ? result.PlayedMatches : result.PlayedFriendlyMatches);
    if (HasWon(game, account))
        ++(ranked ? result.WonMatches : result.WonFriendlyMatches);
    else
        ++(ranked ? result.LostMatches : result.LostFriendlyMatches);
    return result;
}

/// Whoever has so much more is expected to win ten games out of eleven.
constexpr int MuchStronger = 400;

bool HasBeatenMuchStronger(const Game& game, const Guid& account) {
    const auto& results = game.NetworkGameInfos->EloMatchResults;
    if (!results || !HasWon(game, account)) return false;
    // The account needs a line in the results, which Rate makes for everybody but the pure
    // computer players. With 1000 points before the game, a loser who had 1400 counts and one who
    // had 1399 does not.
    const int own = std::ranges::find(*results, account, &MatchResult::AccountId)->RankingPointsOld;
    return std::ranges::any_of(*results, [&](const MatchResult& other) {
        return !HasWon(game, other.AccountId) && other.RankingPointsOld >= own + MuchStronger;
    });
}

}  // namespace

std::vector<MatchResult> PlayerRecords::Rate(const Game& game, const std::set<Guid>& timedOut) {
    std::vector<MatchResult> results;
    for (const Guid& id : game.PlayerGuidsSorted) {
        // Skipped before Of is called, which would create a record for the computer player.
        if (Contains(*game.NetworkGameInfos->PureAIPlayers, id)) continue;
        const double position = game.MetaGameInfos.PlayerIdRankDictionary[id];
        results.push_back({.CurrentPlayerRank = Of(id).Rating,
                           .MatchPosition = position,
                           .TimedOut = timedOut.contains(id),
                           .AccountId = id});
    }
    // Needs the lines of all people at once, with their ratings from before the game.
    DoRankAdjustment(results);
    for (MatchResult& result : results) {
        Of(result.AccountId).Rating = CurrentRankOf(result);
        result.RankingPoints = CurrentRankOf(result).PublicRating;
        result.RankingPointsOld = OldRankOf(result).PublicRating;
        result.RankName = RankNameOf(result.RankingPoints);
        result.RankNameOld = RankNameOf(result.RankingPointsOld);
    }
    return results;
}

std::vector<std::shared_ptr<HalvexMessageBase>> PlayerRecords::AddGame(const Game& game, const Guid& account) {
    Record& record = Of(account);
    Statistics result = ResultOf(game, account);
    result.CurrentELOScore = result.HighestELOScore = record.Rating.PublicRating;
    // The totals come first, because the statistics achievements are judged by them and not by the
    // single game.
    record.Statistics = Statistics::Combine(record.Statistics, result);

    ServerAchievementsManager earned;
    earned.CheckStatisticsAchievements(record.Statistics, account);
    if (HasBeatenMuchStronger(game, account)) earned.ExecuteEloQuentAchievement(account);
    std::vector<std::shared_ptr<HalvexMessageBase>> news;
    // Message and achievement belong together by index. insert reports whether the name is new to
    // the record, so an achievement met again brings no second message.
    for (std::size_t i = 0; i < earned.MsgsToSend.size(); ++i)
        if (record.Achievements.insert(earned.AchievementsToUnlock[i].AchievementName).second)
            news.push_back(earned.MsgsToSend[i]);
    return news;
}

void PlayerRecords::AddLocalGame(const Guid& account, const InsertLocalAiStatisticsSignal& game) {
    std::vector<LocalAiStatistics>& results = Of(account).LocalResults;
    LocalAiStatistics line{
        .AiLevel = game.AiLevel, .AiCount = game.AiCount, .Scenario = game.Scenario, .Highscore = game.Score};
    const auto found = std::ranges::find(results, line);
    LocalAiStatistics& known = found == results.end() ? results.emplace_back(line) : *found;
    ++known.Games;
    known.Won += game.Won ? 1 : 0;
    known.Highscore = std::max(known.Highscore, game.Score);
}

std::vector<std::string> PlayerRecords::AllAchievements() {
    std::vector<std::string> names{"Noob", "DavidGoliath", "Champion"};
    for (int faction = 0; faction < +Faction::COUNT; ++faction) names.push_back(NameOf(static_cast<Faction>(faction)));
    const auto addScenarios = [&](const std::string& prefix) {
        // Counts through the numbers of the enum with both ends included, so a scenario outside
        // these two gets no name here.
        for (int scenario = +ChallengeType::TheSpiceMustFlow; scenario <= +ChallengeType::WaterWorld; ++scenario)
            names.push_back(prefix + NameOf(static_cast<ChallengeType>(scenario)));
    };
    names.push_back("AvatarCollector");
    addScenarios("");
    names.push_back("Unstoppable");
    addScenarios("Avatar");
    return names;
}

}  // namespace ulvar
