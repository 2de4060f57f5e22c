#include "client/menu/messages/MessagesManager.h"

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"

#include <QDateTime>
#include <QLocale>
#include <algorithm>

namespace ulvar {

namespace {

/// What the user has written last needs no reading.
bool IsUnread(const ChatThreadMarker& marker) {
    return marker.NewestReadMessage < marker.TotalMessageCount &&
           marker.LastActiveUser != ports::HalvexIdentityManager::Instance().HalvexId();
}

/// Empty when nobody has written yet.
QString DayOf(const DateTime& time) {
    if (time.Ticks == 0) return {};
    const QDateTime moment = QDateTime::fromString(QString::fromStdString(time.ToString()), Qt::ISODate);
    return QLocale(QLocale::English).toString(moment.date(), "d MMMM yyyy");
}

}  // namespace

void MessagesManager::Open() {
    isLoading_ = true;
    Q_EMIT changed();
    ports::HalvexIdentityManager::Instance().RegisterOrLogin().Done(this, [this] { Load(); }).Fail(this, [this] {
        End(true);
    });
}

void MessagesManager::Load() {
    const int request = ++request_;
    ports::Platform::Instance()
        .Call(SocialCalls::MyChatThreadInfosWithFriends)
        .Done(this,
              [=, this](const ChatThreadInfosWithFriendsSignal& reply) {
                  if (request != request_) return;
                  Show(reply.ChatThreadWithFriendInfos.value_or(std::vector<ChatThreadWithFriendInfo>()));
                  End(false);
              })
        .Fail(this, [=, this] {
            if (request == request_) End(true);
        });
}

void MessagesManager::End(bool hasFailed) {
    isLoading_ = false;
    hasFailed_ = hasFailed;
    Q_EMIT changed();
}

void MessagesManager::Show(const std::vector<ChatThreadWithFriendInfo>& threads) {
    std::vector<ThreadRow> rows;
    for (const ChatThreadWithFriendInfo& thread : threads) {
        if (!thread.Marker || !thread.FriendInfo) continue;
        ThreadRow row{.Id = QString::fromStdString(thread.Marker->ChatThreadId.value_or("")),
                      .With = Person::From(*thread.FriendInfo),
                      .IsUnread = IsUnread(*thread.Marker)};
        row.With.Line = DayOf(thread.Marker->LastActiveUTC);
        row.With.IsOnline = false;
        rows.push_back(std::move(row));
    }
    const auto unread = std::ranges::count_if(rows, &ThreadRow::IsUnread);
    ports::MenuScreenManager::Instance().SetCount(MenuTab::Messages, static_cast<int>(unread));
    rows_.Set(std::move(rows));
}

void MessagesManager::NewChatMessageReceived(const NotifyNewChatMessage&) {
    ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/NotificationNewMessage"));
    Load();
}

}  // namespace ulvar
