#pragma once

#include "rules/model/Game.h"
#include "rules/protocol/AccountSignals.h"
#include "server/BackendGameLogicController.h"
#include "server/Ratings.h"

#include <map>
#include <set>

namespace ulvar {

/// What the platform remembers of its players from game to game.
class PlayerRecords {
public:
    struct Record {
        ulvar::Statistics Statistics = BackendGameLogicController::CreateEmptyStatistics();
        PlayerRank Rating = NewPlayer;
        std::set<std::string> Achievements;
        /// Against computer players, on the account's own devices.
        std::vector<LocalAiStatistics> LocalResults;
        /// By the prefixes of the platform's other games.
        std::map<std::string, DummyStatistics> OtherGames;
    };
    Record& Of(const Guid& account) { return records_[account]; }
    const Statistics& StatisticsOf(const Guid& account) { return Of(account).Statistics; }

    /// Changes the ratings of the people who have played the finished game, in the order of their seats.
    std::vector<MatchResult> Rate(const Game& game, const std::set<Guid>& timedOut);
    /// Counts a finished game for an account. Returns the news of the achievements that it had not earned before.
    std::vector<std::shared_ptr<HalvexMessageBase>> AddGame(const Game& game, const Guid& account);
    void AddLocalGame(const Guid& account, const InsertLocalAiStatisticsSignal& game);

    /// From 0 to 17.
    static int RankNumberOf(int publicRating) { return std::clamp(publicRating / 110, 0, 17); }
    /// "Rank0" to "Rank17".
    static std::string RankNameOf(int publicRating) { return "Rank" + std::to_string(RankNumberOf(publicRating)); }
    static std::vector<std::string> AllAchievements();

private:
    std::map<Guid, Record> records_;
};

}  // namespace ulvar
