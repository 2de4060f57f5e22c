#pragma once

#include "rules/base/SubtractiveRandom.h"
#include "rules/model/UlvarMap.h"

namespace ulvar {

struct Game;
struct Player;

/// A cache of federation lists with one slot per key remainder: a later key of the same slot evicts an earlier one.
class Hash {
public:
    explicit Hash(int sizeInMegabytes = 1);

    void clear_table();
    /// Empties the slot of this key, whichever key holds it.
    void delete_entry(std::uint64_t key);
    void record(std::uint64_t key, std::vector<BitboardAndCost> feds);
    /// Null unless this very key is stored.
    const std::vector<BitboardAndCost>* retrieve(std::uint64_t key) const;
    bool hasEntry(std::uint64_t key) const;
    std::size_t size() const { return lockValues_.size(); }

private:
    std::vector<std::uint64_t> lockValues_;
    std::vector<std::vector<BitboardAndCost>> federations_;
};

/// What one computer player, or the federation planner, has found so far. Belongs to whoever fills it and is emptied
/// when its owner changes game.
struct FederationCaches {
    /// Found by searching.
    Hash RealFederationHash;
    /// Only estimated, which is good enough for simulated games.
    Hash FakeFederationHash;

    void Clear() {
        RealFederationHash.clear_table();
        FakeFederationHash.clear_table();
    }
};

/// A number for the player's whole federation situation: positions with the same one have the same federations.
std::uint64_t GetLongFederationKey(const Game& game, const Player& player, int satOverride);

/// The random numbers that such keys are made of. The program fills its own table once, when it starts.
std::vector<std::uint64_t> CreateZobristKeys(SubtractiveRandom& rand);
std::uint64_t Random64Bits(SubtractiveRandom& rand);

}  // namespace ulvar
