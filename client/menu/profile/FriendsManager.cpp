/*
 * Loads the friends of the shown player, sorts them into rows and keeps the count and the text for
 * an empty list in step with them. Load() runs when a profile or the friends tab opens, when the
 * search asks for it, and when friendships change while the own profile is shown.
 */
#include "client/menu/profile/FriendsManager.h"

#include "client/core/Texts.h"
#include "client/menu/people/Friendships.h"
#include "client/ports/identity/People.h"

#include <algorithm>

namespace ulvar {

FriendsManager::FriendsManager(ProfileManager& profile) : profile_(profile) {
    connect(&profile, &ProfileManager::shown, this, &FriendsManager::Load);
    connect(&profile, &ProfileManager::tabOpened, this, [this](int tab) {
        if (tab == static_cast<int>(ProfileManager::Tab::Friends)) Load();
    });
    connect(&search_, &PlayerSearchManager::asked, this, &FriendsManager::Load);
    Friendships::Follow(this, [this] {
        if (profile_.IsOwn()) Load();
    });
}

void FriendsManager::Load() {
    const Guid& person = profile_.Profile().HalvexId;
    // Only another player clears the rows. A reload for the same player keeps them until the
    // answer comes, so the list doesn't flicker.
    if (std::exchange(whose_, person) != person) {
        line_.clear();
        count_ = 0;
        rows_.Set({});
        Q_EMIT changed();
    }
    BeginVisit();
    ports::ProfileRepo::Instance()
        .Friends(person)
        .Fail(this,
              [this] {
                  line_ = Translate("Profile/FriendsNotLoaded");
                  Q_EMIT changed();
              })
        .Done(this, [this](const std::vector<FriendInfo>& friends) { Show(friends); });
}

void FriendsManager::Show(std::vector<FriendInfo> friends) {
    // The open requests of other players aren't shown.
    if (!profile_.IsOwn()) std::erase_if(friends, [](const FriendInfo& info) { return !info.IsFriend(); });
    std::vector<Person> rows;
    for (const FriendInfo& info : friends) rows.push_back(Person::From(info));
    std::ranges::stable_sort(rows, [](const Person& one, const Person& other) {
        // Players who ask the user come before all others; within both groups names are sorted
        // without regard to case.
        if (one.AsksUser != other.AsksUser) return one.AsksUser;
        return QString::compare(one.Name, other.Name, Qt::CaseInsensitive) < 0;
    });
    rows_.Set(std::move(rows));
    count_ = static_cast<int>(std::ranges::count_if(friends, &FriendInfo::IsFriend));
    // Set even if there are friends, because a line that isn't empty also ends the loading state.
    line_ = Translate("Profile/NoFriends");
    search_.Update();
    Q_EMIT changed();
}

int FriendsManager::Waiting() const {
    return static_cast<int>(std::ranges::count_if(rows_.Records(), &Person::AsksUser));
}

void FriendsManager::answer(const QString& id, bool accept) {
    const auto person = ports::ProfileRepo::Instance().Find(Guid::Parse(id.toStdString()).value_or(Guid::Empty));
    if (!person) return;
    (accept ? Friendships::Accept : Friendships::Decline)(*person).Always(Anywhere(), [this] { Load(); });
    Load();
}

}  // namespace ulvar
