#pragma once

#include "client/ports/Games.h"
#include "client/ports/Port.h"

#include <QString>
#include <functional>

namespace ulvar::ports {

/// The line that says what the game waits for.
class CallToActionManager : public Port<CallToActionManager> {
public:
    /// `wait` is true while somebody else is awaited; the player may plan moves then.
    virtual void SetCallToAction(const QString& text, bool wait) {}
};

/// What all panels of the game screen have in common.
class GamePanel {
public:
    enum class HighlightType { None, Glow, Pulse };

    virtual ~GamePanel() = default;
    virtual bool Shown() const { return false; }
    virtual void Show() {}
    virtual void Hide() {}
    virtual void UpdateView() {}
    virtual void LinkToGame(const GamePtr& game) {}
    virtual void SetHighlight(HighlightType highlight, bool increaseOnly) {}
};

class GamePanelManager : public Port<GamePanelManager> {
public:
    /// Offers everything that the player can do in a turn, on all panels at once.
    virtual void DoAnyAction(const Guid& playerId) {}
    virtual void UpdateView() {}
    virtual void HideAll() {}
    virtual void ResetAll() {}
    virtual void UpdateTabs() {}
};

class GameTabsManager : public Port<GameTabsManager> {
public:
    virtual void OnUndoClicked() {}
    virtual void SetUndoEnabled(bool enabled) {}
    virtual void UpdateRound() {}
};

/// The button that ends the turn.
class CommitButton : public Port<CommitButton> {
public:
    /// Without an action of its own a click ends the player's turn.
    virtual void Activate(const Guid& playerId, std::function<void()> customOnClickAction = {}) {}
    virtual void Deactivate() {}
    /// As if the player had clicked it.
    virtual void OnClick() {}
};

}  // namespace ulvar::ports
