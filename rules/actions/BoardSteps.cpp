/*
 * Steps for building on a chosen hex: the reply is checked against the board, a shortfall in range
 * becomes a QIC payment at the front of the queue, and a federation that the new building touches
 * grows to take it in together with the buildings chained to it.
 */
#include "rules/actions/BoardSteps.h"

#include "rules/board/MapController.h"

namespace ulvar::ActionController {

void CheckInPlay(const Game& game, int location) {
    if (game.Map.InPlayBitboard.bitOff(location))
        throw RulesError("Hex " + std::to_string(location) + " is not in play");
}

int ChosenHex(const Game& game) {
    CheckInPlay(game, game.RoundDescription.IntegerReply);
    return game.RoundDescription.IntegerReply;
}

int QICForRange(const Player& player, int distance, int rangeBonus) {
    // Adding one before halving rounds up: a distance of 4 with range 1 and no bonus is 3 short
    // and costs 4 / 2 = 2.
    return std::max(0, distance - player.BasicRange - rangeBonus + 1) / 2;
}

void QueueRangePrice(Game& game, const Player& player, int location) {
    const int distance = MapController::DistanceBetween(location, player.StartingPointsBitboard());
    if (const int qic = QICForRange(player, distance, 0); qic > 0)
        game.RoundDescription.EnqueuedActions.PushFront(content::Spend({{Resource::QIC, qic}}));
}

void CheckForAdjacentFederations(UlvarMap& map, Player& player, int location, IUlvarMessageManager& messageManager) {
    const Bitboard neighbours = Bitboard::WithinDistance(location, 1);
    if (player.FederationsBitboard.bitOn(location) || !Bitboard::hasOverlap(neighbours, player.FederationsBitboard))
        return;

    // Marked before the recursion, so that the neighbours find a federation to join and no hex is
    // handled twice.
    player.FederationsBitboard.turnOn(location);
    map.Hexes[location].InFederations.push_back(player.Id);
    messageManager.DisplayFederationExpansion(player.Id, MapController::GetCoordinate(location));

    for (int neighbour : Hexes(neighbours & player.StartingPointsBitboard() & ~player.FederationsBitboard))
        CheckForAdjacentFederations(map, player, neighbour, messageManager);
}

}  // namespace ulvar::ActionController
