/*
 * Turns a question into a move on the game; ending the turn is requested without consulting the
 * player.
 */
#include "ai/ComputerPlayer.h"

namespace ulvar {

void Answer(Game& game, const Question& question, ComputerPlayer& player, IUlvarMessageManager& port) {
    if (question.Kind == QuestionKind::EndTurn) return port.RequestEndTurn(question.PlayerId, game.Id);
    CallActualAction(game, game.Players[question.PlayerId], player.Decide(game, question), port);
}

}  // namespace ulvar
