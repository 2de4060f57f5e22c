#pragma once

#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "rules/model/ResourceAndAmount.h"

#include <QStringList>
#include <functional>

namespace ulvar {
class Counter;
}

namespace ulvar::ports {

/// A part of the game's screen: the board, a player's strip, a panel. `GamePanelManager` calls them in order.
class GameView {
public:
    virtual ~GameView() = default;

    /// Makes the view show this game, because another game or another state of it has come on screen.
    virtual void LinkToGame(const GamePtr& game) {}
    virtual void UpdateView() {}
    /// Clears everything that is left of the last game, such as highlights and pending questions.
    virtual void Reset() {}

    /// Called when the player may take any action. The view offers the actions that start on it.
    virtual void DoAnyAction(const Guid& playerId) {}
    /// Called when the player has chosen an action. The view offers nothing more.
    virtual void AnyActionDone() {}
};

/// A view that opens and closes.
class GamePanel : public GameView {
public:
    enum class HighlightType { None, Glow, Pulse };

    virtual bool Shown() const { return false; }
    /// Whether the panel is open and not put aside as a tab at the edge.
    virtual bool InView() const { return Shown(); }
    /// Opens the panel. False when it must stay closed, because an open question has to be answered first.
    virtual bool Show() { return false; }
    virtual void Hide() {}
    /// Returns to the page that has led to this one, or closes the panel.
    virtual void GoBack() { Hide(); }
    void Toggle() { InView() ? Hide() : static_cast<void>(Show()); }
};

/// Opens and closes panels. The panels are in groups, and one panel of each group can be open.
class GamePanelManager : public Port<GamePanelManager> {
public:
    /// The groups: large panels over the board, panels over the right column, dialogs, and panels that have a group of
    /// their own.
    enum class Group { Full, Side, Dialog, Payment, History, Notes, ChallengeComplete };

    /// Closes the other panels of a panel's group, because this panel is about to open. False when one of them asks a
    /// question that must be answered first.
    virtual bool Show(GamePanel& panel) { return true; }
    virtual void MakeRoomForChat() {}
    virtual void Hide(GamePanel& panel) {}
    /// Keeps all other panels of this panel's group closed until this one has closed.
    virtual void StayOnTop(GamePanel& panel) {}

    virtual void HideAll() {}
    virtual void HideAll(Group group) {}
    /// Closes the front panel or leads back in it, for the key that goes back. False when the player may close none.
    virtual bool CloseTop() { return false; }
    virtual void ResetAll() {}
    /// Redraws every open panel and the buttons that open panels, at the end of the frame. The board isn't redrawn: it
    /// shows each move by an animation.
    virtual void UpdateAll() {}

    /// Offers all actions of a turn, on all views at once.
    virtual void DoAnyAction(const Guid& playerId) {}
    /// Withdraws the offers from all views. It is called before an action is taken.
    virtual void AnyActionDone() {}
};

/// The buttons of the game screen that open its large panels. The keys call the same functions.
class GameTabsManager : public Port<GameTabsManager> {
public:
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
    /// Whether the player can take notes. There are none in lessons and replays.
    virtual bool HasNotes() const { return true; }
    virtual void OnUndoClicked() {}
};

/// The text that says what the game waits for.
class CallToActionManager : public Port<CallToActionManager> {
public:
    /// Shows a text. `wait` is true while another player is awaited: the user may plan moves ahead then.
    virtual void SetCallToAction(const QString& text, bool wait) {}
};

/// The bar at the foot of the game screen. It shows the choices of the pending decision, explains what the player has
/// chosen, and has one mint button that commits it.
class ActionBar : public Port<ActionBar> {
public:
    /// A button of the bar.
    struct Button {
        QString Text;
        std::function<void()> Act;
        QString Sign;
        /// Signs that stand in one line in place of the word, such as the buildings of a federation.
        QStringList Signs;
        /// The name by which tests, lessons and the robot find the button. Without a name they use the text.
        QString Name;
        ResourceList Price;
        /// How many power tokens are burnt in addition to the price, and whether the brainstone is one of them.
        int Burns = 0;
        bool Brainstone = false;
        /// The resources that the player gets for the price.
        ResourceList Gain;
        /// Whether the price can be paid only after an exchange of resources.
        bool AfterExchange = false;
        bool Enabled = true;
        /// What a press on the button says while it can't be used.
        QString WhyNot;
        /// Whether the button looks as if it couldn't be used, although a press shows something.
        bool Faint = false;
        /// Whether the button is marked as the one that is open or chosen.
        bool Current = false;
        /// Whether the button stands at the right of the bar, beside Undo.
        bool Aside = false;
        QString Sound = "Click";
    };

