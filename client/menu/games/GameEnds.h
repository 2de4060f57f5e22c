#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/games/PlatformGames.h"

namespace ulvar {

/// Ends online games for the user. What is over leaves the list; a game of a tournament stays as long as its
/// tournament.
class GameEnds {
public:
    /// `page` shows the list of games.
    GameEnds(PlatformGames& games, const Tweener& page) : games_(games), page_(page) {}

    /// Gives up a game. The game stays in the list until the platform has agreed.
    void Surrender(const Guid& gameId);
    /// Claims the victory because another player is late.
    void Claim(const Guid& gameId);
    /// Removes a game that is over from the list, and asks whether to keep its replay.
    void PutAway(const Guid& gameId);
    /// Shows the text of this term if the game goes on. Loads the list anew, which shows how an ended game has ended.
    void TellUnlessOver(const Guid& gameId, const char* problem);

private:
    Promise<GameCommandReplySignal> Await(const Promise<GameCommandReplySignal>& end);
    Promise<bool> IsOver(const Guid& gameId);
    void Leave(const Guid& gameId);

    PlatformGames& games_;
    const Tweener& page_;
};

}  // namespace ulvar
