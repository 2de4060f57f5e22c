#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/content/ContentBuilder.h"
#include "rules/model/Game.h"

/// What all steps share that build on a hex of the player's choice.
namespace ulvar::ActionController {

/// Refuses a hex that is not part of this game's board.
void CheckInPlay(const Game& game, int location);
/// The hex that the player has named.
int ChosenHex(const Game& game);

/// Joins a new building, and what is chained to it, to a federation that it touches.
void CheckForAdjacentFederations(UlvarMap& map, Player& player, int location, IUlvarMessageManager& messageManager);

/// The QIC that a hex costs which lies outside the player's range: one for every two steps.
int QICForRange(const Player& player, int distance, int rangeBonus);
/// Puts that price in front of the queue.
void QueueRangePrice(Game& game, const Player& player, int location);

/// Whoever has a building near this one may charge power, once the queue gets there.
inline ActionPtr OfferPowerAround(int location) {
    return content::Do<CheckForOpponentGainPowerAction>().With(&CheckForOpponentGainPowerAction::FromLocation,
                                                               location);
}

}  // namespace ulvar::ActionController
