#pragma once

#include "client/ports/game/Actions.h"
#include "rules/board/MapController.h"

namespace ulvar {

/// What a player can do with a hex in a turn of their own, each with its price. Choosing one asks for the payment and
/// answers the rules, which want the kind of action first and the hex later.
std::vector<ports::HexAction> HexActionsOn(const Game& game, const Player& player, int hex);

// Prices. They are whole, whatever the rules ask for one by one.

enum class Payable { Not, AfterExchange, AtOnce };
Payable HowToPay(const Player& player, const ResourceList& price);

using Sites = std::vector<MapController::PlanetAndResources>;
/// Where the player could build a mine, near or far. None when all are built.
Sites MineSites(const Game& game, const Player& player, int freeSteps = 0, int bonusRange = 0);
/// Where the player could start a Vessa project. None without a Vessaformer, which is the last part of the price.
Sites ProjectSites(const Game& game, const Player& player, int bonusRange = 0);
/// The price of one of the sites, or nothing when the hex is none.
const ResourceList* PriceOf(const Sites& sites, int hex);

/// What a building of the player can turn into.
struct Upgrade {
    ports::HexAction::Kind Action{};
    ResourceList Price;
};
std::vector<Upgrade> UpgradesOf(const Game& game, const Player& player, int hex);

/// Where the player could use an ability that names a hex, near or far.
Bitboard PlacesFor(ActionType ability, const Game& game, const Player& player);
/// What it takes to reach a hex, as a price, perhaps of nothing.
ResourceList PriceToReach(const Game& game, const Player& player, int hex);

/// As people read prices: credits first.
ResourceList InOrder(ResourceList price);
/// The same without the Vessaformer, which comes back.
ResourceList InShort(ResourceList price);

}  // namespace ulvar
