#pragma once

#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "client/ports/game/Panels.h"

#include <QString>

namespace ulvar::ports {

class GameChatManager : public Port<GameChatManager> {
public:
    virtual void Setup(const QString& localPlayerName, const Guid& gameId, int localSeat, bool chattingAllowed,
                       const Guid& localPlayerId) {}
    virtual void Clear() {}
    virtual void HideAnims() {}
    virtual bool Shown() const { return false; }
    virtual void SetShown(bool shown) {}
    /// Lines that have come since it was open.
    virtual int Unread() const { return 0; }
    virtual void AddChat(const QString& content, int seat, const QString& playerName, bool showNewMessage,
                         DateTime timestamp) {}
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
