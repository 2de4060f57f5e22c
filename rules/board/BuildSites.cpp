/*
 * Finds the hexes where a player can put mines, Vessa projects, trading stations and space
 * stations, and what each would cost. Searches that depend on range walk outwards through Rings,
 * one more QIC at a time, and collect groups of hexes that share a price. ListSites turns such
 * groups into one entry per hex, while callers that only need prices or bitboards get them without
 * that step. Nothing here changes the game or the player.
 */
#include "rules/board/MapController.h"
#include "rules/economy/PlayerController.h"

namespace ulvar::MapController {
namespace {

/// The hexes around a player: ring 0 is in range, each further ring takes one more QIC. The last ring is empty.
class Rings {
public:
    Rings(const Player& player, int bonusRange)
        : ring_(Bitboard::WithinDistance(player.StartingPointsBitboard(), player.BasicRange + bonusRange)),
          covered_(ring_) {}

    /// To be asked for one after the other. Most players can pay for the first one only.
    const Bitboard& At(int qic) {
        if (qic > 0) {
            // Each QIC widens the covered area by two rounds of WithinOne. Taking covered_ away
            // leaves only the new hexes, so a hex belongs to the one ring where it needs the least
            // QIC.
            ring_ = Bitboard::WithinOne(Bitboard::WithinOne(covered_)) & ~covered_;
            covered_ |= ring_;
        }
        return ring_;
    }

private:
    Bitboard ring_;
    Bitboard covered_;
};

SitePrice InPlace(const ResourceList& price) {
    SitePrice copy;
    for (const ResourceAndAmount& entry : price) copy.push_back(entry);
    return copy;
}

SitePrice WithQIC(SitePrice price, int amount) {
    if (amount > 0) price.push_back({Resource::QIC, amount});
    return price;
}

// With includeUnaffordable the search goes up to `most`, whatever the player holds; otherwise the
// player's QIC limits it further.
int AffordableQIC(const Player& player, int most, bool includeUnaffordable) {
    return includeUnaffordable ? most : std::min(most, player.Resources[Resource::QIC]);
}

std::vector<PlanetAndResources> ListSites(const std::vector<PricedSites>& groups) {
    // The hexes are counted first so that the list is allocated only once.
    std::size_t count = 0;
    for (const PricedSites& group : groups) count += Bitboard::bitcount(group.hexes);
    std::vector<PlanetAndResources> sites;
    sites.reserve(count);
    for (const PricedSites& group : groups)
        for (int hex : Hexes(group.hexes)) sites.push_back({hex, {group.price.begin(), group.price.end()}});
    return sites;
}

/// Where a player can put a mine, in the order of the lists that players see: cheapest range first.
struct MineSearch {
    const UlvarMap& map;
    const Game& game;
    const Player& player;
    int maxPurchaseSteps;
    int freeSteps;
    int bonusRange;
    bool includeUnaffordable;

    std::vector<PricedSites> Run() const {
        std::vector<PricedSites> sites;
        if (player.HomePlanet == PlanetType::None) return sites;
        sites.reserve(8);  // Mostly enough.
        const int maxQIC = AffordableQIC(player, 10, includeUnaffordable);
        const Bitboard secondMineSites = GetSecondMineSites(game, player);
        Rings rings(player, bonusRange);
        for (int qic = 0; qic <= maxQIC; ++qic) {
            const Bitboard& ring = rings.At(qic);
            // After an empty ring covered_ no longer grows, so all further rings would be empty
            // too.
            if (!ring.isNotEmpty()) break;
            const Bitboard free = ring & map.UnoccupiedPlanetBitboard;
            if (free.isNotEmpty()) AddHomeKinds(sites, free, qic);
            if (freeSteps > 0) continue;  // Free steps only go to planets that need some.
            AddVessaPlanets(sites, free & map.PlanetTypeBitboards[PlanetType::Vessa], qic, maxQIC);
            if (const Bitboard others = ring & secondMineSites; others.isNotEmpty())
                Add(sites, others, WithQIC(InPlace(player.MineCost), qic));
        }
        // Vessa planets on the player's own VessaformerBitboard are listed with an empty price and
        // without regard to range. They come after all rings, and not at all when there are free
        // steps to use.
        if (freeSteps == 0) Add(sites, player.VessaformerBitboard & map.PlanetTypeBitboards[PlanetType::Vessa], {});
        return sites;
    }

private:
    static void Add(std::vector<PricedSites>& sites, const Bitboard& hexes, const SitePrice& price) {
        if (hexes.isNotEmpty()) sites.push_back({hexes, price});
    }

