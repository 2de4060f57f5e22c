#pragma once

#include "client/menu/people/ChatManager.h"
#include "rules/protocol/SocialMessages.h"

namespace ulvar {

/// The chat of all players who are online, or the chat of an open lobby. New lines of others appear by themselves.
class LobbyChat : public ChatManager {
public:
    /// `type` is Global or Lobby.
    explicit LobbyChat(ChatTargetType type);

    void Open(const ChatThread& thread, const Guid& lobbyId = {});

private:
    ChatTargetType type_;
    Guid target_;
};

}  // namespace ulvar
