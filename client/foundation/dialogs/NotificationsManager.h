/*
 * Holds the message in the bar and the queue behind it, and offers both QML and the client's port
 * ways to add to them. QML reads the current message through properties that share one signal, so
 * whatever replaces the message in sight should emit `changed`.
 */
#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/foundation/Dialogs.h"

#include <deque>

namespace ulvar {

class NotificationsManager : public Manager, public ports::NotificationsManager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::Tweener* tweener READ Bar CONSTANT)
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(bool reward READ IsReward NOTIFY changed)
    Q_PROPERTY(bool leadsOn READ LeadsOn NOTIFY changed)

public:
    static constexpr double StaySeconds = 3;

    Q_INVOKABLE void notify(const QString& text) { NewNotification(text, {}); }
    void NewNotification(const QString& text, std::function<void()> onClick) override {
        Add({.Text = text, .OnClick = std::move(onClick)});
    }
    void NewAnnouncement(const QString& text) override;
    void NewReward(const QString& text) override { Add({.Text = text, .IsReward = true}); }
    void Clear() override;
    Q_INVOKABLE void clicked();

    const QString& Text() const { return message_.Text; }
    bool IsReward() const { return message_.IsReward; }
    /// Whether the user can click the message to open what it tells of.
    bool LeadsOn() const { return message_.OnClick != nullptr; }
    Tweener* Bar() { return &tweener_; }

private:
    struct Message {
        QString Text;
        // A message with an action is never dropped as a repetition, since its action may differ
        // from that of the same text before.
        std::function<void()> OnClick;
        bool IsReward = false;
        bool IsAnnouncement = false;
    };

    void Add(Message message);
    void ShowNext();
    void Stay();

    Tweener tweener_;
    // Keeps its content after the bar has left, so the text doesn't vanish during the exit.
    Message message_;
    std::deque<Message> waiting_;
    FrameTask staying_;
    // True from the start of the entrance to the end of the exit, thus also after a click has sent
    // the bar away.
    bool busy_ = false;
};

}  // namespace ulvar
