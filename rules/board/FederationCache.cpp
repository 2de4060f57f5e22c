#include "rules/board/FederationCache.h"

#include "rules/board/FederationTerms.h"

#include <algorithm>

namespace ulvar {
namespace {

constexpr int numPowerLevels = 5;
constexpr std::size_t numBoardBytes = (numPowerLevels + 1) * sizeof(Bitboard);
constexpr std::size_t numKeyBytes = numBoardBytes + 2;

/// Most bytes of a position are zero. So there is the number of a position without anything, and for each byte what
/// another value changes in it.
struct PositionKeys {
    std::uint64_t ofNothing = 0;
    std::vector<std::uint64_t> changes;
};

// The seed is fixed so that runs can be repeated. No game's own generator is touched.
const PositionKeys positionKeys = [] {
    SubtractiveRandom rand(1);
    PositionKeys keys{.changes = CreateZobristKeys(rand)};
    for (auto first = keys.changes.begin(); first != keys.changes.end(); first += 256) {
        const std::uint64_t ofZero = *first;
        keys.ofNothing ^= ofZero;
        std::for_each(first, first + 256, [&](std::uint64_t& key) { key ^= ofZero; });
    }
    return keys;
}();

/// The satellites that the player can add, and for the Rurud how far their one federation has come.
std::uint64_t BudgetOf(const Game& game, const Player& player, int satOverride) {
    int budget = std::min(MapController::AffordableSatellites(game, player), satOverride);
    if (player.FederationPowerLevel == 6) budget += 100;
    if (player.Faction == Faction::Rurud) {
        const int needed = MapController::RurudFederationPower(player);
        const int power = MapController::TotalPowerLevelInsideFed(game.Map, player);
        budget += needed / 7 * 200 + (power - needed + 8) * 2000;
    }
    return static_cast<std::uint64_t>(std::int64_t{budget});
}

/// Hexes on which the player can't have satellites.
Bitboard BlockedHexes(const UlvarMap& map, const Player& player, const Bitboard& unfederated) {
    const Bitboard neverFree = map.PlanetTypeBitboards[PlanetType::ALL] | ~map.InPlayBitboard;
    if (player.Faction == Faction::Rurud)
        return (player.FederationsBitboard | neverFree) & ~player.StructureBitboards[Structure::ALL];
    return (Bitboard::WithinOne(player.FederationsBitboard) | neverFree) & ~unfederated;
}

}  // namespace

std::uint64_t Random64Bits(SubtractiveRandom& rand) {
    std::array<std::uint8_t, 8> bytes{};
    rand.NextBytes(bytes);
    std::uint64_t number = 0;
    for (std::size_t i = 0; i < bytes.size(); ++i) number |= std::uint64_t{bytes[i]} << (8 * i);
    return number;
}

std::vector<std::uint64_t> CreateZobristKeys(SubtractiveRandom& rand) {
    std::vector<std::uint64_t> keys(numKeyBytes * 256);
    for (std::uint64_t& key : keys) key = Random64Bits(rand);
    return keys;
}

std::uint64_t GetLongFederationKey(const Game& game, const Player& player, int satOverride) {
    const Bitboard unfederated = player.StartingPointsBitboard() & ~player.FederationsBitboard;
    std::array<Bitboard, numPowerLevels + 1> boards;
    for (int hex : Hexes(unfederated)) {
        const int powerLevel = game.Map.Hexes[hex].PowerLevel;
        // A second mine on a planet without a building of its own has no power level.
        if (powerLevel > 0) boards.at(powerLevel - 1).turnOn(hex);
    }
    boards[numPowerLevels] = BlockedHexes(game.Map, player, unfederated);

    std::uint64_t key = positionKeys.ofNothing;
    std::size_t position = 0;
    const auto add = [&](std::uint64_t word) {
        for (std::size_t byte = position; word != 0; ++byte, word >>= 8)
            key ^= positionKeys.changes[256 * byte + (word & 0xFF)];
        position += 8;
    };
    for (const Bitboard& board : boards)
        for (std::uint64_t part : board.parts) add(part);
    add(BudgetOf(game, player, satOverride) & 0xFFFF);
    return key;
}

Hash::Hash(int sizeInMegabytes)
    : lockValues_(static_cast<std::size_t>(sizeInMegabytes) * 1048576 / 99), federations_(lockValues_.size()) {}

void Hash::clear_table() {
    for (std::size_t slot = 0; slot < size(); ++slot) delete_entry(slot);
}

void Hash::delete_entry(std::uint64_t key) {
    lockValues_[key % size()] = 0;
    federations_[key % size()].clear();
}

void Hash::record(std::uint64_t key, std::vector<BitboardAndCost> feds) {
    const std::size_t slot = key % size();
    lockValues_[slot] = key;
    federations_[slot] = std::move(feds);
}

const std::vector<BitboardAndCost>* Hash::retrieve(std::uint64_t key) const {
    const std::size_t slot = key % size();
    return lockValues_[slot] == key ? &federations_[slot] : nullptr;
}

bool Hash::hasEntry(std::uint64_t key) const { return retrieve(key) != nullptr; }

}  // namespace ulvar
