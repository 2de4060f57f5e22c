#pragma once

#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/LobbySignals.h"

#include <functional>
#include <map>

namespace ulvar {

/// This client's copy of an open lobby. The user's own changes, the platform's replies and its messages can come in any
/// order. When all of them have come, the copy is the same as the platform's lobby.
class LobbyCopy {
public:
    explicit LobbyCopy(const Guid& user) : user_(user) {}

    /// Called when the whole lobby is asked for. Changes from this moment on are applied to the answer too.
    void Ask();
    void Take(Lobby lobby, const std::vector<LobbyPlayer>& people);

    /// The lobby; nothing before the platform's first answer.
    const std::optional<Lobby>& Now() const { return now_; }
    /// What is known of the player; null if only the id is known.
    const LobbyPlayer* Find(const Guid& player) const;

    // Apply a message of the platform. False when an earlier change was missed, so that the lobby must be loaded.
    bool Hear(const NotifyLobbySlotUpdatedMessage& message);
    void Hear(const NotifyLobbyInviteUpdatedMessage& message);
    void Hear(const NotifyLobbyGameSettingsUpdatedMessage& message);

    // Apply a change of the user at once. The returned number is for `End`, which keeps the change or takes it back.
    int Invite(const LobbyPlayer& player);
    int CancelInvitation(const Guid& player);
    void End(int change, bool isAccepted);

    /// Remembers the seat that the user wants. The platform decides which seat it is, so nothing shows until GetSeat.
    void AskForSeat(const LobbySlotSignal& change, const std::optional<LobbyPlayer>& player);
    void GetSeat(int index);

private:
    struct Event {
        std::function<void(Lobby&)> Happen;
        /// The number of a change that the platform has still to accept; 0 for all others.
        int Number = 0;
    };
    int Add(Event event);
    void Replay();
    void Remember(const std::optional<LobbyPlayer>& player);

    Guid user_;
    std::optional<Lobby> loaded_;
    std::optional<Lobby> now_;
    std::map<Guid, LobbyPlayer> people_;
    /// The changes since the lobby was loaded.
    std::vector<Event> events_;
    /// The number of changes that the next answer will contain already.
    std::size_t known_ = 0;
    int lastNumber_ = 0;
    std::optional<NotifyLobbySlotUpdatedMessage> askedSeat_;
};

}  // namespace ulvar
