/*
 * Keeps the list of chat threads with friends, the menu's count of unread ones and the thread that
 * is open. Load fetches the list, Show turns it into rows, and SetRows stores them together with
 * the count. A press goes through choose, OpenThread and ShowThread, which gives the chat a
 * function that sends lines to the friend. OpenThread finds the friend in the rows, so the list
 * has to be loaded first.
 */
#include "client/menu/messages/MessagesManager.h"

#include "client/commands/push/PushedNews.h"
#include "client/core/DeviceClock.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/dialogs/SignInFailure.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

#include <algorithm>

namespace ulvar {

namespace {

/// Whether the thread has lines that the user hasn't read. Never true if the user has written the last line.
bool IsUnread(const ChatThreadMarker& marker) {
    // With 5 lines in all and the mark at 3 the thread is unread; with the mark at 5 it isn't.
    return marker.NewestReadMessage < marker.TotalMessageCount && marker.LastActiveUser != OwnId();
}

/// The day in the user's time zone; empty when nobody has written yet.
QString DayOf(const DateTime& time) {
    if (time.Ticks == 0) return {};
    return TranslateTime("Dates/Day", ToCalendar(time).toLocalTime());
}

}  // namespace

MessagesManager::MessagesManager() {
    // The list contains only friends, so it changes with them.
    ports::LPManager::Instance().AddListener<NotifyFriendRequestAnswer>(this, [this](const auto&) { Load(); });
    ports::LPManager::Instance().AddListener<NotifyRemovedFromFriendList>(this, [this](const auto&) { Load(); });
    // Lines that were written while the connection was lost have to be loaded.
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(this, [this](const ports::LineIsBack&) {
        // OpenThread doesn't wait for the new list. It looks the friend up in the rows that are
        // already there.
        Load();
        if (IsOnScreen(chat_.Thread())) OpenThread(chat_.Thread());
    });
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) { SetRows({}); });
}

// The list

void MessagesManager::Open() {
    BeginVisit();
    chat_.Clear();
    isLoading_ = true;
    Q_EMIT changed();
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        .Done(this,
              [this] {
                  Load().Fail(this, [] {
                      ports::SoundManager::Instance().Play("Error");
                      ShowNotice(Translate("Profile/NotReached"));
                      ports::MenuScreenManager::Instance().GoToTab(MenuTab::Profile);
                  });
              })
        .Fail(this, [](const QString& why) {
            ports::MenuScreenManager::Instance().PlayClicked();
            TellWhyNotSignedIn(why);
        });
}

Promise<ChatThreadInfosWithFriendsSignal> MessagesManager::Load() {
    // The answer is bound to list_ and not to this, so that opening a thread, which begins a new
    // visit, doesn't end the request.
    list_.Begin();
    return ports::Platform::Instance()
        .Call(SocialCalls::MyChatThreadInfosWithFriends)
        .Done(list_, [this](const ChatThreadInfosWithFriendsSignal& reply) {
            Show(reply.ChatThreadWithFriendInfos.value_or(std::vector<ChatThreadWithFriendInfo>()));
            isLoading_ = false;
            Q_EMIT changed();
        });
}

void MessagesManager::Show(const std::vector<ChatThreadWithFriendInfo>& threads) {
    std::vector<ThreadRow> rows;
    for (const ChatThreadWithFriendInfo& thread : threads) {
        if (!thread.Marker || !thread.FriendInfo) continue;
        const QString id = ToQString(thread.Marker->ChatThreadId);
        // The thread on screen counts as read whatever the marker says, because the marker may be
        // older than the latest report from TellWhatIsRead.
        ThreadRow row{.Id = id,
                      .With = Person::From(*thread.FriendInfo),
                      .IsUnread = IsUnread(*thread.Marker) && !IsOnScreen(id)};
        row.With.Line = DayOf(thread.Marker->LastActiveUTC);
        row.With.IsOnline = false;
        rows.push_back(std::move(row));
    }
    const QString open = chat_.Thread();
    // The open thread may be missing from the new list, for example when the friendship has ended.
    if (!open.isEmpty() && std::ranges::find(rows, open, &ThreadRow::Id) == rows.end()) chat_.Clear();
    SetRows(std::move(rows));
}

// All changes to rows_ go through here, so that the menu's count matches them. The count has to be
// taken before the rows are moved away.
void MessagesManager::SetRows(std::vector<ThreadRow> rows) {
    const auto unread = std::ranges::count_if(rows, &ThreadRow::IsUnread);
    ports::MenuScreenManager::Instance().SetCount(MenuTab::Messages, static_cast<int>(unread));
    rows_.Set(std::move(rows));
}

