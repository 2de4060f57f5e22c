#include "client/menu/people/FriendButtonsManager.h"

#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/menu/people/Friendships.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"

namespace ulvar {

FriendButtonsManager::Relation FriendButtonsManager::RelationTo(bool isOwn, bool canAddFriend,
                                                                bool acceptRejectFriend) {
    if (isOwn) return Relation::None;
    if (acceptRejectFriend) return Relation::AsksUser;
    return canAddFriend ? Relation::Stranger : Relation::Friend;
}

void FriendButtonsManager::Show(const FriendInfo& person, Relation relation) {
    const bool isSame = person.HalvexAccountID == person_.HalvexAccountID && relation == relation_;
    if (!isSame) BeginVisit();
    person_ = person;
    relation_ = relation;
    isUnanswered_ = ports::ProfileRepo::Instance().SentFriendRequestTo(person.HalvexAccountID);
    isBusy_ = false;
    Q_EMIT changed();
}

void FriendButtonsManager::add() { AskBefore("Profile/ConfirmAddFriend", Friendships::Ask); }
void FriendButtonsManager::remove() {
    AskBefore(isUnanswered_ ? "Profile/ConfirmTakeBack" : "Profile/ConfirmRemoveFriend", Friendships::Remove);
}
void FriendButtonsManager::accept() { Do(Friendships::Accept); }
void FriendButtonsManager::decline() { Do(Friendships::Decline); }

void FriendButtonsManager::AskBefore(const char* question, Action action) {
    if (asks_ == Asks::Never) return Do(action);
    ports::YesNoActionPanelManager::Instance()
        .Show({Translate(question).arg(NameInSentence(person_.DisplayName))})
        .Done(this, [this, action](bool yes) {
            if (yes) Do(action);
        });
}

void FriendButtonsManager::Do(Action action) {
    if (std::exchange(isBusy_, true)) return;
    Q_EMIT changed();
    action(person_)
        .Always(this,
                [this] {
                    isBusy_ = false;
                    Q_EMIT changed();
                })
        .Done(this, [this] { Q_EMIT done(CanAnswer()); });
}

}  // namespace ulvar
