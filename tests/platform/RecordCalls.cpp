/*
 * Answers the hub calls about what players have achieved: statistics, ranking, achievements,
 * results against computer players on their own devices, and replays. Nearly everything is read
 * from Games.Records() or from the hosted games when a call comes in, so the answers follow the
 * games without being updated. Only the list of removed replays is kept here, shared by the
 * handler that fills it and the one that reads it.
 */
#include "tests/platform/PlatformServer.h"

namespace ulvar {

namespace {

// The segment starts this far above one's own row. With ten rows in all, that leaves four below
// it.
constexpr int RowsAbove = 5;
constexpr int RowsInAll = 10;

}  // namespace

void PlatformServer::AddRecordCalls() {
    On(GameCalls::Statistics, [this](const Guid&, const StatisticsSignal& signal) {
        PlayerRecords::Record& record = Games.Records().Of(signal.UserId);
        StatisticsReplySignal reply;
        // No game means "ulvar". Another game gets its own kind of statistics and no achievements.
        // The square brackets add an entry for a game that the record doesn't have yet, so the
        // record can't be const.
        if (const std::string game = signal.Game.value_or("ulvar"); game != "ulvar") {
            reply.GameStatistics = std::make_shared<DummyStatistics>(record.OtherGames[game]);
            return reply;
        }
        reply.GameStatistics = std::make_shared<Statistics>(record.Statistics);
        reply.AllAchievements = PlayerRecords::AllAchievements();
        // Copies the set of names into the list that the reply carries.
        reply.UnlockedAchievements.emplace(record.Achievements.begin(), record.Achievements.end());
        return reply;
    });
    // Builds the whole table for each call, because a rank depends on everybody's rating. Sorting
    // by the negated rating puts the highest first while names still run from A to Z.
    On(GameCalls::Ranking, [this](const Guid&, const GuidSignal& account) {
        std::vector<RankingEntry> rows;
        for (const auto& [id, person] : People.All()) {
            const PlayerRecords::Record& record = Games.Records().Of(id);
            rows.push_back({.AccountId = id,
                            .DisplayName = person.Profile.DisplayName,
                            .EloScore = record.Rating.PublicRating,
                            .RankName = PlayerRecords::RankNameOf(record.Rating.PublicRating),
                            .WonMatches = record.Statistics.WonMatches,
                            .LostMatches = record.Statistics.LostMatches});
        }
        // Ids are random, and equal people have to stand in the same order on each platform.
        std::ranges::sort(rows, {}, [](const RankingEntry& row) { return std::pair(-row.EloScore, row.DisplayName); });
        // Ranks are plain positions from 1 on, also among equals: ratings of 1200, 1200 and 1100
        // get ranks 1, 2 and 3.
        for (std::size_t i = 0; i < rows.size(); ++i) rows[i].Rank = static_cast<int>(i) + 1;

        // Cuts the range to the rows that exist, so a part can be shorter than ten. With 12 rows
        // and one's own at index 2, first is -3 and end is 7, which leaves rows 0 to 6. At index 9
        // it is 4 to 14, which leaves rows 4 to 11.
        const auto part = [&](std::ptrdiff_t first, std::ptrdiff_t end) {
            return std::vector(rows.begin() + std::max<std::ptrdiff_t>(first, 0),
                               rows.begin() + std::min(end, std::ssize(rows)));
        };
        // Has to come after the sorting, as the position found here decides the segment and the
        // row already needs its rank.
        const auto own = std::ranges::find(rows, account.Guid, &RankingEntry::AccountId);
        if (own == rows.end()) throw std::runtime_error("There is no such account");
        const std::ptrdiff_t first = own - rows.begin() - RowsAbove;
        RankingReplySignal reply;
        reply.RankingInfo = {.Top10 = part(0, RowsInAll),
                             .MySegment = part(first, first + RowsInAll),
                             .MyRank = own->Rank,
                             .MyRankName = own->RankName};
        return reply;
    });

    On(GameCalls::RankName, [this](const Guid& account, const EmptySignal&) {
        RankNameReplySignal reply;
        // Taken from the same rating as in the ranking, so both calls give the same name.
        reply.RankName = PlayerRecords::RankNameOf(Games.Records().Of(account).Rating.PublicRating);
        return reply;
    });

    // Achievements

    const auto achievementsOf = [this](const Guid& account) {
        AchievementsInfoSignal reply;
        // Filled in even for somebody without achievements, who then gets an empty collection and
        // not a missing one.
        reply.AchievementInfo.emplace();
        for (const std::string& name : Games.Records().Of(account).Achievements)
            reply.AchievementInfo->TriggeredAchievements->Set(name, {.Name = name, .Count = 1, .Unlocked = true});
        return reply;
    };
    On(GameCalls::Achievements, [=](const Guid&, const GuidSignal& account) { return achievementsOf(account.Guid); });
    On(GameCalls::MyAchievementsForGame,
       [=](const Guid& account, const EmptySignal&) { return achievementsOf(account); });
    On(GameCalls::UnlockAchievements, [this](const Guid& account, const ListSignal<Text>& names) {
        // Unknown names are passed over without an error, and the rest of the list still counts.
        // Unlocking something again changes nothing, as the names form a set.
        for (const Text& name : names.Values.value())
            if (Contains(PlayerRecords::AllAchievements(), name.value()))
                Games.Records().Of(account).Achievements.insert(name.value());
        return EmptySignal();
    });

    // Games on people's own devices

    On(GameCalls::LocalAiStatistics, [this](const Guid&, const GuidAndPrefixSignal& account) {
        LocalAiStatisticsReplySignal reply;
        reply.LocalAiStatistics = Games.Records().Of(account.AccountId).LocalResults;
        return reply;
    });
    On(GameCalls::InsertLocalAiStatistics, [this](const Guid& account, const InsertLocalAiStatisticsSignal& game) {
        Games.Records().AddLocalGame(account, game);
        return EmptySignal();
    });

    // Replays

    const auto removed = std::make_shared<std::set<std::pair<Guid, Guid>>>();
    // Lists the games of the account in the signal, not of the caller. What that account has
    // removed is left out, but only from its own list: the other players still see the game.
    On(SocialCalls::Replays, [=, this](const Guid&, const GuidAndPrefixSignal& account) {
        std::vector<GameReplayData> replays;
        for (const Guid& id : Games.GamesOf(account.AccountId)) {
            const HostedGame& game = Games.Find(id);
            if (!game.State().MetaGameInfos.GameEnded || removed->contains({account.AccountId, id})) continue;
            // Whoever wants to see it gets the turns.
            replays.push_back(RecordOf(game));
            // Clears the turns in the copy for the list only; ConcreteReplay builds its own record
            // with them.
            replays.back().TurnSteps.reset();
        }
        // The latest end comes first. Games that ended at the same tick keep the order in which
        // GamesOf() gave them.
        std::ranges::stable_sort(replays, std::greater(), [](const auto& replay) { return replay.GameEndTime.Ticks; });
        ReplaysSignal reply;
        reply.Replays = std::move(replays);
        return reply;
    });
    On(SocialCalls::ConcreteReplay, [this](const Guid&, const GuidSignal& id) {
        const HostedGame& game = Games.Find(id.Guid);
        // The reply contains the turns, so a game has to be over before anybody gets it.
        if (!game.State().MetaGameInfos.GameEnded) throw std::runtime_error("This game is still played");
        GameReplayDataSignal reply;
        reply.Replay = RecordOf(game);
        return reply;
    });
    On(SocialCalls::RemoveReplayFromAccount, [=](const Guid& account, const RemoveReplayFromAccountSignal& replay) {
        // Marks the replay for the caller and leaves the game itself alone, so ConcreteReplay
        // still finds it by its id. Removing it twice makes no difference.
        removed->insert({account, replay.ReplayId});
        return EmptySignal();
    });
}

}  // namespace ulvar
