/*
 * Shows messages one after the other in a single bar. Add queues a message, ShowNext brings it in,
 * and Stay takes it out after its time and calls ShowNext again. `busy_` holds the next message
 * back until the last one has left.
 */
#include "client/foundation/dialogs/NotificationsManager.h"

namespace ulvar {

void NotificationsManager::Add(Message message) {
    // A text that is still shown, or comes next, isn't shown a second time.
    const bool isLastWaiting = !waiting_.empty();
    const Message& last = isLastWaiting ? waiting_.back() : message_;
    const bool isInSight = busy_ && tweener_.Current() != "Exit";
    if ((isLastWaiting || isInSight) && !message.OnClick && last.Text == message.Text) {
        // A repeated text starts its time anew. During the entrance there is no need, as Stay
        // follows anyway.
        if (!isLastWaiting && staying_.IsWaiting()) Stay();
        return;
    }
    waiting_.push_back(std::move(message));
    ShowNext();
}

void NotificationsManager::NewAnnouncement(const QString& text) {
    // Only the newest announcement counts, so one that still waits is dropped, and one in sight
    // gets the new text in place.
    std::erase_if(waiting_, [](const Message& message) { return message.IsAnnouncement; });
    const Message message{.Text = text, .IsAnnouncement = true};
    if (!busy_ || !message_.IsAnnouncement || tweener_.Current() == "Exit") return Add(message);
    message_ = message;
    Q_EMIT changed();
    if (staying_.IsWaiting()) Stay();
}

void NotificationsManager::ShowNext() {
    if (busy_ || waiting_.empty()) return;
    busy_ = true;
    message_ = std::move(waiting_.front());
    waiting_.pop_front();
    Q_EMIT changed();
    // A click ends the animation early; the next message still comes after the usual time.
    tweener_.Enter().Always(this, [this] { Stay(); });
}

void NotificationsManager::Stay() {
    staying_.Cancel();
    staying_ = FrameLoop::Instance().After(StaySeconds, this, [this] {
        tweener_.Exit().Always(this, [this] {
            busy_ = false;
            ShowNext();
        });
    });
}

void NotificationsManager::Clear() {
    waiting_.clear();
    message_ = {};
    tweener_.Exit();
}

void NotificationsManager::clicked() {
    if (tweener_.Current() == "Exit") return;
    tweener_.Exit();
    // The copy keeps the function alive while it runs, even if it calls Clear, which empties
    // `message_`.
    if (const auto action = message_.OnClick) action();
}

}  // namespace ulvar
