#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/people/ChatManager.h"
#include "client/menu/people/Person.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/ChatSignals.h"

namespace ulvar {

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
    Q_PROPERTY(ulvar::ChatManager* chat READ Chat CONSTANT)
    Q_PROPERTY(bool canWrite READ CanWrite NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)

public:
    MessagesManager();

    Tweener* Page() override { return &tweener_; }
    void Open() override;
    void CheckForMessages() override { Load(); }
    void NewChatMessageReceived(const NotifyNewChatMessage& message) override;
    void NewCustomTwoPlayerGameCreated(const NotifyCustomTwoPlayerGameCreated& message) override;

    QAbstractItemModel* Threads() { return &rows_; }
    /// The lines of the open thread. Without an open thread there are none.
    ChatManager* Chat() { return &chat_; }
    bool IsLoading() const { return isLoading_; }
    /// Whether the user can write in the open thread. Some threads have no player at the other end.
    bool CanWrite() const;

    /// Opens a thread that the user has pressed. A user who is no longer signed in can sign in first.
    Q_INVOKABLE void choose(const QString& id);
    void OpenThread(const QString& id);

    /// The id of the thread between two players. It is the same whichever of them comes first.
    static QString ThreadOf(const Guid& one, const Guid& other);

private:
    Promise<ChatThreadInfosWithFriendsSignal> Load();
    void Show(const std::vector<ChatThreadWithFriendInfo>& threads);
    void ShowThread(const ChatThread& thread, const Guid& friendId);
    bool IsOnScreen(const QString& thread) const;
    void TellWhatIsRead();
    /// Marks a thread as read or unread. False when there is no such thread.
    bool SetUnread(const QString& id, bool isUnread);
    void SetRows(std::vector<ThreadRow> rows);

    Tweener tweener_;
    RecordList<ThreadRow> rows_{[](const ThreadRow& row) { return row.Id; }};
    ChatManager chat_;
    /// The id of the thread that the user has opened last. It may still have to be loaded.
    QString awaited_;
    /// The request for the list of threads. It goes on when the page is left, because the menu's badge needs it too.
    Visit list_;
    bool isLoading_ = false;
};

}  // namespace ulvar
