/*
 * Fetches profiles and friend lists from the platform and keeps the user's own friends in memory.
 * MyFriends is the gate to that memory: it answers from friends_ while the last reply is fresh,
 * lets concurrent callers share one request through pending_, and otherwise replaces the whole
 * list. News from the platform changes single entries, but only after MyFriends has succeeded.
 * IsFriend, Find and GetFriends read memory without loading, so they know nothing before a first
 * load. Logout empties all of it and ends a request under way.
 */
#include "client/identity/people/ProfileRepo.h"

#include "client/core/DeviceClock.h"
#include "client/core/Numbers.h"
#include "client/core/Preferences.h"
#include "client/core/ToQString.h"
#include "client/elements/AvatarKeys.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/FrameLoop.h"
#include "rules/protocol/SocialMessages.h"

#include <algorithm>

namespace ulvar {

namespace {

constexpr double FreshSeconds = 3 * 60;

void ConvertLastOnlineToUTC(GamesInfo& games) {
    games.LastOnlineGlobalUTC = ToUtc(games.LastOnlineGlobalUTC);
    for (auto& [prefix, time] : games.LastOnlineSpecificGameUTC) time = ToUtc(time);
}

/// The profile in the platform's reply. A profile without a portrait gets its picture as the portrait.
HalvexAccountInfo ProfileOf(const AccountInfoSignal& reply) {
    HalvexAccountInfo profile = reply.AccountInfo.value_or(HalvexAccountInfo());
    profile.AvatarRank = reply.AvatarRank;
    if (!profile.AvatarElements) profile.AvatarElements.emplace();
    const auto isPortrait = [](const std::string& element) { return element.starts_with("avatar"); };
    const std::string picture = profile.ProfilePicUrl.value_or("");
    // A picture "ulvar_3" is added as "avatars/ulvar_3", unless some element already begins with
    // "avatar". The list has been created above if the reply had none.
    if (!picture.empty() && std::ranges::none_of(*profile.AvatarElements, isPortrait))
        profile.AvatarElements->push_back("avatars/" + picture);
    ConvertLastOnlineToUTC(profile.GamesInfo);
    return profile;
}

void Keep(const char* preference, const Text& text) {
    const QString kept = ToQString(text);
    // Empty text deletes the entry instead of storing an empty one. Logout relies on this to wipe
    // the name.
    kept.isEmpty() ? Prefs().DeleteKey(preference) : Prefs().SetString(preference, kept);
}

// Passes on the friend in a message, and ignores messages without one. The parameter is a plain
// function pointer, so a lambda given here can't capture anything; Add and Remove therefore reach
// the repository through its instance.
template <typename Message>
void Hear(void (*change)(const FriendInfo&)) {
    ports::LPManager::Instance().AddListener<Message>([change](const Message& message, bool) {
        if (message.FriendInfo) change(*message.FriendInfo);
    });
}

// Serves new requests and changed settings alike, because AddFriend overwrites an entry with the
// same account id.
void Add(const FriendInfo& info) { ports::ProfileRepo::Instance().AddFriend(info); }
void Remove(const FriendInfo& info) { ports::ProfileRepo::Instance().RemoveFriend(info.HalvexAccountID); }

}  // namespace

ProfileRepo::ProfileRepo() {
    Hear<NotifyFriendRequest>(Add);
    Hear<NotifyFriendRequestAnswer>([](const FriendInfo& info) { info.AcceptedOther ? Add(info) : Remove(info); });
    Hear<NotifyRemovedFromFriendList>(Remove);
    Hear<NotifyFriendSettingsUpdate>(Add);
    // Friend requests and answers may have been missed while the line was broken, so the next caller gets a fresh list.
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(
        this, [this](const ports::LineIsBack&) { lastReply_.reset(); });
}

// Profiles

Promise<HalvexAccountInfo> ProfileRepo::MyProfile() {
    const Deferred<HalvexAccountInfo> profile;
    ports::Platform::Instance()
        .Call(SocialCalls::MyProfile)
        .Done(this,
              [=, this](const AccountInfoSignal& reply) {
                  const HalvexAccountInfo own = ProfileOf(reply);
                  // Set before the promise resolves, so that whoever waits for the profile finds
                  // the id in place.
                  ports::HalvexIdentityManager::Instance().SetHalvexId(own.HalvexId);
                  // The user's own name and picture are kept on the device, for times without a connection.
                  Keep(pref::ProfileName, own.DisplayName);
                  AvatarKeys::KeepOwn(AvatarKeys::From(own.AvatarElements), own.AvatarRank);
                  Db::Log("Account ID set to " + ToShortText(own.HalvexId) + " in ProfileRepo:MyProfile.");
                  profile.Resolve(own);
              })
        .Fail(this, [profile](const AccountInfoSignal& reply) {
            Db::LogInfo("Loading Profile Error: " + reply.Error.value_or(""));
            profile.Reject();
        });
    return profile;
}

Promise<HalvexAccountInfo> ProfileRepo::Profile(const Guid& id) {
    const Deferred<HalvexAccountInfo> profile;
    ports::Platform::Instance()
        .Call(SocialCalls::Profile, GuidSignal(id))
        .Fail(this, [profile] { profile.Reject(); })
        .Done(this, [=, this](const AccountInfoSignal& reply) {
            const HalvexAccountInfo fresh = ProfileOf(reply);
            // A known friend's entry takes over just what the profile tells. The rest, such as
            // AcceptedOther, belongs to the friendship and must survive.
            if (FriendInfo* known = friends_.Find(id)) {
                known->DisplayName = fresh.DisplayName;
                known->GamesInfo = fresh.GamesInfo;
                known->ProfilePicUrl = fresh.ProfilePicUrl;
            }
            profile.Resolve(fresh);
        });
    return profile;
}

// Friends

Promise<std::vector<FriendInfo>> ProfileRepo::Fetch(const Guid& id) {
    const Deferred<std::vector<FriendInfo>> friends;
    ports::Platform::Instance()
        .Call(SocialCalls::Friends, GuidSignal(id))
        .Done([friends](const FriendInfosSignal& reply) {
            std::vector<FriendInfo> all = reply.Friends.value_or(std::vector<FriendInfo>());
            for (FriendInfo& info : all) ConvertLastOnlineToUTC(info.GamesInfo);
            friends.Resolve(all);
        })
        .Fail([friends](const FriendInfosSignal& reply) {
            Db::LogError("Friends could not be fetched: " + reply.Error.value_or(""));
            friends.Reject();
        });
    return friends;
}

Promise<std::vector<FriendInfo>> ProfileRepo::Friends(const Guid& id) {
    // Lists of other accounts are fetched each time and never enter friends_, which belongs to the
    // user alone.
    return id == OwnId() ? MyFriends() : Fetch(id);
}

Promise<std::vector<FriendInfo>> ProfileRepo::MyFriends() {
    // Comes before the check for freshness, so a caller during a request waits for the newer list.
    if (pending_) return *pending_;
    // A reply at second 100 serves callers until just before second 280. Failed requests don't set
    // lastReply_, so the next call after one tries again.
    if (lastReply_ && FrameLoop::Instance().Now() - *lastReply_ < FreshSeconds) return Resolved(All());

    const Deferred<std::vector<FriendInfo>> friends;
    // Stored before the request starts, so that further calls join it. The handler below clears it
    // on success and failure alike; otherwise later callers would get an old promise forever.
    pending_ = friends;
    friends.Always([this] { pending_.reset(); });
    Fetch(OwnId())
        .Fail(this, [friends] { friends.Reject(); })
        .Done(this, [=, this](const std::vector<FriendInfo>& reply) {
            // The account may have signed out meanwhile. Its friends are dropped.
            if (friends.IsFulfilled()) return;
            // The reply replaces everything, so friends who were removed elsewhere disappear here,
            // too.
            friends_.clear();
            for (const FriendInfo& info : reply) friends_.Set(info.HalvexAccountID, info);
            // Noted before resolving, so that a callback which asks for the friends again is
            // served from memory.
            lastReply_ = FrameLoop::Instance().Now();
            friends.Resolve(All());
        });
    return friends;
}

Promise<> ProfileRepo::LoadFriendsAnew() {
    const Deferred<> loaded;
    // A list that is already on its way may be too old, and changes in memory wait for it.
    MyFriends().Always(this, [=, this] {
        // Without this, the second call would just return the list that has come in. Both steps
        // use Always: a failed first load doesn't prevent the second, and the returned promise
        // resolves even if that fails. Callers can't take it as proof of a fresh list.
        lastReply_.reset();
        MyFriends().Always([loaded] { loaded.Resolve(); });
    });
    return loaded;
}

void ProfileRepo::AddFriend(const FriendInfo& info) {
    // A change made during a request would be lost when the reply clears friends_, so it waits. If
    // the list can't be loaded, the change is dropped. The capture copies info, because the
    // caller's object may be gone by then.
    MyFriends().Done(this, [=, this] { friends_.Set(info.HalvexAccountID, info); });
}

void ProfileRepo::RemoveFriend(const Guid& id) {
    MyFriends().Done(this, [=, this] { friends_.Remove(id); });
}

bool ProfileRepo::IsFriend(const Guid& id) const {
    // An entry alone isn't enough: the list also holds people for whom FriendInfo::IsFriend is
    // false.
    const FriendInfo* info = friends_.Find(id);
    return info && info->IsFriend();
}

std::vector<FriendInfo> ProfileRepo::All() const {
    std::vector<FriendInfo> all;
    for (const auto& [id, info] : friends_) all.push_back(info);
    return all;
}

std::vector<FriendInfo> ProfileRepo::GetFriends() const {
    std::vector<FriendInfo> friends = All();
    std::erase_if(friends, [](const FriendInfo& info) { return !info.IsFriend(); });
    return friends;
}

std::optional<FriendInfo> ProfileRepo::Find(const Guid& id) const {
    const FriendInfo* info = friends_.Find(id);
    // Returns a copy, since a pointer into friends_ could dangle after the next reply or a
    // sign-out.
    return info ? std::optional(*info) : std::nullopt;
}

void ProfileRepo::Logout() {
    Keep(pref::ProfileName, {});
    AvatarKeys::KeepOwn({}, 0);
    friends_.clear();
    lastReply_.reset();
    // The rejection marks the promise as ended, by which MyFriends recognizes a late reply and
    // keeps the old account's friends out. It is moved to a local first, because the handler in
    // MyFriends resets pending_ while Reject is still running on it.
    if (const auto pending = std::exchange(pending_, {})) pending->Reject();
}

}  // namespace ulvar
