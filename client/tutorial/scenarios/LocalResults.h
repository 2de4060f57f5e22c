#pragma once

// This include stands before those of the rules, because Qt's build tool can't read their headers otherwise.
#include <QString>

#include "rules/protocol/AccountSignals.h"

namespace ulvar {

/// An achievement or a part of an avatar that an account has earned.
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

/// How an account has played against computers of one kind: the games won and the best score.
struct CountedGames : LocalAiStatistics {
    Guid Account;
    ULVAR_DERIVED_RECORD(CountedGames, LocalAiStatistics, Account)
};

/// The results of games on this device, by account, in files on its disk. Results without an account count for any
/// account that signs in. Each list has a file of its own, which is replaced whole. A file that can't be read is set
/// aside, and its list begins anew.
struct LocalResults {
    std::vector<CountedGames> Statistics;
    std::vector<Reward> Rewards;
    std::vector<PendingGame> PendingGames;
    std::vector<Reward> PendingRewards;

    /// Reads the results from the folder, or from the program's data if it is empty.
    explicit LocalResults(const QString& folder = {});
    void Save() const;

private:
    QString folder_;
};

}  // namespace ulvar
