#include "client/menu/profile/FriendsManager.h"

#include "client/menu/people/Friendships.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/SocialMessages.h"

#include <algorithm>

namespace ulvar {

FriendsManager::FriendsManager(ProfileManager& profile) : profile_(profile) {
    connect(&profile, &ProfileManager::shown, this, &FriendsManager::Load);
    const auto reload = [this](const auto&) {
        if (profile_.IsOwn()) Load();
    };
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<NotifyFriendRequest>(this, reload);
    messages.AddListener<NotifyFriendRequestAnswer>(this, reload);
    messages.AddListener<NotifyRemovedFromFriendList>(this, reload);
}

void FriendsManager::Load() {
    const int showing = profile_.Showing();
    ports::ProfileRepo::Instance()
        .Friends(profile_.Profile().HalvexId)
        .Done(this, [=, this](const std::vector<FriendInfo>& friends) {
            if (showing == profile_.Showing()) Show(friends);
        });
}

void FriendsManager::Show(std::vector<FriendInfo> friends) {
    // Whom others have asked is their business.
    if (!profile_.IsOwn())
        std::erase_if(friends, [](const FriendInfo& info) { return !info.AcceptedSelf || !info.AcceptedOther; });
    std::ranges::stable_sort(friends, {}, [](const FriendInfo& info) {
        return std::pair(info.AcceptedSelf, info.DisplayName.value_or(""));
    });
    std::vector<Person> rows;
    for (const FriendInfo& info : friends) rows.push_back(Person::From(info));
    rows_.Set(std::move(rows));
    Q_EMIT changed();
}

int FriendsManager::Waiting() const {
    return static_cast<int>(std::ranges::count_if(rows_.Records(), &Person::AsksUser));
}

void FriendsManager::answer(const QString& id, bool accept) {
    const auto person = ports::ProfileRepo::Instance().Find(Guid::Parse(id.toStdString()).value_or(Guid::Empty));
    if (!person) return;
    (accept ? Friendships::Accept : Friendships::Decline)(*person).Always(this, [this] { Load(); });
    Load();
}

}  // namespace ulvar
