#pragma once

#include "client/ports/Port.h"
#include "rules/protocol/CompetitionRecords.h"
#include "rules/protocol/LobbyMessages.h"

namespace ulvar::ports {

class LobbysManager : public Port<LobbysManager> {
public:
    /// Counts players, lobbies and invitations anew, for the tabs and for the menu's badge.
    virtual void UpdateLobbysInfo() {}

    virtual void LobbyGameSettingsUpdated(const NotifyLobbyGameSettingsUpdatedMessage& message) {}
    virtual void LobbySlotUpdated(const NotifyLobbySlotUpdatedMessage& message) {}
    virtual void LobbyInviteUpdated(const NotifyLobbyInviteUpdatedMessage& message) {}
    virtual void LobbyClosed(const NotifyLobbyClosedMessage& message) {}
    /// Whether people know already that this game has begun in their lobby.
    virtual bool HasToldOf(const Guid& game) const { return false; }
};

class MatchmakingSelectManager : public Port<MatchmakingSelectManager> {
public:
    struct Wishes {
        int Games = 0;
        bool IsFast = false;
        bool operator==(const Wishes&) const = default;
    };
    /// For how many ranked games the user waits, and whether for a fast one, too.
    virtual Wishes Awaited() const { return {}; }

    virtual bool Shown() const { return false; }
    /// Opens it, signed in already. `automatic`: a test that looks for opponents by itself.
    virtual void Init(bool automatic) {}
    /// Asks the platform anew for how many games the user waits.
    virtual void UpdateQueues() {}
    /// Enters or leaves the fast queue, without the dialog.
    virtual void SetFastQueue(bool isWaiting) {}
};

class TournamentManager : public Port<TournamentManager> {
public:
    /// Opens a tournament, or a new one.
    virtual void Init(const std::optional<KoTournament>& tournament = {}) {}
    /// The one shown, if the user is its host. Nobody for none.
    virtual Guid HostedTournament() const { return {}; }
};

}  // namespace ulvar::ports
