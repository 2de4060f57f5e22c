#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/Port.h"

namespace ulvar::ports {

class OnlinePlayManager : public Port<OnlinePlayManager> {
public:
    virtual void AddGameForDebugging(const GamePtr& game) {}
    virtual void RemoveGame(const Guid& gameId) {}
    /// How many wait for the user.
    virtual void SetOpenOnlineGames(int number) {}
    /// Asks how many tournaments have invited the user, who is told of none of them otherwise.
    virtual void CountInvitations() {}
};

class GameByTurnstepDownloader : public Port<GameByTurnstepDownloader> {
public:
    /// Rebuilds an online game from its recorded turns and puts it into the game holder, but not on screen.
    virtual Promise<GamePtr> GetGame(const Guid& gameId) { return Rejected(GamePtr()); }
};

}  // namespace ulvar::ports
