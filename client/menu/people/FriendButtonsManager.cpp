/*
 * Reduces what the list of friends knows of one person to a single relation, from which it follows
 * which buttons are offered. A click on add or remove may first pass through a question in
 * AskBefore; all clicks end in Do, which runs one change at a time. Only Show and Rest set the
 * relation, so after a success the owner has to call one of them, or a pushed message has to bring
 * new knowledge.
 */
#include "client/menu/people/FriendButtonsManager.h"

#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/dialogs/Message.h"
#include "client/menu/people/Friendships.h"
#include "client/ports/identity/People.h"

namespace ulvar {

FriendButtonsManager::FriendButtonsManager(Asks asks) : asks_(asks) {
    Friendships::Follow(this, [this] {
        ports::ProfileRepo::Instance().MyFriends().Always(Anywhere(), [this] {
            // A button that rests stays off until the person is shown again.
            if (!isBusy_ && relation_ != Relation::Asked) Show(person_);
        });
    });
}

// AcceptedSelf is tested first. With (AcceptedSelf, AcceptedOther), (false, true) gives AsksUser,
// (true, false) Unanswered and (true, true) Friend.
FriendButtonsManager::Relation FriendButtonsManager::RelationTo(const Guid& person) {
    if (person.IsEmpty() || person == OwnId()) return Relation::None;
    const std::optional<FriendInfo> known = ports::ProfileRepo::Instance().Find(person);
    if (!known) return Relation::Stranger;
    if (!known->AcceptedSelf) return Relation::AsksUser;
    return known->AcceptedOther ? Relation::Friend : Relation::Unanswered;
}

void FriendButtonsManager::Show(const FriendInfo& person) {
    const Relation relation = RelationTo(person.HalvexAccountID);
    // A question to the user stays open as long as it fits.
    if (person != person_ || relation != relation_) BeginVisit();
    person_ = person;
    relation_ = relation;
    isBusy_ = false;
    Q_EMIT changed();
}

void FriendButtonsManager::Rest() {
    relation_ = Relation::Asked;
    Q_EMIT changed();
}

void FriendButtonsManager::add() { AskBefore("Profile/ConfirmAddFriend", Friendships::Ask); }
void FriendButtonsManager::remove() {
    AskBefore(IsUnanswered() ? "Profile/ConfirmTakeBack" : "Profile/ConfirmRemoveFriend", Friendships::Remove);
}
void FriendButtonsManager::accept() { Do(Friendships::Accept); }
void FriendButtonsManager::decline() { Do(Friendships::Decline); }

void FriendButtonsManager::AskBefore(const char* question, Action action) {
    if (asks_ == Asks::Never) return Do(action);
    // Do reads person_ only after the answer, so the question is tied to the current visit, which
    // Show replaces once the person or the relation differs.
    AskDuring(CurrentVisit(), {Translate(question).arg(NameInSentence(person_.DisplayName))})
        .Done(this, [this, action](bool yes) {
            if (yes) Do(action);
        });
}

void FriendButtonsManager::Do(Action action) {
    // The exchange sets the flag and yields its old value, so a second click during a change does
    // nothing.
    if (std::exchange(isBusy_, true)) return;
    Q_EMIT changed();
    action(person_)
        .Done(this,
              [this] {
                  isBusy_ = false;
                  Q_EMIT changed();
                  // Do doesn't touch relation_ on success, so CanAnswer() still tells whether the
                  // change was an answer to a request.
                  Q_EMIT done(CanAnswer());
              })
        .Fail(this, [this] { Show(person_); });
}

}  // namespace ulvar
