#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/menu/people/Person.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/ChatRecords.h"

namespace ulvar {

/// What the user and a friend have written to each other, in the list of all such threads.
struct ThreadRow {
    Q_GADGET
    Q_PROPERTY(QString id MEMBER Id)
    Q_PROPERTY(ulvar::Person person MEMBER With)
    Q_PROPERTY(bool unread MEMBER IsUnread)

public:
    QString Id;
    Person With;
    bool IsUnread = false;
    bool operator==(const ThreadRow&) const = default;
};

/// The page on which friends write to each other. The list keeps the platform's order.
class MessagesManager : public Manager, public ports::MessagesPage, public ports::ChatThreadsManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(QAbstractItemModel* threads READ Threads CONSTANT)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)
    Q_PROPERTY(bool failed READ HasFailed NOTIFY changed)

public:
    Tweener* Page() override { return &tweener_; }
    void Open() override;
    void CheckForMessages() override { Load(); }
    void NewChatMessageReceived(const NotifyNewChatMessage& message) override;
    void NewCustomTwoPlayerGameCreated(const NotifyCustomTwoPlayerGameCreated& message) override { Load(); }

    QAbstractItemModel* Threads() { return &rows_; }
    bool IsLoading() const { return isLoading_; }
    bool HasFailed() const { return hasFailed_; }

Q_SIGNALS:
    void changed();

private:
    void Load();
    void Show(const std::vector<ChatThreadWithFriendInfo>& threads);
    void End(bool hasFailed);

    Tweener tweener_;
    RecordList<ThreadRow> rows_{[](const ThreadRow& row) { return row.Id; }};
    /// The answer to the last request counts.
    int request_ = 0;
    bool isLoading_ = false;
    bool hasFailed_ = false;
};

}  // namespace ulvar
