#pragma once

#include "client/menu/people/ChatManager.h"
#include "rules/protocol/SocialMessages.h"

namespace ulvar {

/// The chat of everybody online, or that of an open lobby. It hears by itself what others write there.
class LobbyChat : public ChatManager {
public:
    /// Global or Lobby.
    explicit LobbyChat(ChatTargetType type);

    void Open(const ChatThread& thread, const Guid& lobbyId = {});

private:
    ChatTargetType type_;
    Guid target_;
};

}  // namespace ulvar