    // The pending decision: the view that asks first clears the choices and then adds its own, in order.
    virtual void ClearActions() {}
    virtual void AddAction(const Button& button) {}
    /// Adds a number that the player can set from 0 to `max`. The counter lives until ClearActions.
    virtual Counter* AddCounter(const QString& text, int value, int max) { return nullptr; }
    /// Hides the choices in the bar while this panel is open and shows them itself. It lasts until ClearActions.
    virtual void ShowChoicesOn(const GamePanel* panel) {}
    /// Whether the choices are shown on an open panel that covers the board.
    virtual bool AsksOnLargePanel() const { return false; }

    /// What the player has chosen on the board or on a panel, and not yet committed.
    struct Selection {
        QString Title;
        QString Text;
        /// Whether the text says that something is wrong.
        bool Warning = false;
        /// A few words at the right of the title, such as what is missing for the price.
        QString Note;
        /// The mint button. Without an action it is disabled; without a text "End turn" stays in its place.
        Button Commit;
        /// Whether the mint button pays, now or after the next choice. It then keeps its width even without a price, or
        /// with one that can't be paid, so that no other button comes into its place.
        bool Pays = false;
        /// Buttons for the next step, such as different payments. They replace the choices of the pending decision,
        /// even when there are none.
        std::vector<Button> Choices;
        /// Whether the choices of the pending decision stay, and `Choices` is not used. The note is then shown only
        /// while a row of choices hides the text.
        bool KeepChoices = false;
        /// Called when the player drops the selection. Without it there is no Cancel button.
        std::function<void()> Cancel;
        /// Whether this selection returns after one that has taken its place was dropped.
        bool ComesBack = false;
        /// Whether the player must press the mint button even with the option "confirm without asking".
        bool AlwaysAsks = false;
        /// The hex that was chosen for this, or -1.
        int Hex = -1;
    };
    /// Shows the player's choice. With the option "confirm without asking", it is committed at once if possible.
    virtual void Select(const void* owner, const Selection& selection) {}
    /// Removes the selection of this owner, if it has one.
    virtual void ClearSelection(const void* owner) {}
    /// Drops the selection for the player, as the Cancel button does. False when there is nothing that can be dropped.
    virtual bool Cancel() { return false; }
    /// Drops every selection on this hex for the player.
    virtual void CancelOn(int hex) {}

    /// Redraws the bar. It is called when Undo or the end of the turn may have become possible.
    virtual void Redraw() {}
    /// Shows the button that begins or ends planning ahead. Without a text the button disappears.
    virtual void OfferPlanning(const QString& text, std::function<void()> act) {}
    /// Shows a second line below the question, such as the saved plan.
    virtual void SetSecondLine(const QString& text) {}
};
inline ActionBar& Bar() { return ActionBar::Instance(); }

/// Puts a question into the bar, in the place of the question before and its choices.
inline void PutQuestion(const QString& text) {
    CallToActionManager::Instance().SetCallToAction(text, false);
    Bar().ClearActions();
}
inline void EndQuestion() { PutQuestion({}); }

/// The button that ends the turn. The bar shows it as its mint button while nothing is chosen.
class CommitButton : public Port<CommitButton> {
public:
    virtual bool Active() const { return false; }
    /// Whether a click on the button would do something. A lesson can hold back an active button.
    virtual bool TakesPress() const { return Active(); }
    virtual void Activate(const Guid& playerId) {}
    virtual void Deactivate() {}
    /// Ends the turn, as a click on the button does.
    virtual void OnClick() {}
};

}  // namespace ulvar::ports
