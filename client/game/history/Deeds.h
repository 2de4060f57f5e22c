#pragma once

#include "rules/model/Game.h"

#include <map>
#include <set>

namespace ulvar {

/// Something that has been done in a game, with all that belongs to it.
struct Deed {
    /// The places in the game's history of all entries about it, in order. Its price may come first.
    std::vector<int> Entries;
    /// The one of them that says what was done.
    int Main = 0;
    /// How often it was done in a row.
    int Times = 1;
    /// What the player really lost and got, each resource once: credits first, points last.
    ResourceList Paid;
    ResourceList Gained;
};

/// What has been done in a game. The history notes what each player had whenever something began, so every deed has its
/// own price and gain, however one led to the next.
class Deeds {
public:
    /// In the order in which they were done. Players may exchange for the price of something after it has begun.
    const std::vector<Deed>& All() const { return deeds_; }
    /// Reads on in the history, up to so many entries in all, but no further than what waits for an answer. Returns the
    /// places of the deeds that are new or have changed: a player's last one may still cost or bring something.
    std::set<std::size_t> Read(const Game& game, std::size_t entries);

private:
    /// A player's places among the deeds.
    struct Latest {
        /// The last one.
        std::size_t Deed;
        /// The one that the player's last entry is about. It may be an earlier one that is rewarded late.
        std::size_t Counted;
    };
    void Add(const Game& game, int number);
    void Begin(int number);
    /// A price is still owed for what the player did before the latest exchanges, which were made for it.
    void PutBehindExchanges(const Game& game, std::size_t latest);
    /// The deed that tiles give this for, when it needn't be the last one.
    std::optional<std::size_t> RewardedDeed(const Game& game, int number) const;

    std::vector<Deed> deeds_;
    std::map<Guid, Latest> latest_;
    std::set<std::size_t> changed_;
    int read_ = 0;
    /// Where the round began. What was done before it is over.
    int roundStart_ = -1;
};

}  // namespace ulvar
