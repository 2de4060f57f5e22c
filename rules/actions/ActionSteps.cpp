/*
 * Stores the decision that a game waits for, and lets the rules answer it in the player's place.
 */
#include "rules/actions/ActionSteps.h"

#include "rules/actions/AcceptAnswer.h"

namespace ulvar::ActionController {

void Park(Game& game, const ActionPtr& action, ReplyType replyType) {
    game.RoundDescription.ActionToComplete = action;
    game.RoundDescription.ReplyType = replyType;
}

Next AnswerItself(Game& game, Player& player, bool boolean) {
    // False means the game is over, so the driver stops instead of completing.
    return GameLogicController::AcceptBoolean(game, player.Id, boolean) ? Next::Complete(player) : Next::Wait();
}

Next AnswerItself(Game& game, Player& player, int integer) {
    return GameLogicController::AcceptInteger(game, player.Id, integer) ? Next::Complete(player) : Next::Wait();
}

}  // namespace ulvar::ActionController
