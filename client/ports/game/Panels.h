#pragma once

#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "rules/model/ResourceAndAmount.h"

#include <QString>
#include <functional>

namespace ulvar {
class Counter;
}

namespace ulvar::ports {

/// Whatever shows the game on screen: board, strips, panels. `GamePanelManager` calls all of them, in a fixed order.
class GameView {
public:
    virtual ~GameView() = default;

    /// Another game is on screen, or another state of it.
    virtual void LinkToGame(const GamePtr& game) {}
    virtual void UpdateView() {}
    /// Nothing of the last game is left: no highlight, no pending question.
    virtual void Reset() {}

    /// The player may take any action now: the view offers those that start on it.
    virtual void DoAnyAction(const Guid& playerId) {}
    /// One has been chosen; nothing is offered any more.
    virtual void AnyActionDone() {}
};

/// A view that opens and closes.
class GamePanel : public GameView {
public:
    enum class HighlightType { None, Glow, Pulse };

    virtual bool Shown() const { return false; }
    /// Shown, and not put aside.
    virtual bool InView() const { return Shown(); }
    /// False when a question that must be answered first keeps it out.
    virtual bool Show() { return false; }
    virtual void Hide() {}
    /// To the page that has led here, or out of the panel.
    virtual void GoBack() { Hide(); }
    void Toggle() { InView() ? Hide() : static_cast<void>(Show()); }

    /// How strongly the part of the screen that opens it asks for attention: "open", or "asked".
    virtual void SetHighlight(HighlightType highlight, bool increaseOnly) {}
};

/// Knows all panels, of which one per group is open.
class GamePanelManager : public Port<GamePanelManager> {
public:
    /// The groups: large panels over the board, panels over the right column, dialogs, and those that stand alone.
    enum class Group { Full, Side, Dialog, Payment, History, Notes, ChallengeComplete };

    /// Makes room for a panel that is about to open. False when an open question keeps its group.
    virtual bool Show(GamePanel& panel) { return true; }
    virtual void MakeRoomForChat() {}
    virtual void Hide(GamePanel& panel) {}
    /// No other panel of its group opens until this one has closed.
    virtual void StayOnTop(GamePanel& panel) {}

    virtual void HideAll() {}
    virtual void HideAll(Group group) {}
    /// The key that goes back, in the panel in front, unless that is a question. False when there was none.
    virtual bool CloseTop() { return false; }
    virtual void ResetAll() {}
    /// Every open panel shows the game as it stands, at the end of the frame; so do the parts of the screen that open
    /// one. The board stays as it is: what happens there is shown move by move.
    virtual void UpdateAll() {}

    /// Offers everything that the player can do in a turn, on all views at once.
    virtual void DoAnyAction(const Guid& playerId) {}
    /// Whoever answers calls it first.
    virtual void AnyActionDone() {}
};

/// What the parts of the screen do when they are tapped: each opens its large panel. Keys do the same.
class GameTabsManager : public Port<GameTabsManager> {
public:
    virtual void UpdateRound() {}
    virtual void SetUndoEnabled(bool enabled) {}
    virtual bool IsUndoEnabled() const { return true; }

    virtual void OnRoundTabClicked() {}
    virtual void OnResearchTabClicked() {}
    virtual void OnFederationsTabClicked() {}
    virtual void OnActionsTabClicked() {}
    virtual void OnExchangTabClicked() {}
    virtual void OnScoringTabClicked() {}
    virtual void OnHistoryTabClicked() {}
    virtual void OnInfoLayerClicked() {}
    virtual void OnScenarioClicked() {}
    virtual void OnNotesTabClicked() {}
    /// Nobody needs them for a lesson or a replay.
    virtual bool HasNotes() const { return true; }
    virtual void OnUndoClicked() {}
};

/// The line that says what the game waits for.
class CallToActionManager : public Port<CallToActionManager> {
public:
    /// `wait` is true while somebody else is awaited; the player may plan moves then.
    virtual void SetCallToAction(const QString& text, bool wait) {}
};

/// The bar at the foot of the game screen. It holds the choices of the pending decision, explains what has been chosen,
/// and has the one mint button that commits.
class ActionBar : public Port<ActionBar> {
public:
    /// A button.
    struct Choice {
        QString Text;
        std::function<void()> Act;
        QString Sign;
        /// By this tests, lessons and the robot find it; the text does as well.
        QString Name;
        ResourceList Price;
        /// How many power tokens are burnt besides, and whether the brainstone goes.
        int Burns = 0;
        bool Brainstone = false;
        /// What comes for it, or comes back.
        ResourceList Gain;
        /// It can be paid, but only after an exchange.
        bool AfterExchange = false;
        bool Enabled = true;
        /// While it is off, a press says this.
        QString WhyNot;
        /// It looks off, yet a tap shows what there is.
        bool Faint = false;
        /// The one that is open or chosen.
        bool Current = false;
        /// It stands at the right, beside Undo.
        bool Aside = false;
    };

    // The pending decision. Whoever asks clears the choices and adds its own, in order.
    virtual void ClearActions() {}
    virtual void AddAction(const Choice& choice) {}
    void AddAction(const QString& text, std::function<void()> action) { AddAction({text, std::move(action)}); }
    /// A number to set, between two bounds. It lives until the choices are cleared.
    virtual Counter* AddCounter(const QString& text, int value, int min, int max) { return nullptr; }
    /// While the owner, a panel, shows the choices itself, the bar leaves them out, until they are cleared.
    virtual void ShowChoicesOn(const GamePanel* panel) {}

    /// What has been chosen, on the board or on a panel, before it is committed.
    struct Selection {
        QString Title;
        QString Text;
        /// The text says what is wrong.
        bool Warning = false;
        /// Short words at the right of the title, such as what is missing for the price.
        QString Note;
        /// The mint button; without an action it is off, without a text it is missing.
        Choice Commit;
        /// Ways to go on, such as different payments. Without any, those of the pending decision stay away, too.
        std::vector<Choice> Choices;
        /// The choices of the pending decision stay in place instead.
        bool KeepChoices = false;
        /// Without one there is no Cancel, and only another selection takes its place.
        std::function<void()> Cancel;
        /// Whatever is chosen instead only takes its place for a while.
        bool ComesBack = false;
        /// Nothing is committed without a press on the mint button.
        bool AlwaysAsks = false;
    };
    /// With "confirm without asking", a selection that can be committed is committed at once.
    virtual void Select(const void* owner, const Selection& selection) {}
    /// Nothing of this owner is chosen any more.
    virtual void ClearSelection(const void* owner) {}
    /// Drops what has been chosen. False when there is nothing to drop.
    virtual bool Cancel() { return false; }

    /// Undo, or the end of the turn, may have become possible.
    virtual void Redraw() {}
    /// The button that leads into planning ahead, or out of it. Without a text there is none.
    virtual void OfferPlanning(const QString& text, std::function<void()> act) {}
    /// A line below the question, such as a saved plan.
    virtual void SetSecondLine(const QString& text) {}
};

/// Ends the turn: the bar's mint button when nothing is chosen.
class CommitButton : public Port<CommitButton> {
public:
    virtual bool Active() const { return false; }
    /// Whether a click would do something. Lessons can hold the armed button back.
    virtual bool TakesPress() const { return Active(); }
    virtual void Activate(const Guid& playerId) {}
    virtual void Deactivate() {}
    /// As if the player had clicked it.
    virtual void OnClick() {}
};

}  // namespace ulvar::ports