    void AddHomeKinds(std::vector<PricedSites>& sites, const Bitboard& free, int qic) const {
        // Relies on the planet types from Terra to Ice having consecutive values, which also serve
        // as indexes into PlanetTypeBitboards.
        for (int type = +PlanetType::Terra; type <= +PlanetType::Ice; ++type) {
            const Bitboard planets = free & map.PlanetTypeBitboards[type];
            // Negative when there are more free steps than the planet needs; the price below
            // counts that as 0, so spare steps never lower the ore cost.
            const int paidSteps = ColorDistance(player.HomePlanet, static_cast<PlanetType>(type)) - freeSteps;
            const bool tooManySteps = paidSteps > maxPurchaseSteps && !includeUnaffordable;
            const bool wastesFreeSteps = freeSteps > 0 && type == +player.HomePlanet;
            if (!planets.isNotEmpty() || tooManySteps || wastesFreeSteps) continue;
            // MineCost must hold ore first and credits second. If the ore part is 1 and a step
            // costs 3, a planet at distance 3 with one free step costs 1 + 2 * 3 = 7 ore.
            const int ore = player.MineCost.at(0).Amount + std::max(0, paidSteps) * player.TerraformingStepCost;
            const int credits = player.MineCost.at(1).Amount;
            Add(sites, planets, WithQIC({{Resource::Ore, ore}, {Resource::Credits, credits}}, qic));
        }
    }

