#pragma once

#include "client/ports/game/Actions.h"
#include "rules/board/MapController.h"

namespace ulvar {

/// What the player can do with a hex in a turn of their own, with prices. Choosing an action asks for the payment and
/// then gives the rules their answers.
std::vector<ports::HexAction> HexActionsOn(const Game& game, const Player& player, int hex);

// Prices. Each is the full price, even where the rules ask for its parts one by one.

enum class Payable { Not, AfterExchange, AtOnce };
Payable HowToPay(const Player& player, const ResourceList& price);

using Sites = std::vector<MapController::PlanetAndResources>;
/// The hexes where the player could build a mine, in reach or not. None when the player has built all mines.
Sites MineSites(const Game& game, const Player& player, int freeSteps = 0, int bonusRange = 0);
/// The hexes where the player could start a Vessa project, in reach or not. None without a Vessaformer, which is the
/// last part of the price.
Sites ProjectSites(const Game& game, const Player& player, int bonusRange = 0);
/// The price of the site on this hex, or nullptr when there is none.
const ResourceList* PriceOf(const Sites& sites, int hex);

/// A building that the player's building can be upgraded to, and the price.
struct Upgrade {
    ports::HexAction::Kind Action{};
    ResourceList Price;
};
std::vector<Upgrade> UpgradesOf(const Game& game, const Player& player, int hex);

/// The hexes on which the player could use an ability, in reach or not.
Bitboard PlacesFor(ActionType ability, const Game& game, const Player& player);
/// What the player has to pay to reach a hex. Empty when the hex is in reach.
ResourceList PriceToReach(const Game& game, const Player& player, int hex);

/// Puts the parts of a price in the order in which prices are shown: credits first.
ResourceList InOrder(ResourceList price);
/// The price as it is shown, without the Vessaformer, which the player gets back.
ResourceList InShort(ResourceList price);

}  // namespace ulvar
