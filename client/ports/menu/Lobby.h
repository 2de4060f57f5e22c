#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"
#include "rules/protocol/CompetitionRecords.h"
#include "rules/protocol/LobbyMessages.h"

namespace ulvar::ports {

class LobbysManager : public Port<LobbysManager> {
public:
    /// Asks the platform for the numbers of players, lobbies and invitations, which the tabs and the menu's badge show.
    virtual void UpdateLobbysInfo() {}

    virtual void LobbyGameSettingsUpdated(const NotifyLobbyGameSettingsUpdatedMessage& message) {}
    virtual void LobbySlotUpdated(const NotifyLobbySlotUpdatedMessage& message) {}
    virtual void LobbyInviteUpdated(const NotifyLobbyInviteUpdatedMessage& message) {}
    virtual void LobbyClosed(const NotifyLobbyClosedMessage& message) {}
    /// Leaves the lobbies whose game would open by itself, because the user signs out. Ends when the platform has
    /// answered.
    virtual Promise<> LeaveFastLobbies() { return Resolved(); }
    /// Whether the user has already been told that this game has begun in one of the user's lobbies.
    virtual bool HasToldOf(const Guid& game) const { return false; }
};

class MatchmakingSelectManager : public Port<MatchmakingSelectManager> {
public:
    struct Wishes {
        int Games = 0;
        bool IsFast = false;
        bool operator==(const Wishes&) const = default;
    };
    /// For how many ranked games the user waits, and whether for a fast one as well.
    virtual Wishes Awaited() const { return {}; }

    /// Opens the page. The user must be signed in. With `automatic`, it looks for opponents by itself, for a test.
    virtual void Init(bool automatic) {}
    /// Asks the platform for how many games the user waits.
    virtual void UpdateQueues() {}
    /// Tells the user of those ranked games in the platform's list whose start no message has told. The first list
    /// after a sign-in holds nothing new.
    virtual void HearOfList(const std::vector<CompactGame>& running) {}
    /// Enters the queue for a fast game, or leaves it, without the page.
    virtual Promise<> SetFastQueue(bool isWaiting) { return Resolved(); }
};

class TournamentManager : public Port<TournamentManager> {
public:
    /// Opens the page of a tournament, or the page for a new one.
    virtual void Init(const std::optional<KoTournament>& tournament = {}) {}
    /// The id of the tournament on the page, if the user is its host. Empty otherwise.
    virtual Guid HostedTournament() const { return {}; }
};

}  // namespace ulvar::ports
