#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/Port.h"

namespace ulvar::ports {

/// To an online game. The user has not answered yet.
struct GameInvitation {
    Guid GameId;
    Guid From;
    bool operator==(const GameInvitation&) const = default;
};

class OnlinePlayManager : public Port<OnlinePlayManager> {
public:
    virtual void AddGameForDebugging(const GamePtr& game) {}
    virtual void RemoveGame(const Guid& gameId) {}
    /// Asks which online games there are, and which of them wait for the user.
    virtual void Update() {}
    /// Something has happened in this online game: asks for it alone, and how many games wait for the user.
    virtual void UpdateGame(const Guid& gameId) {}
    /// Asks which tournaments have invited the user, who is told of none of them otherwise.
    virtual void CountInvitations() {}
    /// An invitation to a game of exactly these people, if the platform has told of one.
    virtual std::optional<GameInvitation> InvitationOf(const std::vector<Guid>& players) const { return {}; }
    /// Resolves with the game.
    virtual Promise<Guid> AcceptInvitation(const Guid& gameId) { return Rejected(gameId); }
    /// The list opens at this game the next time.
    virtual void OpenNextAt(const Guid& gameId) {}
};

class GameByTurnstepDownloader : public Port<GameByTurnstepDownloader> {
public:
    /// Rebuilds an online game from its recorded turns and puts it into the game holder, but not on screen.
    virtual Promise<GamePtr> GetGame(const Guid& gameId) { return Rejected(GamePtr()); }
};

}  // namespace ulvar::ports
