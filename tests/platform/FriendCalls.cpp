/*
 * Answers the calls about friends and the chats between them, and turns the start and end of games
 * into news for friends. AddFriendCalls registers the handlers; who has accepted whom, favourites
 * and conversations are shared through Known, accounts through People. A handler that changes a
 * friendship changes Known first and only then pushes a FriendInfo made by SeenBy, so that the
 * receiver gets the new state, told from their own side. The last part hooks into Games instead
 * and runs whenever a game starts or ends.
 */
#include "client/core/ToQString.h"
#include "rules/base/HalvexConstants.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/platform/PlatformServer.h"

namespace ulvar {

// Throws for an id without an account, so computer players must not get here. Reading has a side
// effect: whoever is online gets the present time as their last time online, which keeps that time
// fresh without a timer of its own.
HalvexAccountInfo& PlatformServer::ProfileOf(const Guid& id) {
    Account* account = People.Find(id);
    if (!account) throw std::runtime_error("There is no such account");
    if (IsOnline(id)) account->Profile.GamesInfo.LastOnlineGlobalUTC = Games.UtcNow();
    return account->Profile;
}

// Somebody online always passes, as ProfileOf has just set their time to now and the difference is
// about zero. Others pass until they have been away for the whole threshold; at exactly that many
// minutes they no longer do.
bool PlatformServer::MayBeWatching(const Guid& account) {
    const TimeSpan away = Games.UtcNow() - ProfileOf(account).GamesInfo.LastOnlineGlobalUTC;
    return away.Ticks < TimeSpan::FromMinutes(HalvexConstants::OnlineTHForAccountUpdatesInMinutes).Ticks;
}

// To be called before an acceptance is stored: with MaxFriends - 1 friends there is room for one
// more, with MaxFriends this throws and nothing has changed yet.
void PlatformServer::RequireRoomForFriend(const Guid& account) const {
    if (std::ssize(Known.FriendsOf(account)) >= HalvexConstants::MaxFriends)
        throw std::runtime_error("Nobody has more friends");
}

// The view has a direction. When A has asked B and B has not answered, SeenBy(A, B) has
// AcceptedSelf true and AcceptedOther false, and SeenBy(B, A) the reverse. News for somebody
// therefore needs the receiver as the first argument.
FriendInfo PlatformServer::SeenBy(const Guid& account, const Guid& other) {
    const HalvexAccountInfo& profile = ProfileOf(other);
    return {.HalvexAccountID = other,
            .DisplayName = profile.DisplayName,
            .GamesInfo = profile.GamesInfo,
            .AvatarElements = profile.AvatarElements,
            .AvatarRank = profile.AvatarRank,
            .ProfilePicUrl = profile.ProfilePicUrl,
            .AcceptedSelf = Known.HasAccepted(account, other),
            .AcceptedOther = Known.HasAccepted(other, account),
            .FavouriteSelf = Known.Favourites.contains({account, other}),
            .FavouriteOther = Known.Favourites.contains({other, account})};
}

void PlatformServer::AddFriendCalls() {
    On(SocialCalls::Friends, [this](const Guid&, const GuidSignal& account) {
        FriendInfosSignal reply;
        // Makes the list present though empty, so that somebody without friends gets an empty list
        // and not a missing one.
        reply.Friends.emplace();
        for (const Guid& id : Known.KnownTo(account.Guid)) reply.Friends->push_back(SeenBy(account.Guid, id));
        return reply;
    });
    On(SocialCalls::SearchForUsersWithDisplayName, [this](const Guid&, const StringSignal& name) {
        SearchForUsersWithDisplayNameAnswerSignal reply;
        reply.DisplayName = name.String;
        reply.Users.emplace();
        // Case does not matter and any part of a name will do: "ann" finds "Hannah". An empty text
        // is part of every name and finds everybody.
        const QString wanted = ToQString(name.String);
        for (const auto& [id, account] : People.All())
            if (ToQString(account.Profile.DisplayName).contains(wanted, Qt::CaseInsensitive))
                reply.Users->push_back(ProfileOf(id));
        return reply;
    });
    // Shared by a late answer and by two requests that cross. A refusal parts the two. SeenBy
    // comes after the change, or the news would still show the old state. Handlers outlive this
    // method, so they must capture this lambda by value.
    const auto answer = [this](const Guid& account, const Guid& other, bool accept) {
        accept ? Known.Accept(account, other) : Known.Part(account, other);
        NotifyFriendRequestAnswer news;
        news.FriendInfo = SeenBy(other, account);
        Push(other, news);
    };
    On(SocialCalls::PublishFriendRequest, [=, this](const Guid& account, const FriendInfoSignal& signal) {
        const Guid other = signal.FriendInfo.value().HalvexAccountID;
        // Asking oneself or an unknown account is answered with false, not with an error. This has
        // to come before SeenBy, which would throw for an unknown account.
        if (other == account || !People.Find(other)) return BoolSignal(false);
        RequireRoomForFriend(account);
        // When B has asked A and A now asks B, this is a yes: A's acceptance is stored and B gets
        // an answer instead of a second request.
        if (Known.HasAccepted(other, account)) {
            // They have asked each other.
            answer(account, other, true);
            return BoolSignal(true);
        }
        Known.Accept(account, other);
        NotifyFriendRequest news;
        news.FriendInfo = SeenBy(other, account);
        Push(other, news);
        return BoolSignal(true);
    });
    On(SocialCalls::AnswerFriendRequest, [=, this](const Guid& account, const AnswerFriendRequestSignal& signal) {
        // Only a yes needs an earlier request and room for a friend; a refusal passes both checks.
        if (signal.Accept && !Known.HasAccepted(signal.FriendRequestId, account))
            throw std::runtime_error("Nobody has asked");
        if (signal.Accept) RequireRoomForFriend(account);
        answer(account, signal.FriendRequestId, signal.Accept);
        return EmptySignal();
    });
    On(SocialCalls::RemoveFriend, [this](const Guid& account, const GuidSignal& other) {
        // Parting comes first, so that the flags in the news already show the friendship as it is
        // afterwards.
        Known.Part(account, other.Guid);
        NotifyRemovedFromFriendList news;
        news.FriendInfo = SeenBy(other.Guid, account);
        Push(other.Guid, news);
        return EmptySignal();
    });

    On(SocialCalls::SetFriendFavourite, [this](const Guid& account, const FriendInfoSignal& signal) {
        const FriendInfo& other = signal.FriendInfo.value();
        // Belongs to one direction only: A may favour B without B favouring A. SeenBy reads the
        // same pairs for both sides.
        const std::pair pair{account, other.HalvexAccountID};
        // The casts give both branches the type void, as insert and erase return different ones.
        // Setting the same value twice changes nothing.
        other.FavouriteSelf ? void(Known.Favourites.insert(pair)) : void(Known.Favourites.erase(pair));
        return EmptySignal();
    });

    // Chats, between friends alone

    const auto conversation = [this](const Guid& account, const Guid& other) -> Acquaintances::Conversation& {
        if (!Known.AreFriends(account, other)) throw std::runtime_error("Only friends write to each other");
        return Known.Between(account, other);
    };
    On(SocialCalls::ChatToUser, [=, this](const Guid& account, const ChatToUserSignal& signal) {
        // Throws for people who are not friends before anything is said. It is a reference into
        // Known, not a copy, so the line that Say adds next can be read from its end.
        const ChatThread& thread = conversation(account, signal.AccountId).Thread;
        Known.Say(account, signal.AccountId, signal.ChatThreadMessage.value().Message.value_or(""), Games.UtcNow());
        NotifyNewChatMessage news;
        news.ChatThreadId = thread.ChatThreadId;
        news.Msg = thread.ChatMessages.back();
        news.TargetType = ChatTargetType::Player;
        Push(signal.AccountId, news);
        return StringSignal(*thread.ChatThreadId);
    });
    On(SocialCalls::RequestChatThreadForUser, [=](const Guid& account, const GuidSignal& other) {
        ChatThreadSignal reply;
        reply.ChatThread = conversation(account, other.Guid).Thread;
        return reply;
    });
    On(SocialCalls::MyChatThreadInfosWithFriends, [this](const Guid& account, const EmptySignal&) {
        std::vector<ChatThreadWithFriendInfo> threads;
        for (const Guid& other : Known.FriendsOf(account)) {
            Acquaintances::Conversation& spoken = Known.Between(account, other);
            const std::vector<ChatThreadMessage>& lines = spoken.Thread.ChatMessages;
            const ChatThreadMarker marker{.ChatThreadId = spoken.Thread.ChatThreadId,
                                          .NewestReadMessage = spoken.Read[account],
                                          .TotalMessageCount = std::ssize(lines),
                                          .LastActiveUTC = spoken.Thread.LastActiveUTC,
                                          .LastActiveUser = lines.empty() ? Guid::Empty : lines.back().Sender};
            // The friend is described from the caller's side, like the read mark above.
            threads.push_back({marker, SeenBy(account, other)});
        }
        // Clients show them in this order.
        std::ranges::stable_sort(threads, std::greater(),
                                 [](const auto& thread) { return thread.Marker->LastActiveUTC.Ticks; });
        ChatThreadInfosWithFriendsSignal reply;
        reply.ChatThreadWithFriendInfos = std::move(threads);
        return reply;
    });
    // The signal names only the thread, so it is looked for among the caller's friends. A thread
    // that belongs to none of them changes nothing and is no error.
    On(SocialCalls::MarkChatThreadRead, [this](const Guid& account, const MarkChatThreadReadSignal& signal) {
        for (const Guid& other : Known.FriendsOf(account)) {
            Acquaintances::Conversation& spoken = Known.Between(account, other);
            if (spoken.Thread.ChatThreadId != signal.ChatThreadID) continue;
            std::int64_t& read = spoken.Read[account];
            // The mark never goes back and never passes the last line. With 3 read of 10 lines, 2
            // leaves 3, 7 gives 7 and 50 gives 10.
            read = std::clamp(signal.ReadUntil, read, std::ssize(spoken.Thread.ChatMessages));
        }
        return EmptySignal();
    });
    // Nobody's notifications are kept.
    On(SocialCalls::RequestNotificationsThreadForUser,
       [](const Guid&, const StringSignal&) { return ChatThreadSignal(); });
    On(SocialCalls::RemovePersistedNotification,
       [](const Guid&, const RemovePersistedNotificationSignal&) { return EmptySignal(); });

    // News of friends' games

    const auto tellFriends = [this](const std::vector<Guid>& players, HalvexMessageBase& news) {
        // A set, so that a friend of several players gets the news once. Players who are friends
        // of each other get it as well.
        std::set<Guid> friends;
        for (const Guid& player : players)
            for (const Guid& each : Known.FriendsOf(player)) friends.insert(each);
        for (const Guid& each : friends) Push(each, news);
    };
    Games.OnGameStarted.push_back([=](const Game& game) {
        NotifyGameWithFriendsStarted news;
        news.GameStartTime = game.MetaGameInfos.GameStartDate;
        news.PlayerIds = game.PlayerGuidsSorted;
        news.GamePrefix = "ulvar";
        news.GameType = NameOf(game.MetaGameInfos.GameType);
        tellFriends(game.PlayerGuidsSorted, news);
    });
    Games.OnGameEnded.push_back([=, this](const Game& game) {
        NotifyGameWithFriendsEnded news;
        news.GameEndTime = game.MetaGameInfos.GameEndDate;
        news.PlayerIds = game.PlayerGuidsSorted;
        const auto& ranks = game.MetaGameInfos.PlayerIdRankDictionary;
        // The highest number wins here. Ranks of 3, 2 and 1 name the first player as winner, while
        // 3, 3 and 1 leave WinnerId unset. There must be at least one rank, as max has no answer
        // for an empty range.
        const auto& [winner, best] = std::ranges::max(ranks, {}, &std::pair<Guid, int>::second);
        // There is no place for several.
        if (std::ranges::count(ranks, best, &std::pair<Guid, int>::second) == 1) news.WinnerId = winner;
        news.GamePrefix = "ulvar";
        news.GameType = NameOf(game.MetaGameInfos.GameType);
        tellFriends(game.PlayerGuidsSorted, news);

        // Games without rating results skip this loop. Each result is told to the friends of that
        // one player alone, and then the rank shown in their profile follows the new points, if
        // they have an account.
        for (const MatchResult& result : game.NetworkGameInfos->EloMatchResults.value_or(std::vector<MatchResult>())) {
            NotifyFriendEloRankChanged change;
            change.ChangeTime = game.MetaGameInfos.GameEndDate;
            change.MatchResult = result;
            change.GamePrefix = "ulvar";
            tellFriends({result.AccountId}, change);
            if (Account* account = People.Find(result.AccountId))
                account->Profile.AvatarRank = PlayerRecords::RankNumberOf(result.RankingPoints);
        }
    });
}

}  // namespace ulvar
