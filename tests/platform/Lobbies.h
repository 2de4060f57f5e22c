#pragma once

#include "rules/protocol/ChatSignals.h"
#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/LobbySignals.h"
#include "rules/protocol/SocialMessages.h"

#include <map>
#include <set>

namespace ulvar {

class PlatformServer;

/// The platform's open lobbies and the chats around them: who may see and change what, and who hears of it. Whatever is
/// refused throws and changes nothing.
class Lobbies {
public:
    static constexpr int MostHosted = 3;
    static constexpr int MostSeats = 4;

    explicit Lobbies(PlatformServer& platform) : platform_(platform) { globalChat_.ChatThreadId = "globalchat"; }

    /// The host watches it from the start.
    const Lobby& Create(const Guid& host, const LobbySetupSignal& setup);
    /// From then on the account hears of all that happens there.
    const Lobby& Watch(const Guid& account, const Guid& lobby);
    void StopWatching(const Guid& account, const Guid& lobby);

    /// Returns the seat, which is the platform's choice for -1.
    int SetSeat(const Guid& account, LobbySlotSignal change);
    void Invite(const Guid& account, const LobbyInviteSignal& invitation);
    void SetGameSettings(const Guid& account, const LobbyGameSettingsSignal& change);
    void Say(const Guid& account, const ChatMessageSignal& message);
    void SayToAll(const Guid& account, const ChatMessageSignal& message);
    void Close(const Guid& account, const Guid& lobby);
    /// Returns the game.
    Guid Start(const Guid& account, const Guid& lobby, GameType type);

    std::vector<const Lobby*> All() const;
    const ChatThread& GlobalChat() const { return globalChat_; }
    LobbyPlayer Describe(const Guid& account) const;
    static bool IsInvited(const Guid& account, const Lobby& lobby) { return Contains(*lobby.Invites, account); }
    static bool IsMember(const Guid& account, const Lobby& lobby);
    /// Everybody who sits there or is invited.
    std::vector<LobbyPlayer> PeopleOf(const Lobby& lobby) const;

private:
    struct Room {
        ulvar::Lobby Lobby;
        std::set<Guid> Watchers;
    };

    Room& Find(const Guid& lobby);
    NotifyNewChatMessage AddLine(ChatThread& thread, const Guid& sender, const ChatMessageSignal& message) const;
    void Tell(const Room& room, HalvexMessageBase& news, const Guid& alsoTo = {});
    void TellOfInvitation(const Room& room, const Guid& source, const Guid& player, bool isCancelled);
    void RequireMayChange(const Guid& account, const Lobby& lobby, const LobbySlotSignal& change) const;
    void RequireMayJoin(const Guid& account, const Lobby& lobby) const;
    void End(const Guid& lobby, LobbyClosedReason reason);
    Guid StartGame(const Guid& lobby, LobbyClosedReason reason);

    PlatformServer& platform_;
    std::map<Guid, Room> rooms_;
    std::int64_t lastCreated_ = 0;
    ChatThread globalChat_;
};

}  // namespace ulvar
