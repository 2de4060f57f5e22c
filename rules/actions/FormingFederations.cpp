/*
 * Completes a federation from the hexes in the player's reply: checks them, marks them as joined
 * and queues the payment and the token. Marking changes which hexes count as joined, so the checks
 * and the number of new satellites come before it.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/BoardSteps.h"
#include "rules/actions/PreconditionController.h"
#include "rules/board/Federations.h"

/// Joining planets into a federation.
namespace ulvar::ActionController {
namespace {

/// People can send any hexes. Computer players only form federations that they have found themselves.
void CheckLegality(const Game& game, const Player& player, const std::vector<int>& locations) {
    if (player.IsAI) return;
    const MapController::LegalFederationInformation judgement = MapController::LegalFederation(game, player, locations);
    if (!judgement.legal) throw RulesError("Illegal federation: " + NameOf(judgement.errorCode));
}

void JoinHexes(Game& game, Player& player, const std::vector<int>& locations) {
    for (int location : locations) {
        // Skipping joined hexes keeps the bitboard and InFederations in step, and a hex listed
        // twice is entered once.
        if (player.FederationsBitboard.bitOn(location)) continue;
        player.FederationsBitboard.turnOn(location);
        game.Map.Hexes[location].InFederations.push_back(player.Id);
    }
}

}  // namespace

Next CompleteFormFederationAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const std::vector<int>& locations = game.RoundDescription.IntegerListReply.value();
    // Holds for computer players too, who skip the legality check that follows.
    for (int location : locations) CheckInPlay(game, location);
    CheckLegality(game, activeplayer, locations);
    const int satellites = MapController::NumberOfNewSatellites(game, activeplayer, locations);
    JoinHexes(game, activeplayer, locations);

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    // With no tokens left the federation is still formed, only without this reward.
    if (PreconditionController::EvaluatePrecondition(AnyFederationTokensLeftPrecondition(), game, activeplayer, true))
        queue.PushFront(std::make_shared<GainFederationTokenAction>());
    // Pushed in front of the token, so the satellites are paid for first.
    if (satellites > 0) queue.PushFront(content::Spend({{activeplayer.SatelliteResource, satellites}}));
    if (messageManager.WantsReports())
        messageManager.DisplayFormFederation(activeplayer.Id, MapController::GetCoordinateList(locations));
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

}  // namespace ulvar::ActionController
