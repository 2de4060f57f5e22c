#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/input/ControllerSelectable.h"
#include "client/stage/Surfaces.h"

#include <QQuickWindow>
#include <functional>
#include <vector>

namespace ulvar {

/// Keeps which item has the focus of the keyboard or gamepad, and which items had it before.
///
/// Screens and dialogs request focus for the item where the user begins, and revoke it when they close; in QML this is
/// `ControllerSelectable.requestFocus()`. While a gamepad is in use, the request with the highest priority gets the
/// focus, and among equals that of the item drawn in front.
class FocusManager : public Manager, public Singleton<FocusManager> {
public:
    /// The scene and the InputTypeHelper must exist already.
    FocusManager();

    /// Does nothing without an item, or when the same request exists already.
    void RequestFocus(QQuickItem* item, int priority = 0);
    void RevokeFocus(const QQuickItem* item, int priority = 0);
    /// Revokes the requests of the item and of everything in it, at any priority.
    void RevokeAllFocus(const QQuickItem* item);
    void RevokeAllFocusSelf(const QQuickItem* item);
    void MoveFocus(const QQuickItem* from, QQuickItem* to, int priority = 0);

    /// Moves the focus to the item and shows its frame.
    void GoTo(QQuickItem* item);
    /// The same when the user has asked for it. What the user types next replaces the text of a field, but notes and
    /// chats go on.
    void LeadTo(QQuickItem* item);
    /// The item that gets the keys; null when there is none.
    QQuickItem* GetCurrentSelected() const;
    /// Where the focus begins, on this modal or anywhere: the item that the game waits for, or the item that had the
    /// focus last, on an open panel or while the game asked the same, or else the first answer. Null when there is
    /// none.
    QQuickItem* FindStart(const Surfaces& surfaces, const Modal* on = nullptr) const;
    /// Removes all requests and earlier places of the focus on the modal, so that it starts anew when it opens again.
    /// The places on a page stay. If something else has closed a panel of the game, so do those where the player was
    /// about to choose.
    void Forget(const Modal& closed, bool wasLeft);

    /// Gives the focus to the strongest request. Is called once a frame while a gamepad is in use.
    void FollowRequests();

    bool LogFocus = false;

private:
    struct FocusRequest {
        QPointer<QQuickItem> Item;
        int Priority;
    };
    void Revoke(const std::function<bool(const FocusRequest&)>& isMeant);
    void LogRequests() const;

    void ClearSelection();
    void NotePlace();
    QQuickItem* FindPlace(std::vector<QQuickItem*> stops, const Modal* on) const;

    /// All items that ask for the focus. The last one asks most strongly and has it.
    std::vector<FocusRequest> focusRequests_;
    QPointer<QQuickItem> followed_;
    QQuickWindow& window_;

    /// An item that had the focus. Bars and lists make their items anew, so Find may return the nearest item instead.
    struct Place {
        QPointer<QQuickItem> Item;
        /// The item's name, if it answers the game's question. Another item of this name gives the same answer.
        QString Answer;
        /// The items around `Item`, from the innermost outwards.
        std::vector<QPointer<QQuickItem>> Around;
        QPointer<Modal> On;
        QPointF Middle;
        QString Occasion;
        /// What was chosen then.
        int Step;
        /// An answer replaces no item that takes something back, and the other way round.
        ControllerSelectable::Role Role;
        /// The item's name at that time. Lists use their items again for other rows.
        QString Name;
        QQuickItem* Find(const std::vector<QQuickItem*>& stops) const;
    };
    /// From the oldest place to the newest.
    std::vector<Place> places_;
};

}  // namespace ulvar
