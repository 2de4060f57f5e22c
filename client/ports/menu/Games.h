#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/Port.h"

namespace ulvar::ports {

/// An invitation to an online game that the user has neither accepted nor declined.
struct GameInvitation {
    Guid GameId;
    Guid From;
    bool operator==(const GameInvitation&) const = default;
};

class OnlinePlayManager : public Port<OnlinePlayManager> {
public:
    virtual void AddGameForDebugging(const GamePtr& game) {}
    virtual void RemoveGame(const Guid& gameId) {}
    /// Loads the list of online games from the platform, and which of them wait for the user.
    virtual void Update() {}
    /// Ends with the latest request for the list.
    virtual Promise<> Loading() const { return Resolved(); }
    /// Loads one game of the list anew, and how many games wait for the user. It is called when something has happened
    /// in that game.
    virtual void UpdateGame(const Guid& gameId) {}
    /// Marks a new game in the list if the user looks at it. The list stays at its tab.
    virtual void Mark(const Guid& gameId) {}
    /// Asks the platform which tournaments have invited the user. The platform doesn't announce these by itself.
    virtual void CountInvitations() {}
    /// The invitations to games of exactly these people, whatever computers play there, too.
    virtual std::vector<GameInvitation> InvitationsOf(const std::vector<Guid>& people) const { return {}; }
    /// Accepts an invitation. Resolves with the id of the game. Rejected with an empty id if the invitation is gone.
    virtual Promise<Guid> AcceptInvitation(const Guid& gameId) { return Rejected(gameId); }
    /// Shows the text of this term if the game goes on. Loads the list anew, which shows how an ended game has ended.
    virtual void TellUnlessOver(const Guid& gameId, const char* problem) {}
    /// Lets the list of running games open at this game next time.
    virtual void OpenNextAt(const Guid& gameId, bool isLocal) {}
    /// Lets the list open at the ranked or at the casual games next time.
    virtual void OpenNextAtGamesOf(GameType type) {}
};

class GameByTurnstepDownloader : public Port<GameByTurnstepDownloader> {
public:
    /// Rebuilds an online game from its recorded turns and puts it into the game holder, unless it is on screen.
    virtual Promise<GamePtr> GetGame(const Guid& gameId) { return Rejected(GamePtr()); }
};

}  // namespace ulvar::ports
