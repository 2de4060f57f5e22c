/*
 * Registers the handlers for the social calls: profiles, friends, chats, avatar elements and
 * replays. Profiles are read and changed in the accounts of People, while friendships and chats
 * are kept in one Acquaintances object that the handlers share through a shared_ptr, so it lives
 * as long as they do. A handler that changes something for somebody else changes that state first
 * and then pushes a notification to the other account. Failures are thrown as exceptions, which
 * Carry turns into the error of the answer.
 */
#include "rules/protocol/SocialMessages.h"
#include "tests/platform/PlatformServer.h"

namespace ulvar {

namespace {

/// What two accounts are to each other, as each of them sees it, and what they have written.
struct Acquaintances {
    // The key is who looks, then whom they see. A friendship has two entries, {A, B} and {B, A},
    // whose flags mirror each other.
    std::map<std::pair<Guid, Guid>, FriendInfo> Known;
    // The key holds the smaller Guid first, so both people reach the same thread.
    std::map<std::pair<Guid, Guid>, ChatThread> Threads;
    // The key is the reader, then the other person, as each of the two has read up to a different
    // line.
    std::map<std::pair<Guid, Guid>, std::int64_t> Read;

    ChatThread& ThreadOf(const Guid& one, const Guid& other) {
        // Looking a thread up creates it, so the first request for a chat is enough to make an
        // empty one. minmax sorts the two, which makes the order of the arguments irrelevant for
        // the key.
        ChatThread& thread = Threads[std::minmax(one, other)];
        // This is written on each lookup, so whoever asked last comes first. Code that needs a
        // fixed order has to use the key.
        thread.Users = {one, other};
        thread.ChatThreadId = std::min(one, other).ToString();
        return thread;
    }
};

// Takes over what a profile shows to others. The two flags for acceptance stay at their defaults,
// and the callers set them where they matter.
FriendInfo Describe(const HalvexAccountInfo& profile) {
    return {.HalvexAccountID = profile.HalvexId,
            .DisplayName = profile.DisplayName,
            .GamesInfo = profile.GamesInfo,
            .AvatarElements = profile.AvatarElements,
            .AvatarRank = profile.AvatarRank,
            .ProfilePicUrl = profile.ProfilePicUrl};
}

}  // namespace

void PlatformServer::AddPeopleCalls() {
    // The reference leads into the stored account, so handlers change a profile by assigning to
    // it. An unknown id throws, and the caller gets that text as the error of the call.
    const auto profileOf = [this](const Guid& id) -> HalvexAccountInfo& {
        Account* account = People.Find(id);
        if (!account) throw std::runtime_error("There is no such account");
        return account->Profile;
    };

    // Accounts

    const auto describe = [=](const Guid& id) {
        AccountInfoSignal reply;
        reply.AccountInfo = profileOf(id);
        return reply;
    };
    // The caller's own profile and anybody else's come from the same lambda; only the source of
    // the id differs.
    On(SocialCalls::MyProfile, [=](const Guid& account, const EmptySignal&) { return describe(account); });
    On(SocialCalls::Profile, [=](const Guid&, const GuidSignal& account) { return describe(account.Guid); });
    // The name is taken as it comes, without a look at whether another account has it, so the
    // reply always reports a change.
    On(SocialCalls::SetDisplayName, [=](const Guid& account, const SetProfileNameAndImageSignal& signal) {
        profileOf(account).DisplayName = signal.NewName;
        SetDisplayNameAnswerSignal reply;
        reply.Done = reply.NameChanged = true;
        reply.DisplayName = signal.NewName;
        return reply;
    });
    On(SocialCalls::SetProfileImage, [=](const Guid& account, const SetProfileNameAndImageSignal& signal) {
        profileOf(account).ProfilePicUrl = signal.NewImage;
        return IsSuccessSignal(true);
    });
    On(SocialCalls::ReportOnline, [=, this](const Guid& account, const StringSignal& prefix) {
        GamesInfo& games = profileOf(account).GamesInfo;
        games.LastOnlineGlobalUTC = Games.UtcNow();
        games.LastOnlineSpecificGameUTC.Set(prefix.String.value_or(""), Games.UtcNow());
        return EmptySignal();
    });
    // Carry turns away accounts that are no longer there before it runs this handler, hence no
    // test of the pointer.
    On(SocialCalls::IsAdminAccount,
       [this](const Guid& account, const EmptySignal&) { return BoolSignal(People.Find(account)->IsAdministrator); });
    // This and the next call are only acknowledged; nothing is stored.
    On(SocialCalls::Heartbeat, [](const Guid&, const EmptySignal&) { return EmptySignal(); });
    On(SocialCalls::SignPrivacyPolicy, [](const Guid&, const SignPrivacyPolicySignal&) { return EmptySignal(); });
    On(SocialCalls::DeleteAccount,
       [this](const Guid& account, const EmptySignal&) { return BoolSignal(People.All().erase(account) == 1); });
    // The key is the id, a hyphen and the first 9 characters of the id once more: 36 + 1 + 9 = 46
    // characters. The id has to stay in front, because MergeAccountIntoThisAccount cuts off the
    // first 36.
    On(SocialCalls::MergeKey, [](const Guid& account, const EmptySignal&) {
        return StringSignal(account.ToString() + "-" + account.ToString().substr(0, 9));
    });
    On(SocialCalls::MergeAccountIntoThisAccount, [=](const Guid&, const StringSignal& key) {
        // The call is there for its exception: a key that names no account ends in an error.
        profileOf(Guid::Parse(key.String.value_or("").substr(0, 36)).value_or(Guid()));
        return EmptySignal();
    });

    // Friends

    const auto known = std::make_shared<Acquaintances>();
    // Brings the entry for other up to date with the present profile, so a new name or picture
    // shows up in the lists of friends. An entry is made if there is none.
    const auto friendOf = [=](const Guid& account, const Guid& other) -> FriendInfo& {
        FriendInfo& info = known->Known[{account, other}];
        const FriendInfo now = Describe(profileOf(other));
        // These are copies and have to be taken before the next assignment, which overwrites the
        // flags with the defaults from Describe.
        const auto [accepted, acceptedOther] = std::pair(info.AcceptedSelf, info.AcceptedOther);
        info = now;
        std::tie(info.AcceptedSelf, info.AcceptedOther) = std::tie(accepted, acceptedOther);
        return info;
    };
    // Sets one flag in each of the two entries. When A asks B, {A, B} gets AcceptedSelf and {B, A}
    // gets AcceptedOther; when B agrees, the same call the other way round sets the remaining two.
    const auto accept = [=](const Guid& account, const Guid& other) {
        friendOf(account, other).AcceptedSelf = true;
        friendOf(other, account).AcceptedOther = true;
    };
    // Both directions go together, otherwise one of them would still list the other. Entries that
    // don't exist are no error, and chat threads stay.
    const auto part = [=](const Guid& account, const Guid& other) {
        known->Known.erase({account, other});
        known->Known.erase({other, account});
    };
    On(SocialCalls::Friends, [=](const Guid&, const GuidSignal& signal) {
        FriendInfosSignal reply;
        reply.Friends.emplace();
        // friendOf only meets keys that exist already, so it inserts nothing while this loop runs
        // over the map.
        for (const auto& [pair, info] : known->Known)
            if (pair.first == signal.Guid) reply.Friends->push_back(friendOf(pair.first, pair.second));
        return reply;
    });
    On(SocialCalls::SearchForUsersWithDisplayName, [this](const Guid&, const StringSignal& name) {
        SearchForUsersWithDisplayNameAnswerSignal reply;
        reply.DisplayName = name.String;
        reply.Users.emplace();
        // Any part of a display name matches, upper and lower case differ, and the caller can be
        // among the results.
        for (const auto& [id, account] : People.All())
            if (account.Profile.DisplayName.value_or("").find(name.String.value_or("")) != std::string::npos)
                reply.Users->push_back(account.Profile);
        return reply;
    });
    On(SocialCalls::PublishFriendRequest, [=, this](const Guid& account, const FriendInfoSignal& signal) {
        const Guid other = signal.FriendInfo.value().HalvexAccountID;
        accept(account, other);
        NotifyFriendRequest news;
        // Seen from the receiver: it describes the asking account, with AcceptedOther set and
        // AcceptedSelf still open unless the receiver had asked before.
        news.FriendInfo = friendOf(other, account);
        Push(other, news);
        return BoolSignal(true);
    });
    On(SocialCalls::AnswerFriendRequest, [=, this](const Guid& account, const AnswerFriendRequestSignal& signal) {
        // FriendRequestId is the account that asked. A refusal removes the request from both
        // sides, so it can be made again.
        signal.Accept ? accept(account, signal.FriendRequestId) : part(account, signal.FriendRequestId);
        NotifyFriendRequestAnswer news;
        news.FriendInfo = Describe(profileOf(account));
        // Set from the answer alone, because after a refusal there is no entry left to read the
        // flags from.
        news.FriendInfo->AcceptedSelf = news.FriendInfo->AcceptedOther = signal.Accept;
        Push(signal.FriendRequestId, news);
        return EmptySignal();
    });
    On(SocialCalls::RemoveFriend, [=, this](const Guid& account, const GuidSignal& other) {
        part(account, other.Guid);
        NotifyRemovedFromFriendList news;
        news.FriendInfo = Describe(profileOf(account));
        Push(other.Guid, news);
        return EmptySignal();
    });

    // Chats

    On(SocialCalls::ChatToUser, [=, this](const Guid& account, const ChatToUserSignal& signal) {
        ChatThread& thread = known->ThreadOf(account, signal.AccountId);
        ChatThreadMessage line = signal.ChatThreadMessage.value();
        // Sender, time and thread are set here, whatever the client has written into them. The
        // thread's last activity gets the same time as the line.
        line.Sender = account;
        line.TimeUTC = thread.LastActiveUTC = Games.UtcNow();
        line.ChatThreadId = thread.ChatThreadId;
        thread.AddChatMessage(line);
        NotifyNewChatMessage news;
        news.ChatThreadId = thread.ChatThreadId;
        // The news carries the line as the thread holds it, so it has to be added first. Only the
        // receiver is told; the sender gets the id of the thread as the answer.
        news.Msg = thread.ChatMessages.back();
        news.TargetType = ChatTargetType::Player;
        Push(signal.AccountId, news);
        return StringSignal(*thread.ChatThreadId);
    });
    On(SocialCalls::RequestChatThreadForUser, [=](const Guid& account, const GuidSignal& other) {
        ChatThreadSignal reply;
        reply.ChatThread = known->ThreadOf(account, other.Guid);
        return reply;
    });
    On(SocialCalls::MyChatThreadInfosWithFriends, [=](const Guid& account, const EmptySignal&) {
        ChatThreadInfosWithFriendsSignal reply;
        reply.ChatThreadWithFriendInfos.emplace();
        for (const auto& [pair, thread] : known->Threads) {
            if (!Contains(thread.Users, account)) continue;
            const Guid other = pair.first == account ? pair.second : pair.first;
            // For a thread that this account has never marked as read, the lookup in Read creates
            // an entry of 0.
            const ChatThreadMarker marker{.ChatThreadId = thread.ChatThreadId,
                                          .NewestReadMessage = known->Read[{account, other}],
                                          .TotalMessageCount = std::ssize(thread.ChatMessages),
                                          .LastActiveUTC = thread.LastActiveUTC};
            reply.ChatThreadWithFriendInfos->push_back({marker, friendOf(account, other)});
        }
        return reply;
    });
    On(SocialCalls::MarkChatThreadRead, [=](const Guid& account, const MarkChatThreadReadSignal& signal) {
        for (const auto& [pair, thread] : known->Threads)
            if (thread.ChatThreadId == signal.ChatThreadID && Contains(thread.Users, account))
                known->Read[{account, pair.first == account ? pair.second : pair.first}] = signal.ReadUntil;
        return EmptySignal();
    });
    On(SocialCalls::RemovePersistedNotification,
       [](const Guid&, const RemovePersistedNotificationSignal&) { return EmptySignal(); });

    // Profile elements and replays

    On(SocialCalls::GetAllUnlockableAvatarElements,
       [](const Guid&, const EmptySignal&) { return ListSignal<Text>(std::vector<Text>{}); });
    On(SocialCalls::GetAvailableAvatarElements, [=](const Guid& account, const EmptySignal&) {
        const auto& unlocked = profileOf(account).UnlockedElements;
        return ListSignal<Text>(std::vector<Text>(unlocked->begin(), unlocked->end()));
    });
    On(SocialCalls::UnlockAvatarElements, [=](const Guid& account, const ListSignal<Text>& elements) {
        for (const Text& element : elements.Values.value())
            profileOf(account).UnlockedElements->push_back(element.value());
        return EmptySignal();
    });
    On(SocialCalls::SetAvatarElements, [=](const Guid& account, const ListSignal<Text>& elements) {
        // The old elements are dropped, so this list replaces them, whereas UnlockAvatarElements
        // adds to what is there.
        profileOf(account).AvatarElements.emplace();
        for (const Text& element : elements.Values.value())
            profileOf(account).AvatarElements->push_back(element.value());
        return EmptySignal();
    });
    On(SocialCalls::AvailableProfilePics, [](const Guid&, const EmptySignal&) {
        AvailableProfilePicsSignal reply;
        // The lists are made although they stay empty, so that the client gets lists without
        // entries instead of none. Replays does the same.
        reply.AvailablePics.emplace();
        reply.AdditionalPics.emplace();
        return reply;
    });
    On(SocialCalls::Replays, [](const Guid&, const GuidAndPrefixSignal&) {
        ReplaysSignal reply;
        reply.Replays.emplace();
        return reply;
    });
}

}  // namespace ulvar
