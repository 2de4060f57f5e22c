#pragma once

#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/LobbySignals.h"

#include <functional>
#include <map>

namespace ulvar {

/// An open lobby as this client knows it. What the user does, the platform's replies and its pushed messages come in
/// any order; once all have come, the copy is as the lobby is.
class LobbyCopy {
public:
    explicit LobbyCopy(const Guid& user) : user_(user) {}

    /// The platform is asked for the whole lobby. What happens from now on outlasts its answer.
    void Ask();
    void Take(Lobby lobby, const std::vector<LobbyPlayer>& people);

    /// Nothing before the first answer.
    const std::optional<Lobby>& Now() const { return now_; }
    /// Null for those of whom only the id is known.
    const LobbyPlayer* Find(const Guid& player) const;

    // What others do, and what others are told of the user. False when something before it has been lost: only the
    // whole lobby helps then.
    bool Hear(const NotifyLobbySlotUpdatedMessage& message);
    void Hear(const NotifyLobbyInviteUpdatedMessage& message);
    void Hear(const NotifyLobbyGameSettingsUpdatedMessage& message);

    // What the user does. It shows at once, and goes again when the platform refuses. Each returns a number for `End`.
    int Invite(const LobbyPlayer& player);
    int CancelInvitation(const Guid& player);
    void End(int change, bool isAccepted);

    /// Which seat it is, the platform decides. Until it has answered, nothing shows.
    void AskForSeat(const LobbySlotSignal& change, const std::optional<LobbyPlayer>& player);
    void GetSeat(int index);

private:
    struct Event {
        std::function<void(Lobby&)> Happen;
        /// 0 when it is certain.
        int Number = 0;
    };
    int Add(Event event);
    void Replay();
    void Remember(const std::optional<LobbyPlayer>& player);

    Guid user_;
    std::optional<Lobby> loaded_;
    std::optional<Lobby> now_;
    std::map<Guid, LobbyPlayer> people_;
    /// Since the lobby was loaded.
    std::vector<Event> events_;
    /// So many of them the next answer will know.
    std::size_t known_ = 0;
    int lastNumber_ = 0;
    std::optional<NotifyLobbySlotUpdatedMessage> askedSeat_;
};

}  // namespace ulvar
