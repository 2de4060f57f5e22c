#pragma once

#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "client/ports/game/Panels.h"
#include "rules/protocol/ChatRecords.h"

namespace ulvar::ports {

class GameChatManager : public Port<GameChatManager> {
public:
    /// Fetches what has been written in the game. The player is nobody for those who only look on, and without a game
    /// the chat is empty.
    virtual void Setup(const Guid& gameId, const Guid& localPlayerId) {}
    /// What the platform has just heard, from the user too.
    virtual void AddChat(const ChatThreadMessage& line) {}
    virtual bool Shown() const { return false; }
    virtual void SetShown(bool shown) {}
    /// Lines that have come while the chat was closed.
    virtual int Unread() const { return 0; }
};

/// What the player has noted down about the game.
class NotesPanelManager : public GamePanel, public Port<NotesPanelManager> {};

/// Labels on the parts of the screen that say what they show.
class InfoLayer : public Port<InfoLayer> {
public:
    virtual bool Shown() const { return false; }
    virtual void Toggle() {}
    /// Help that was hidden is shown again.
    virtual void ResetHints() {}
};

}  // namespace ulvar::ports
