#include "client/menu/profile/SmallProfileManager.h"

#include "client/elements/AvatarKeys.h"
#include "client/ports/identity/People.h"

namespace ulvar {

SmallProfileManager::SmallProfileManager() {
    connect(&friendship_, &FriendButtonsManager::done, this, [this](bool isAnswer) { isAnswer ? Close() : ShowOwn(); });
}

void SmallProfileManager::Init(const Shown& person, bool isOwn, bool canAddFriend, bool acceptRejectFriend) {
    using enum FriendButtonsManager::Relation;
    shown_ = person.Id;
    person_ = {.Id = QString::fromStdString(person.Id.ToString()),
               .Name = person.Name,
               .Role = person.IsAI ? "computer"
                       : isOwn     ? "own"
                                   : "friend",
               .Elements = AvatarKeys::From(person.AvatarElements),
               .Rank = person.AvatarRank};
    if (person_.Elements.isEmpty() && !person.ProfilePicUrl.isEmpty())
        person_.Elements.push_back("avatars/" + person.ProfilePicUrl);
    const bool isNobodysFriend = isOwn || person.IsLocal || person.IsAI;
    friendship_.Show({.HalvexAccountID = person.Id,
                      .DisplayName = person.Name.toStdString(),
                      .AvatarElements = person.AvatarElements,
                      .AvatarRank = person.AvatarRank,
                      .ProfilePicUrl = person.ProfilePicUrl.toStdString()},
                     isNobodysFriend      ? None
                     : acceptRejectFriend ? AsksUser
                     : canAddFriend       ? Stranger
                                          : Friend);
    Q_EMIT changed();
    tweener_.Enter();
}

void SmallProfileManager::ShowOwn() {
    ports::ProfileRepo::Instance().MyProfile().Done(this, [this, before = shown_](const HalvexAccountInfo& own) {
        if (ShownFor() != before) return;
        Init({.Id = own.HalvexId,
              .Name = QString::fromStdString(own.DisplayName.value_or("")),
              .AvatarElements = own.AvatarElements.value_or(std::vector<std::string>()),
              .AvatarRank = own.AvatarRank,
              .ProfilePicUrl = QString::fromStdString(own.ProfilePicUrl.value_or(""))},
             true, false, false);
    });
}

}  // namespace ulvar