bool MessagesManager::SetUnread(const QString& id, bool isUnread) {
    std::vector<ThreadRow> rows = rows_.Records();
    const auto row = std::ranges::find(rows, id, &ThreadRow::Id);
    if (row == rows.end()) return false;
    row->IsUnread = isUnread;
    SetRows(std::move(rows));
    return true;
}

// One thread

bool MessagesManager::IsOnScreen(const QString& thread) const {
    // The check for an empty id keeps two empty ids from matching when no thread is open.
    return tweener_.Current() == "Enter" && !thread.isEmpty() && thread == chat_.Thread();
}

bool MessagesManager::CanWrite() const {
    // A thread's id consists of two players' ids, as in ThreadOf, so it contains the empty one
    // when there is no player at one end. An empty thread id passes this test.
    return !chat_.Thread().contains(QString::fromStdString(Guid::Empty.ToString()));
}

QString MessagesManager::ThreadOf(const Guid& one, const Guid& other) {
    // The braces matter: with them std::minmax returns copies, without them references to strings
    // that are gone after this line. The ids "a1" and "b2" give "b2a1" in either order.
    const auto [lesser, greater] = std::minmax({one.ToString(), other.ToString()});
    return QString::fromStdString(greater + lesser);
}

void MessagesManager::choose(const QString& id) {
    BeginVisit();
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        .Done(this, [=, this] { OpenThread(id); })
        .Fail(this, [](const QString& why) { TellWhyNotSignedIn(why); });
}

void MessagesManager::OpenThread(const QString& id) {
    const auto row = std::ranges::find(rows_.Records(), id, &ThreadRow::Id);
    if (row == rows_.Records().end()) return;
    // Copied out of the row, because the rows may be replaced before the answer comes.
    const Guid friendId = Guid::Parse(row->With.Id.toStdString()).value();
    BeginVisit();
    // Set before the request, so that NewChatMessageReceived can recognise lines for this thread
    // while the answer is still under way.
    awaited_ = id;
    chat_.Await();
    ports::Platform::Instance()
        .Call(SocialCalls::RequestChatThreadForUser, GuidSignal(friendId))
        .Always(this, [=, this](const ChatThreadSignal& reply) {
            if (reply.ChatThread) return ShowThread(*reply.ChatThread, friendId);
            ShowNotice(Translate("Profile/ThreadNotReached"));
        });
}

void MessagesManager::ShowThread(const ChatThread& thread, const Guid& friendId) {
    chat_.Show(thread, [this, friendId](ChatThreadMessage line) -> Promise<> {
        // The receiver knows from the account who has written the line.
        line.Author = {};
        return ports::Platform::Instance()
            .Call(SocialCalls::ChatToUser, ChatToUserSignal(friendId, std::move(line)))
            // The friend moves to the top of the list, with the present day.
            .Done(this, [this] { Load(); })
            .Fail(this, [this] {
                // The line may have arrived although the answer was lost, so the thread is loaded again. After a lost
                // connection that happens anyway.
                if (ports::Platform::Instance().IsOnline()) OpenThread(chat_.Thread());
            });
    });
    // The row changes at once, without waiting for the platform. This call and the next read the
    // thread from chat_, so they have to follow chat_.Show.
    SetUnread(chat_.Thread(), false);
    TellWhatIsRead();
    Q_EMIT changed();
}

void MessagesManager::TellWhatIsRead() {
    ports::Platform::Instance().Report(SocialCalls::MarkChatThreadRead,
                                       MarkChatThreadReadSignal(chat_.Thread().toStdString(), chat_.Length()));
}

// News

void MessagesManager::NewChatMessageReceived(const NotifyNewChatMessage& message) {
    const QString thread = ToQString(message.ChatThreadId);
    if (IsOnScreen(thread)) {
        chat_.Add(message.Msg.value());
        TellWhatIsRead();
        Load();
        return;
    }
    // The answer to OpenThread may have been put together before this line was written.
    if (thread == awaited_) chat_.AddToAwaited(message.Msg.value());
    PushedNews::NameOf(message.Msg->Sender).Done([](const QString& name) {
        const QString text = Translate("Notifications/NotificationNewMessage").arg(name);
        ports::NotificationsManager::Instance().NewNotification(text, [] {
            ports::MenuScreenManager& menu = ports::MenuScreenManager::Instance();
            if (menu.Shown()) menu.GoToTab(MenuTab::Messages);
        });
    });
    // While the page is open, the friend who has written last moves to the top of the list.
    if (!SetUnread(thread, true) || tweener_.Current() == "Enter") Load();
}

void MessagesManager::NewCustomTwoPlayerGameCreated(const NotifyCustomTwoPlayerGameCreated& message) {
    // A new game marks the thread with its creator as unread, though no line was written. If there
    // is no such row, nothing happens.
    SetUnread(ThreadOf(message.CreatorID, OwnId()), true);
}

}  // namespace ulvar
