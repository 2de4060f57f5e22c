#pragma once

#include "client/core/Singleton.h"
#include "client/stage/Surfaces.h"

#include <QPointer>
#include <QQuickWindow>
#include <optional>
#include <vector>

class QInputEvent;
class QInputMethodEvent;
class QKeyEvent;
class QPointerEvent;

namespace ulvar {

class FocusManager;

/// Decides which keys, taps and clicks reach the items of the window.
///
/// An item that a panel or dialog covers gets none of them. When a modal opens, the focus moves into it; when the modal
/// closes, the focus goes back to where it was. When a game asks a new question, the focus goes to the first answer,
/// unless the mouse is in use.
///
/// A press that was probably meant for something else is dropped: for the time of a double click after the last press
/// if the target has changed, and after the target has appeared by itself. When a press of a key or gamepad button is
/// dropped, that time starts again. A button that can cost the player a turn also drops clicks for longer if another
/// button was clicked in the same place, because the user may have clicked again when nothing seemed to happen. So does
/// what lay below a modal, if a click on a button of the modal has closed it.
class Gate : public QObject, public Singleton<Gate> {
    Q_OBJECT

public:
    Gate(QQuickWindow& window, FocusManager& focus);

    /// The open modal that keeps the keyboard from everything below it; null when there is none.
    static Modal* Dialog();
    /// Whether a text field has the focus.
    static bool IsWriting();
    /// Whether the open dialog, if there is one, lets keys reach the item.
    bool IsAdmitted(const QQuickItem& item) const;
    /// Whether the key may go on to the item with the focus. Moves the focus first if it is in the wrong place.
    bool Admit(QKeyEvent& key);
    /// Puts the word that the user is composing with an input method into the text field, because what happens next may
    /// take, keep or send the field's text.
    void FinishWord();
    /// Remembers a press on the item, and returns whether it counts. `place` is missing for a key press.
    bool NotePress(const QInputEvent& press, QQuickItem* hit, std::optional<QPointF> place = {});
    /// Tells the Gate that the item shows something new. Unless a press has just caused that, presses on the item are
    /// dropped for the time of a double click.
    void NoteArrival(QQuickItem& item);
    /// How long a press at this place may still be dropped. Without a place, this is about a key press.
    double SecondsToWait(std::optional<QPointF> place = {});
    /// Moves the focus if it is in the wrong place, or if the game asks something new. Is called once a frame.
    void Update();

private:
    /// The item that a press hits. Two presses have the same target if they hit the same item, or items with the same
    /// name, and no modal has opened, closed, folded or changed its subject in between.
    struct Target {
        QPointer<QQuickItem> Item;
        QString Name;
        int Changes = -1;
        bool operator==(const Target& other) const;
    };
    struct Press {
        Target Hit;
        /// When the press happened, in seconds, by the system's clock.
        double Time = -HUGE_VAL;
        /// Where the pointer was; missing for a key press.
        std::optional<QPointF> Place;
    };

    bool eventFilter(QObject* object, QEvent* event) override;
    bool Admit(const QPointerEvent& press);
    bool HasJustCome(const QQuickItem* item) const;
    /// How long a click on the item may still be meant for another button that was clicked in the same place.
    double SecondsUntilMeant(const QQuickItem* hit, QPointF place) const;
    /// Tells QML which item takes no clicks yet because of the last click, so that its button can be pale.
    void ShowResting();
    /// Whether the last click was in this place and closed the modal around its button, and the item lay below already.
    bool WasBelow(const QQuickItem* hit, QPointF place) const;
    /// Whether the user types on after the text field has lost the focus, so that the key is no command. This is so for
    /// the first key, and for all that follow without a pause. Letters on a dialog that has interrupted the user always
    /// count as typed on, and the text field gets them.
    bool IsTypedOn(QKeyEvent& key, QQuickItem* chosen);
    /// Whether an input method confirms a word once more, as some do when they are reset. By then another text field
    /// may have the focus.
    bool IsConfirmedAgain(const QInputMethodEvent& input, const QObject& field);

    /// Moves the focus to the item where it belongs. Returns whether it had to move.
    bool Settle();
    void GiveFocus(QQuickItem& next);
    /// Remembers which modals are open. Returns the front one of those that have opened since the last call, or null.
    Modal* NoteOpen(const Surfaces& surfaces);
    void Forget(Modal& closed, bool wasLeft);
    bool IsRight(const Surfaces& surfaces, const QQuickItem* chosen) const;
    void FollowQuestion();

    QQuickWindow& window_;
    FocusManager& focus_;

    struct Shown {
        QPointer<Modal> Item;
        int Occasion;
    };
    std::vector<Shown> open_;
    QPointer<Modal> dialog_;
    int changes_ = -1;
    /// The last question of the game that FollowQuestion has dealt with.
    QString question_;
    double nextLook_ = 0;

    Press last_;
    /// When Escape was pressed, by the system's clock. What it has uncovered can be pressed once it is seen. Whoever
    /// goes on from there with another key needn't wait.
    double escapedAt_ = -HUGE_VAL;
    /// When the last press that counted happened, by the frame loop's clock.
    double usedAt_ = -HUGE_VAL;
    /// The last click or tap on a button or in another place.
    struct {
        /// The button's word, if the button can cost a turn.
        QString AtStake;
        /// When it happened, by the frame loop's clock.
        double Time = -HUGE_VAL;
        QPointF Place;
        QVariant Sign;
        /// Modal::Changes() at that time.
        int Changes = 0;
        /// The panel or dialog around the button.
        QPointer<Modal> On;
    } click_;
    struct Arrival {
        QPointer<QQuickItem> Item;
        double Time;
    };
    std::vector<Arrival> arrivals_;
    /// The text field in which the user wrote last and hasn't finished.
    QPointer<QQuickItem> written_;
    /// The word that an input method has confirmed last, if nothing has been composed since.
    QString confirmed_;
    /// The item that had the focus when the last modal came by itself.
    QPointer<QQuickItem> interrupted_;
    /// When IsTypedOn has found the last such key.
    double typedAt_ = -HUGE_VAL;
    /// Whether a finger or mouse button is down.
    bool isHeld_ = false;
    bool isDropping_ = false;
};

}  // namespace ulvar
