/*
 * Changes friendships in the list on this device and on the platform, and keeps the two in step.
 * Ask, Remove, Accept and Decline differ in the entry that they leave in the list, the term for a
 * failure and the call that they make. Change does the rest in a fixed order: it waits for the
 * list, notes the old entry, writes the new one and calls the platform, and after a failure it
 * restores the old entry and loads the list anew. Follow passes on pushed messages, and PersonOf
 * makes list entries from other records.
 */
#include "client/menu/people/Friendships.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

namespace ulvar {

namespace {

/// What the list of friends knows of a person. Nothing for strangers.
using Remembered = std::optional<FriendInfo>;

ports::ProfileRepo& Friends() { return ports::ProfileRepo::Instance(); }

// Nothing stands for no entry. So Change can write and undo with the same call: undoing a request
// to a stranger simply removes the entry.
void Remember(const Guid& id, const Remembered& person) {
    person ? Friends().AddFriend(*person) : Friends().RemoveFriend(id);
}

// Compares only the two consents, since names and pictures may differ between the caller's record
// and the one in the list. Nothing is like nothing, but not like an entry in which both consents
// are false.
bool AreAlike(const Remembered& one, const Remembered& other) {
    if (!one || !other) return !one && !other;
    return one->AcceptedSelf == other->AcceptedSelf && one->AcceptedOther == other->AcceptedOther;
}

FriendInfo With(FriendInfo person, bool acceptedSelf, bool acceptedOther) {
    person.AcceptedSelf = acceptedSelf;
    person.AcceptedOther = acceptedOther;
    return person;
}

/// Changes a friendship, first in the list of friends and then on the platform. `after` is what the list then knows of
/// the person; `problem` is the term that tells of a failure.
Promise<> Change(const FriendInfo& person, const Remembered& after, const char* problem,
                 const std::function<Promise<>()>& tellPlatform) {
    const Deferred<> change;
    // Runs on either outcome. By then the list has its new entry or has been loaded anew, so the
    // requests are counted from its final state.
    change.Always([] { ports::MenuScreenManager::Instance().CountFriendRequests(); });
    const Guid id = person.HalvexAccountID;
    Friends().MyFriends().Always([=] {
        // The old entry is read only once loading has ended; before that, a friend could look like
        // a stranger, and undoing would then remove the entry. If `after` is empty, the check
        // below doesn't apply, so a removal goes to the platform even when the list has no such
        // person.
        const Remembered before = Friends().Find(id);
        // A second press while the list was loading.
        if (after && AreAlike(before, after)) return void(change.Resolve());
        Remember(id, after);
        tellPlatform().Done([change] { change.Resolve(); }).Fail([=] {
            // If the person has changed the friendship meanwhile, that change stays.
            if (AreAlike(Friends().Find(id), after)) Remember(id, before);
            const auto tell = [=] { ShowNotice(Translate(problem).arg(NameInSentence(person.DisplayName))); };
            // This question names no call, so it is asked at once in the handler of the failure,
            // before loading the list starts further work with the platform.
            const bool isLost = ports::Platform::IsAnswerLost();
            if (isLost) tell();
            // If only the answer was lost, the platform may have made the change. If it has refused, another device may
            // have been faster.
            Friends().LoadFriendsAnew().Always([=] {
                // After a refusal, the fresh list decides whether to tell the user. If the user
                // accepts a request, `before` is (false, true); if another device has already
                // accepted it, the fresh list says (true, true), and no notice appears. The
                // promise is rejected all the same.
                if (!isLost && AreAlike(Friends().Find(id), before)) tell();
                change.Reject();
            });
        });
    });
    return change;
}

Promise<> Answer(const FriendInfo& person, bool accept) {
    return ports::Platform::Instance().Call(SocialCalls::AnswerFriendRequest, {accept, false, person.HalvexAccountID});
}

}  // namespace

// For somebody who is a friend already, this leads to Accept, where Change finds the entry as it
// should be and resolves without a call.
Promise<> Friendships::Ask(const FriendInfo& person) {
    // The person may have asked the user meanwhile.
    if (const Remembered known = Friends().Find(person.HalvexAccountID); known && known->AcceptedOther)
        return Accept(person);
    // The platform gets a new record with these few fields, while the list keeps the caller's full
    // record with its consents changed.
    const FriendInfo request{.HalvexAccountID = person.HalvexAccountID,
                             .DisplayName = person.DisplayName,
                             .ProfilePicUrl = person.ProfilePicUrl,
                             .AcceptedSelf = true};
    return Change(person, With(person, true, false), "Profile/NotAsked", [request] {
        // The call can succeed and still say that the request wasn't sent. A promise of its own
        // turns that answer into a failure, so that Change undoes the entry.
        const Deferred<> answer;
        ports::Platform::Instance()
            .Call(SocialCalls::PublishFriendRequest, FriendInfoSignal(request))
            .Done([answer](const BoolSignal& isSent) { isSent.Value ? answer.Resolve() : answer.Reject(); })
            .Fail([answer] { answer.Reject(); });
        return answer;
    });
}

Promise<> Friendships::Remove(const FriendInfo& person) {
    return Change(person, {}, "Profile/NotRemoved", [id = person.HalvexAccountID] {
        // The chat threads are checked only when the platform has removed the friend, not when the
        // list changes at the start.
        return ports::Platform::Instance().Call(SocialCalls::RemoveFriend, GuidSignal(id)).Done([] {
            ports::ChatThreadsManager::Instance().CheckForMessages();
        });
    });
}

Promise<> Friendships::Accept(const FriendInfo& person) {
    return Change(person, With(person, true, true), "Profile/NotAnswered", [person] { return Answer(person, true); });
}

Promise<> Friendships::Decline(const FriendInfo& person) {
    return Change(person, {}, "Profile/NotAnswered", [person] { return Answer(person, false); });
}

void Friendships::Follow(const QObject* owner, const std::function<void()>& update) {
    // The content of the message is dropped, so one function serves all four kinds, and `update`
    // has to read the state of the friendship itself.
    const auto hear = [update](const auto&) { update(); };
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<NotifyFriendRequest>(owner, hear);
    messages.AddListener<NotifyFriendRequestAnswer>(owner, hear);
    messages.AddListener<NotifyRemovedFromFriendList>(owner, hear);
    messages.AddListener<ports::LineIsBack>(owner, hear);
}

FriendInfo Friendships::PersonOf(const HalvexAccountInfo& account) {
    return {.HalvexAccountID = account.HalvexId,
            .DisplayName = account.DisplayName,
            .GamesInfo = account.GamesInfo,
            .AvatarElements = account.AvatarElements,
            .AvatarRank = account.AvatarRank,
            .ProfilePicUrl = account.ProfilePicUrl};
}

// A lobby's record brings no games and no consents. These keep their defaults, so PlaysThisGame
// has nothing to go by for such an entry.
FriendInfo Friendships::PersonOf(const LobbyPlayer& player) {
    return {.HalvexAccountID = player.Id,
            .DisplayName = player.Name,
            .AvatarElements = player.AvatarElements,
            .AvatarRank = player.AvatarRank,
            .ProfilePicUrl = player.Avatar};
}

bool Friendships::PlaysThisGame(const FriendInfo& person) {
    return person.GamesInfo.IsUsingGame(ParameterHolder::Prefix.toStdString());
}

}  // namespace ulvar
