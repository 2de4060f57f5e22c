#pragma once

// Before the rules: Qt's build tool can't read their headers otherwise.
#include <QString>

#include "rules/protocol/AccountSignals.h"

namespace ulvar {

/// An achievement or a part of an avatar that somebody has earned.
struct Reward {
    enum Kind { Achievement = 0, AvatarElement = 1 };

    int Type = Achievement;
    std::string Id;
    Guid Account;

    bool operator==(const Reward&) const = default;
    ULVAR_RECORD(Reward, Type, Id, Account)
};

/// A finished game that the platform has not counted yet.
struct PendingGame : InsertLocalAiStatisticsSignal {
    Guid Account;
    ULVAR_DERIVED_RECORD(PendingGame, InsertLocalAiStatisticsSignal, Account)
};

/// All games of somebody against computers of one kind.
struct CountedGames : LocalAiStatistics {
    Guid Account;
    ULVAR_DERIVED_RECORD(CountedGames, LocalAiStatistics, Account)
};

/// What people have reached in games on this device, on its disk, each for their own account. Nobody's belongs to
/// whoever signs in next. Each list has a file of its own, which is replaced whole. One that cannot be read is set
/// aside and begins anew; the others stay.
struct LocalResults {
    std::vector<CountedGames> Statistics;
    std::vector<Reward> Rewards;
    std::vector<PendingGame> PendingGames;
    std::vector<Reward> PendingRewards;

    /// From the program's data, unless told otherwise.
    explicit LocalResults(const QString& folder = {});
    void Save() const;

private:
    QString folder_;
};

}  // namespace ulvar
