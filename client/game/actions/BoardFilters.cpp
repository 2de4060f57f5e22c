#include "client/game/actions/BoardFilters.h"

#include "client/board/HexActions.h"

namespace ulvar::BoardFilters {

namespace {

void Add(Offers& offers, const Player& player, int hex, const ResourceList& price) {
    const Payable payable = HowToPay(player, price);
    if (payable == Payable::AtOnce) offers.Open.turnOn(hex);
    if (payable == Payable::AfterExchange) offers.AfterExchange.turnOn(hex);
}

/// Sorts the sites by how the player can pay for them. The player's own hexes stay bright.
Offers Among(const Sites& sites, const Player& player) {
    Offers offers;
    offers.Bright = player.StructureBitboards[Structure::ALL] | player.SecondaryMineBitboard |
                    player.VessaformerBitboard | player.SpaceStationBitboard;
    for (const auto& [hex, price] : sites) Add(offers, player, hex, price);
    return offers;
}

}  // namespace

Offers Mines(const Game& game, const Player& player) { return Among(MineSites(game, player), player); }

Offers VessaProjects(const Game& game, const Player& player) { return Among(ProjectSites(game, player), player); }

Offers Upgrades(const Game& game, const Player& player) {
    Offers offers;
    for (const int hex : Hexes(player.StructureBitboards[Structure::ALL])) {
        for (const Upgrade& upgrade : UpgradesOf(game, player, hex)) Add(offers, player, hex, upgrade.Price);
    }
    // A building may have one upgrade that can be paid for at once and one that takes an exchange. The first counts.
    offers.AfterExchange &= ~offers.Open;
    return offers;
}

}  // namespace ulvar::BoardFilters
