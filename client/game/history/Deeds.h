#pragma once

#include "rules/model/Game.h"

#include <map>
#include <set>

namespace ulvar {

/// Something that a player has done, or that has happened in a game, with its price and its gain.
struct Deed {
    /// The places in the game's history of all entries about the deed, in order. The price may come first.
    std::vector<int> Entries;
    /// The place of the entry that says what was done.
    int Main = 0;
    /// How often the deed was done in a row.
    int Times = 1;
    /// What the player lost and got in total, each resource once: credits first, points last.
    ResourceList Paid;
    ResourceList Gained;
};

/// All deeds in a game, read from its history. The history notes what each player had when something began, so every
/// deed has its own price and gain, even where one deed led to the next.
class Deeds {
public:
    /// The deeds in the order in which they were done. A deed comes after the exchanges that were made for its price.
    const std::vector<Deed>& All() const { return deeds_; }
    /// Reads on in the history, up to `entries` entries in all, but not beyond an entry that waits for an answer.
    /// Returns the places of all deeds that are new or have changed: a player's last deed may still cost or bring more.
    std::set<std::size_t> Read(const Game& game, std::size_t entries);

private:
    struct Latest {
        /// The place of the player's last deed.
        std::size_t Deed;
        /// The place of the deed to which the player's last entry belongs. An earlier deed may be rewarded late.
        std::size_t Counted;
    };
    void Add(const Game& game, int number);
    void Begin(int number);
    /// Moves a deed behind the latest exchanges, because they were made for its price.
    void PutBehindExchanges(const Game& game, std::size_t latest);
    /// The place of the deed that a tile rewards with this entry, if it needn't be the last deed.
    std::optional<std::size_t> RewardedDeed(const Game& game, int number) const;

    std::vector<Deed> deeds_;
    std::map<Guid, Latest> latest_;
    std::set<std::size_t> changed_;
    int read_ = 0;
    /// The place in the history where the round began. Deeds from before are complete.
    int roundStart_ = -1;
};

}  // namespace ulvar