    void AddVessaPlanets(std::vector<PricedSites>& sites, const Bitboard& planets, int qic, int maxQIC) const {
        // The planet itself takes one QIC on top of those for range. A player with 2 QIC therefore
        // gets no such planet from ring 2, which would need 3. The parameter is a copy, so the
        // count in Run stays as it is.
        if (player.VessaPlanetResource == Resource::QIC) ++qic;
        if (!planets.isNotEmpty() || qic > maxQIC) return;
        SitePrice price = WithQIC(InPlace(player.MineCost), qic);
        if (player.VessaPlanetResource == Resource::Ore) {
            // Equal is not enough, because the planet takes one ore more than the mine: with a
            // mine cost of 1 ore the player needs 2.
            if (player.Resources[Resource::Ore] <= price[0].Amount && !includeUnaffordable) return;
            price[0] = {Resource::Ore, price[0].Amount + 1};
        }
        Add(sites, planets, price);
    }
};

}  // namespace

std::vector<PlanetAndResources> GetListOfPotentialMines(const UlvarMap& map, const Game& game, const Player& player,
                                                        int maxPurchaseSteps, int freeSteps, int bonusRange,
                                                        bool includeUnaffordable) {
    return ListSites(MineSearch{map, game, player, maxPurchaseSteps, freeSteps, bonusRange, includeUnaffordable}.Run());
}

// Planets that are occupied, but neither by this player's structures nor by a Vessaformer of any
// player. Factions other than Derarid get an empty board, so MineSearch adds no group for them.
Bitboard GetSecondMineSites(const Game& game, const Player& player) {
    if (player.Faction != Faction::Derarid) return {};
    Bitboard excluded = game.Map.UnoccupiedPlanetBitboard | player.StructureBitboards[Structure::ALL];
    for (const auto& [id, anyone] : game.Players) excluded |= anyone.VessaformerBitboard;
    return game.Map.PlanetTypeBitboards[PlanetType::ALL] & ~excluded;
}

std::vector<PricedSites> GetPotentialMinesByPrice(const Game& game, const Player& player, int freeSteps,
                                                  int bonusRange) {
    // Whole steps that the ore left after the mine itself can pay for: 7 ore, a mine cost of 1 and
    // a step cost of 3 give 2. TerraformingStepCost must not be 0.
    const int maxSteps = (player.Resources[Resource::Ore] - player.MineCost.at(0).Amount) / player.TerraformingStepCost;
    return MineSearch{game.Map, game, player, maxSteps, freeSteps, bonusRange, false}.Run();
}

std::vector<int> GetListOfPotentialMinesWithConversions(const UlvarMap& map, const Game& game, const Player& player,
                                                        int freeSteps, int bonusRange) {
    std::vector<int> sites;
    // With includeUnaffordable set, the search ignores the limit of 3 steps and lists everything;
    // the price check below does the selection. One check per group is enough, as its hexes share
    // a price.
    for (const PricedSites& group : MineSearch{map, game, player, 3, freeSteps, bonusRange, true}.Run())
        if (PlayerController::CanAffordWithConversions(player, group.price))
            for (int hex : Hexes(group.hexes)) sites.push_back(hex);
    return sites;
}

std::vector<PlanetAndResources> GetListOfPotentialVessaProjects(const UlvarMap& map, const Player& player,
                                                                int bonusRange, bool includeUnaffordable) {
    const Bitboard free = map.UnoccupiedPlanetBitboard & map.PlanetTypeBitboards[PlanetType::Transdim];
    const int maxQIC = AffordableQIC(player, 9, includeUnaffordable);
    std::vector<PricedSites> groups;
    Rings rings(player, bonusRange);
    for (int qic = 0; qic <= maxQIC; ++qic) {
        const Bitboard& ring = rings.At(qic);
        if (!ring.isNotEmpty()) break;
        // Unlike mines, these sites have the same base price everywhere, one Vessaformer, so each
        // ring adds at most one group.
        if (const Bitboard sites = free & ring; sites.isNotEmpty())
            groups.push_back({sites, WithQIC({{Resource::Vessaformer, 1}}, qic)});
    }
    return ListSites(groups);
}

std::vector<PlanetAndResources> GetListOfPotentialTradingStations(const Game& game, const Player& player,
                                                                  bool includeUnaffordable) {
    // Stays 0 if the standard cost names no credits, and the standard price then counts as
    // affordable.
    int credits = 0;
    for (const ResourceAndAmount& cost : player.StandardTradingStationCost)
        if (cost.Resource == Resource::Credits) {
            credits = cost.Amount;
            break;
        }
    const bool affordable = includeUnaffordable || player.Resources[Resource::Credits] >= credits;
    // Worked out once for the whole map, so that each mine needs only a bit test to choose between
    // the two prices.
    const Bitboard nearOpponents = BitboardOfOpponentsWithinDistance(game, player, 2);

    std::vector<PlanetAndResources> sites;
    for (int hex : GetLocationsOfStructuresOfType(game.Map, player, Structure::Mine, true)) {
        if (nearOpponents.bitOn(hex))
            sites.push_back({hex, player.DiscountedTradingStationCost});
        else if (affordable)
            sites.push_back({hex, player.StandardTradingStationCost});
    }
    return sites;
}

Bitboard GetSpaceStationSites(const UlvarMap& map, const Player& player) {
    // A player who has reached the limit gets no sites at all.
    if (Bitboard::bitcount(player.SpaceStationBitboard) >= Player::MostSpaceStations) return {};
    // Starts from hexes in play that hold no planet and lie outside the player's own federations;
    // the loop then removes those that already have a space station.
    Bitboard sites = map.InPlayBitboard & ~map.PlanetTypeBitboards[PlanetType::ALL] & ~player.FederationsBitboard;
    for (const int hex : Hexes(sites))
        if (map.Hexes[hex].HasSpaceStation) sites.turnOff(hex);
    return sites;
}

}  // namespace ulvar::MapController
