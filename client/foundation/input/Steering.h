#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/input/Fingertip.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/Gate.h"
#include "client/foundation/input/Scroller.h"

class QKeyEvent;

namespace ulvar {

class Gamepad;

/// Moves the focus through the window by keyboard and gamepad, and scrolls by wheel and touchpad. A gamepad's buttons
/// become key presses here. A key is handled in this order:
///
/// 1. A key that is held down goes on moving the focus and writing, and repeats nothing else. The Gate drops a key that
///    comes too soon, or before which the focus had to move.
/// 2. Tab moves the focus to the next item. Enter presses the item that has a frame, or else the mint button.
/// 3. The item with the focus gets the key, then the items around it.
/// 4. An arrow moves the focus to a neighbour. While the mouse is in use, arrows belong to the game.
/// 5. The game gets its letters, and Escape goes back.
class Steering : public Manager, public Singleton<Steering> {
    Q_OBJECT

public:
    /// The scene and the FocusManager must exist already.
    Steering();

private:
    void Update(double seconds);
    /// Shows the frame of the item with the focus and scrolls the item into view, unless the mouse is in use.
    void ShowFocus();

    void ReadPad(double seconds);
    bool IsNextPush(const Gamepad& pad);
    /// Sends a key press and its release to the window, as the keyboard does.
    void Send(QKeyEvent&& press);

    bool eventFilter(QObject* object, QEvent* event) override;
    /// Whether the press comes from a key that is held down.
    bool IsRepeat(const QKeyEvent& press) const;
    /// Whether the key does more with each repeat: an arrow, the Tab key, or a key that writes or deletes in the text
    /// field where it went down.
    bool GoesOn(const QKeyEvent& repeat) const;
    /// Handles a key press before the item with the focus gets it. Returns whether the key is used up.
    bool Take(QKeyEvent& press);
    /// Handles a key that neither the item with the focus nor an item around it has used. Returns whether it is used
    /// up.
    bool TakeUnused(QKeyEvent& key);
    bool TakeArrow(const QKeyEvent& press);
    /// Handles Enter, the space bar, and A on a gamepad.
    void TakePress(QKeyEvent& press);
    void Press(QQuickItem& item, const QKeyEvent& cause);
    bool Cancel();

    void GoToNextStop(bool forwards);
    void Lead(QPointF direction);
    /// Moves the focus to the start, or to any item when there is no start.
    void Begin();

    FocusManager& focus_;
    QQuickWindow& window_;
    Gate gate_;
    Fingertip fingertip_;
    Scroller scroller_;

    /// The key that was released last, and when.
    struct {
        quint32 ScanCode = 0;
        quint64 Time = 0;
        /// By the frame loop's clock.
        double HeardAt = -HUGE_VAL;
    } released_;
    /// The text field that got the last press of a key; null when no field did.
    QPointer<QQuickItem> pressedIn_;

    /// Whether no item had a frame when the user took up the gamepad. The first press of A then only shows the focus.
    bool isBlind_ = false;
    QPointF push_;
    int pushes_ = 0;
    double pushedAt_ = 0;
};

}  // namespace ulvar
