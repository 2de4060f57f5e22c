/*
 * Tells whether the player could form a federation now, by working out how many satellites may be
 * used and handing that limit to the search in MapController.
 */
#include "rules/actions/PreconditionController.h"
#include "rules/board/FederationTerms.h"

#include <algorithm>

namespace ulvar::PreconditionController {

bool EvaluateCanFormFederationPrecondition(const CanFormFederationPrecondition& precondition, const Game& game,
                                           const Player& activePlayer) {
    int satellites =
        std::min(MapController::AffordableSatellites(game, activePlayer), precondition.MaxSatellitesOverride);
    // Rurud is not held to the maximum. For the others, with 3 left below it, being able to afford
    // 5 still gives 3.
    if (activePlayer.Faction != Faction::Rurud)
        satellites = std::min(satellites, MapController::MaxSatellites -
                                              MapController::NumberOfSatellites(game.Map, activePlayer, false));
    // FindFake wins over DoDetailedSearch when both are set.
    const auto test = precondition.FindFake           ? MapController::FederationTest::Estimate
                      : precondition.DoDetailedSearch ? MapController::FederationTest::Thorough
                                                      : MapController::FederationTest::Quick;
    return MapController::CanFormFederation(game, activePlayer, satellites, test);
}

}  // namespace ulvar::PreconditionController
