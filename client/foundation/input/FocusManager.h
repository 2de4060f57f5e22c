#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/input/ControllerSelectable.h"
#include "client/foundation/input/Gate.h"
#include "client/foundation/input/Scroller.h"

#include <QQuickWindow>
#include <functional>
#include <optional>
#include <vector>

class QKeyEvent;

namespace ulvar {

class Gamepad;

/// Leads the focus for those who steer with a controller or the keyboard.
///
/// Screens and dialogs request focus for the item where people begin, and revoke it when they close; in QML this is
/// `ControllerSelectable.requestFocus()`. While people steer with a controller, the focus is always where the last
/// request in the list says: that of the highest priority, and among equals that of the item drawn in front.
///
/// The chosen item gets the controller's stick, A and B as arrow keys, space bar and Escape. What it has no use for is
/// up to its ControllerSelectable, and so it is with the keyboard.
class FocusManager : public Manager, public Singleton<FocusManager> {
public:
    /// Made after the InputTypeHelper.
    FocusManager();

    /// Nothing happens without an item, or when the same request is there already.
    void RequestFocus(QQuickItem* item, int priority = 0);
    void RevokeFocus(const QQuickItem* item, int priority = 0);
    /// Of the item and of everything in it, at any priority.
    void RevokeAllFocus(const QQuickItem* item);
    void RevokeAllFocusSelf(const QQuickItem* item);
    void MoveFocus(const QQuickItem* from, QQuickItem* to, int priority = 0);
    /// The request that counts most among those for such items; null when there is none.
    QQuickItem* FindRequest(const std::function<bool(const QQuickItem*)>& isMeant) const;

    /// What lies nearest to where people were on it when that has gone; null when they were elsewhere.
    QQuickItem* FindNear(const Modal& modal, const std::vector<QQuickItem*>& stops) const;

    /// Somebody who doesn't point goes there, and sees the item with its frame.
    void GoTo(QQuickItem* item);
    /// Where the Tab key leads from here.
    void GoOn(bool forwards);
    /// As if A had been pressed, or the space bar.
    void Press();

    /// What the keys go to, if there is anything.
    QQuickItem* GetCurrentSelected() const;
    /// Whether the key stands for a push of the stick.
    static bool IsPush(const QKeyEvent& press);
    /// People use the keyboard or a controller, and see where they are.
    bool IsLeading() const;

    /// Requests are written to the log.
    bool LogFocus = false;

private:
    struct FocusRequest {
        QPointer<QQuickItem> Item;
        int Priority;
    };
    void Revoke(const std::function<bool(const FocusRequest&)>& isMeant);
    void LogRequests() const;

    void Update(double seconds);
    void FollowRequests();
    void ClearSelection();
    void ShowFocus();
    void ReadPad(double seconds);
    bool IsNextPush(const Gamepad& pad);

    /// As if it came from the keyboard.
    void Send(QKeyEvent&& press);
    bool eventFilter(QObject* object, QEvent* event) override;
    bool UseInWindow(QKeyEvent& press);
    bool Use(const QKeyEvent& press);
    bool Cancel();
    bool Move(ControllerSelectable& from, QPointF direction);

    /// The last one has the focus.
    std::vector<FocusRequest> focusRequests_;
    QPointer<QQuickItem> followed_;
    QPointer<QQuickWindow> window_;
    std::optional<Gate> gate_;
    bool usesKeys_ = false;
    Scroller scroller_;

    /// Where people are, or were when that went away.
    struct {
        const Modal* On = nullptr;
        QPointF Place;
    } last_;

    /// They have seen no frame since they took up the controller.
    bool isBlind_ = false;
    /// What the stick has done last.
    QPointF push_;
    int pushes_ = 0;
    double pushedAt_ = 0;
};

}  // namespace ulvar
