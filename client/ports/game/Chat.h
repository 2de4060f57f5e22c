#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "client/ports/game/Panels.h"
#include "rules/protocol/ChatRecords.h"

namespace ulvar::ports {

class GameChatManager : public Port<GameChatManager> {
public:
    /// Loads the chat of a game. The player's id is empty for a spectator. Without a game the chat is emptied.
    virtual void Setup(const Guid& gameId, const Guid& localPlayerId) {}
    /// Adds a line that the platform has just sent. The user's own lines come back in this way, too.
    virtual void AddChat(const ChatThreadMessage& line) {}
    virtual bool Shown() const { return false; }
    virtual void SetShown(bool shown) {}
    /// How many lines have come while the chat was closed.
    virtual int Unread() const { return 0; }
};

class NotesPanelManager : public GamePanel, public Port<NotesPanelManager> {
public:
    /// Sends all notes that the platform doesn't have yet. Rejected if some would be lost with the program.
    virtual Promise<> SendAll() { return Resolved(); }
};

/// Labels that explain the parts of the game screen.
class InfoLayer : public Port<InfoLayer> {
public:
    virtual bool Shown() const { return false; }
    virtual void Show() {}
    virtual void Hide() {}
    void Toggle() { Shown() ? Hide() : Show(); }
};

}  // namespace ulvar::ports
