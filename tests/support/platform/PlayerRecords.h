#pragma once

#include "rules/model/Game.h"

#include <map>
#include <set>

namespace ulvar {

/// What the platform remembers of its players from game to game.
class PlayerRecords {
public:
    /// Counts a finished game for an account. Returns the news of the achievements that it had not earned before.
    std::vector<std::shared_ptr<HalvexMessageBase>> AddGame(const Game& game, const Guid& account);

    const Statistics& StatisticsOf(const Guid& account) { return records_[account].statistics; }

private:
    struct Record {
        Statistics statistics;
        std::set<std::string> achievements;
    };
    std::map<Guid, Record> records_;
};

}  // namespace ulvar
