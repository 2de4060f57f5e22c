#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/foundation/Dialogs.h"

#include <deque>

namespace ulvar {

/// Shows short messages in a bar, one after the other.
class NotificationsManager : public Manager, public ports::NotificationsManager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::Tweener* tweener READ Bar CONSTANT)
    Q_PROPERTY(QString text READ Text NOTIFY changed)

public:
    /// How long a message stays, from the end of its entry.
    static constexpr double StaySeconds = 3;

    Q_INVOKABLE void notify(const QString& text) { NewNotification(text, {}); }
    void NewNotification(const QString& text, std::function<void()> onClick) override;
    Q_INVOKABLE void clicked();

    const QString& Text() const { return message_.Text; }
    Tweener* Bar() { return &tweener_; }

Q_SIGNALS:
    void changed();

private:
    struct Message {
        QString Text;
        std::function<void()> OnClick;
    };

    void ShowNext();

    Tweener tweener_;
    Message message_;
    std::deque<Message> waiting_;
    bool busy_ = false;
};

}  // namespace ulvar
