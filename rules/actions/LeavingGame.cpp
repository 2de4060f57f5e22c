/*
 * Takes a person out of a running game by giving the seat to the computer, then either ends the
 * game through EndPhase or lets it go on. Both functions leave a finished game untouched.
 */
#include "rules/actions/LeavingGame.h"

#include "rules/actions/FinalScoring.h"

#include <algorithm>

namespace ulvar::GameLogicController {

void Surrender(Game& game, const Guid& surrenderid, IUlvarMessageManager& messageManager) {
    if (game.MetaGameInfos.GameEnded) return;
    Player& player = game.Players[surrenderid];
    player.IsAI = true;
    player.DroppedOut = true;

    // The count includes the player marked just above.
    const auto droppedOut = std::count_if(game.Players.begin(), game.Players.end(),
                                          [](const auto& entry) { return entry.second.DroppedOut; });
    if (droppedOut < 2 || game.MetaGameInfos.GameType == GameType::Local)
        EndPhase(game, messageManager);
    else
        messageManager.DisplayAITakeover(surrenderid);
}

void HandSeatToComputer(Game& game, const Guid& userId, IUlvarMessageManager& messageManager) {
    if (game.MetaGameInfos.GameEnded) return;
    Player& player = game.Players[userId];
    player.IsAI = true;
    player.DroppedOut = true;
    player.ImageUrl = "ai_2";
    player.AvatarElements = {"avatars/ai_2"};
    player.AvatarRank = 12;

    // Counted after this seat has changed hands: of three people two are left and play goes on, of
    // two only one, and the game ends.
    const auto people =
        std::count_if(game.Players.begin(), game.Players.end(), [](const auto& entry) { return !entry.second.IsAI; });
    if (people < 2 || game.MetaGameInfos.GameType == GameType::Local) EndPhase(game, messageManager);
}

}  // namespace ulvar::GameLogicController
