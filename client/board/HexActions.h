#pragma once

#include "client/ports/game/Actions.h"
#include "rules/model/Game.h"

namespace ulvar {

/// What a player can do with a hex in a turn of their own, each with its price. Choosing one asks for the payment and
/// answers the rules, which want the kind of action first and the hex later.
std::vector<ports::HexAction> HexActionsOn(const Game& game, const Player& player, int hex);

/// What it takes to reach a hex, as a price, perhaps of nothing.
ResourceList PriceToReach(const Game& game, const Player& player, int hex);
/// What a mine costs at one of its possible sites. The list of them names no price where a Vessa project is finished.
ResourceList MinePrice(const Player& player, const ResourceList& priceOfSite);
/// What it takes to start a Vessa project at one of its possible sites.
ResourceList ProjectPrice(const Player& player, const ResourceList& priceOfSite);

/// The price of one of the sites, or nothing when the hex is none.
template <typename Sites>
const ResourceList* PriceOf(const Sites& sites, int hex) {
    for (const auto& site : sites) {
        if (site.location == hex) return &site.resourcesAndAmounts;
    }
    return nullptr;
}

/// As people read prices: credits first.
ResourceList InOrder(ResourceList price);

bool CanPayAtOnce(const Game& game, const Player& player, const ResourceList& price);

}  // namespace ulvar
