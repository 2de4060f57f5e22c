/*
 * Gives federation tokens to players and pays their bonuses through the action queue. A token
 * comes straight from the terraforming track or through a parked action that waits for a token id.
 * The player's two lists, ids and green sides, describe the same tokens and must keep the same
 * order and length. Scoring again reads the ids and leaves both lists unchanged.
 */
#include "rules/actions/FederationTokens.h"

#include "rules/actions/ActionSteps.h"

/// Taking federation tokens, and scoring them again.
namespace ulvar::ActionController {
namespace {

const Federation& Token(const Game& game, int id) { return *game.AllFederations.at(static_cast<std::size_t>(id)); }

void TakeToken(Game& game, Player& player, int id) {
    // Looked up first, so an id outside the list throws before the player is changed.
    const Federation& token = Token(game, id);
    player.FederationTileIds.push_back(id);
    player.FederationsGreen.push_back(token.StartsGreen);
    game.RoundDescription.EnqueuedActions.PushFront(token.BonusResources);
}

}  // namespace

void TurnOverGreenFederation(Player& player, IUlvarMessageManager& messageManager) {
    // The player must have a green token. The index is a place in the player's lists, not a token
    // id.
    const int index = IndexOf(player.FederationsGreen, true);
    player.FederationsGreen.at(static_cast<std::size_t>(index)) = false;
    messageManager.DisplayFlipFederation(player.Id, index);
}

Next ExecuteGainFederationTokenAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                      IUlvarMessageManager&) {
    const auto& gain = As<GainFederationTokenAction>(action);
    if (gain.TerraformingTrack) {
        // Leaves -1 behind, so the track gives its token once; a second try would fail the lookup
        // in TakeToken.
        TakeToken(game, activeplayer, std::exchange(game.TerraformingFederation, -1));
        return Next::After(action, activeplayer);
    }
    Park(game, action, ReplyType::Integer);
    if (gain.VevuvUpecial) return AnswerItself(game, activeplayer, +SpecificFederation::VevuvuOreKnowledgeCredits2);
    return Next::Ask(activeplayer);
}

Next CompleteGainFederationTokenAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const ActionPtr action = game.RoundDescription.ActionToComplete;
    const int id = game.RoundDescription.IntegerReply;
    // The Vevuvu's own token comes with their institute and lies in no supply.
    if (!As<GainFederationTokenAction>(action).VevuvUpecial) {
        int& left = game.FederationTilesLeft.at(static_cast<std::size_t>(id));
        if (left < 1 || id == +SpecificFederation::VevuvuOreKnowledgeCredits2)
            throw RulesError("No tiles of this type left");
        --left;
    }
    TakeToken(game, activeplayer, id);
    messageManager.DisplayGainFederationToken(activeplayer.Id, static_cast<SpecificFederation>(id));
    return Next::After(action, activeplayer);
}

Next CompleteRescoreFederationAction(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    const ActionPtr action = game.RoundDescription.ActionToComplete;
    const auto index = static_cast<std::size_t>(game.RoundDescription.IntegerReply);
    // The reply is a position among the player's tokens: with ids {4, 2}, a 1 means token 2. The
    // bonus is copied because its source is changed next, which must not alter the token's own
    // action.
    const auto bonus = CopyAction(Token(game, activeplayer.FederationTileIds.at(index)).BonusResources);
    bonus->Source = action->Source;
    game.RoundDescription.EnqueuedActions.Append(bonus);
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
