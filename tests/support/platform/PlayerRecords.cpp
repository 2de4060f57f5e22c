#include "tests/support/platform/PlayerRecords.h"

#include "server/ServerAchievementsManager.h"

namespace ulvar {
namespace {

/// The game as a line of the account's statistics.
Statistics ResultOf(const Game& game, const Guid& account) {
    const Dictionary<Guid, int>& ranks = game.MetaGameInfos.PlayerIdRankDictionary;
    const bool won = std::ranges::none_of(ranks, [&](const auto& rank) { return rank.second > ranks[account]; });
    Statistics result = game.Players[account].Stats;
    const bool ranked = game.MetaGameInfos.GameType == GameType::Ranked;
    ++(ranked ? result.PlayedMatches : result.PlayedFriendlyMatches);
    if (won)
        ++(ranked ? result.WonMatches : result.WonFriendlyMatches);
    else
        ++(ranked ? result.LostMatches : result.LostFriendlyMatches);
    return result;
}

}  // namespace

std::vector<std::shared_ptr<HalvexMessageBase>> PlayerRecords::AddGame(const Game& game, const Guid& account) {
    Record& record = records_[account];
    record.statistics = Statistics::Combine(record.statistics, ResultOf(game, account));

    ServerAchievementsManager earned;
    earned.CheckStatisticsAchievements(record.statistics, account);
    std::vector<std::shared_ptr<HalvexMessageBase>> news;
    for (std::size_t i = 0; i < earned.MsgsToSend.size(); ++i)
        if (record.achievements.insert(earned.AchievementsToUnlock[i].AchievementName).second)
            news.push_back(earned.MsgsToSend[i]);
    return news;
}

}  // namespace ulvar
