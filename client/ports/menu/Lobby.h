#pragma once

#include "client/ports/Port.h"
#include "rules/protocol/LobbyMessages.h"

namespace ulvar::ports {

class LobbysManager : public Port<LobbysManager> {
public:
    virtual void LobbyGameSettingsUpdated(const NotifyLobbyGameSettingsUpdatedMessage& message) {}
    virtual void LobbySlotUpdated(const NotifyLobbySlotUpdatedMessage& message) {}
    virtual void LobbyInviteUpdated(const NotifyLobbyInviteUpdatedMessage& message) {}
    virtual void LobbyClosed(const NotifyLobbyClosedMessage& message) {}
};

class MatchmakingSelectManager : public Port<MatchmakingSelectManager> {
public:
    virtual bool Shown() const { return false; }
    /// Opens it, signed in already. `automatic`: a test that looks for opponents by itself.
    virtual void Init(bool automatic) {}
};

class TournamentManager : public Port<TournamentManager> {
public:
    /// Opens a new tournament.
    virtual void Init() {}
};

}  // namespace ulvar::ports
