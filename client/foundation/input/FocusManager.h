#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/input/ControllerSelectable.h"
#include "client/stage/Surfaces.h"

#include <QQuickWindow>
#include <functional>
#include <vector>

namespace ulvar {

/// Knows where people are who use a controller or the keyboard, and where they were.
///
/// Screens and dialogs request focus for the item where people begin, and revoke it when they close; in QML this is
/// `ControllerSelectable.requestFocus()`. While people steer with a controller, the focus is always where the last
/// request in the list says: that of the highest priority, and among equals that of the item drawn in front.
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

    /// Somebody who doesn't point goes there, and sees the item with its frame.
    void GoTo(QQuickItem* item);
    /// What the keys go to, if there is anything.
    QQuickItem* GetCurrentSelected() const;
    /// Where people were last among these stops, on this panel or anywhere: what they had chosen, or what has taken its
    /// place. Null when they were nowhere, or when a game asks something else now.
    QQuickItem* FindPlace(const std::vector<QQuickItem*>& stops, const Modal* on = nullptr) const;
    /// Where people were last; null when that was beside all pages, panels and dialogs, or nowhere.
    const Modal* LastPanel() const { return places_.empty() ? nullptr : places_.back().On; }
    /// Whoever comes there again begins anew.
    void Forget(const Modal& closed);

    /// Once a frame, while people use a controller.
    void FollowRequests();

    /// Requests are written to the log.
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

    /// The last one has the focus.
    std::vector<FocusRequest> focusRequests_;
    QPointer<QQuickItem> followed_;
    QPointer<QQuickWindow> window_;

    /// Bars and lists make their items anew. Then the nearest in what is left around it will do.
    struct Place {
        QPointer<QQuickItem> Item;
        /// From the innermost outwards.
        std::vector<QPointer<QQuickItem>> Around;
        const Modal* On;
        QPointF Middle;
        QString Occasion;
        QQuickItem* Find(const std::vector<QQuickItem*>& stops) const;
    };
    /// The last at the end.
    std::vector<Place> places_;
};

}  // namespace ulvar
