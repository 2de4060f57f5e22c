#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/elements/PlayerNames.h"
#include "client/elements/RatingInWords.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/FrameLoop.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/SocialMessages.h"

#include <algorithm>

/// News about friends on the platform, each told in one line.
namespace ulvar {

namespace {

using Friends = std::vector<FriendInfo>;

const FriendInfo* FindFriend(const Friends& friends, const Guid& id) {
    const auto found = std::ranges::find(friends, id, &FriendInfo::HalvexAccountID);
    return found == friends.end() ? nullptr : &*found;
}

QString FriendsAmong(const std::optional<std::vector<Guid>>& players, const Friends& friends) {
    if (!players) return {};
    QStringList names;
    for (const FriendInfo& person : friends)
        if (Contains(*players, person.HalvexAccountID)) names += NameInSentence(person.DisplayName);
    return PushedNews::Join(names);
}

/// The name of a kind of game. A kind that the program doesn't know keeps the platform's name.
QString InWords(const Text& gameType) {
    const QString kind = ToQString(gameType);
    return HasText("Games/" + kind) ? Translate("Games/" + kind) : kind;
}

void Describe(const NotifyGameWithFriendsStarted& message, const Friends& friends) {
    const QString names = FriendsAmong(message.PlayerIds, friends);
    if (names.isEmpty()) return;
    ShowNotice(Translate("Notifications/NotificationGameWithFriendsStarted").arg(InWords(message.GameType), names));
}

void Describe(const NotifyGameWithFriendsEnded& message, const Friends& friends) {
    const QString names = FriendsAmong(message.PlayerIds, friends);
    if (names.isEmpty()) return;
    const FriendInfo* winner = FindFriend(friends, message.WinnerId);
    const QString won =
        winner ? Translate("Notifications/NotificationGameWithFriendsWon").arg(NameInSentence(winner->DisplayName))
               : QString();
    ShowNotice(Translate("Notifications/NotificationGameWithFriendsEnded")
                   .arg(InWords(message.GameType), names, won)
                   .trimmed());
}

void Describe(const NotifyFriendEloRankChanged& message, const Friends& friends) {
    if (!message.MatchResult) return;
    const FriendInfo* person = FindFriend(friends, message.MatchResult->AccountId);
    if (!person) return;
    const QString name = NameInSentence(person->DisplayName);
    const QString game = "Products/" + ToQString(message.GamePrefix);
    if (!HasText(game)) return ShowNotice(Translate("Notifications/NotificationFriendRatingElsewhere").arg(name));
    ShowNotice(Translate("Notifications/NotificationFriendRating")
                   .arg(name, Translate(game), RankInWords(message.MatchResult->RankName)));
}

/// Tells the user about the message. The list of friends is loaded each time, because it changes.
template <typename Message>
void Tell(const Message& message) {
    ports::ProfileRepo::Instance().MyFriends().Done(&Dispatcher::Instance(),
                                                    [message](const Friends& friends) { Describe(message, friends); });
}

/// Whether the user looks at a game of just these players.
bool IsGameOnScreen(const std::vector<Guid>& players) {
    const GameData* game = GameHolder::CurrentGameOrNull();
    return game && std::ranges::is_permutation(game->Data->PlayerGuidsSorted, players);
}

/// News of friends don't say which game they are about. So one about a game of the user waits for a moment, and is told
/// unless that game tells it by itself, with a message of the type `OwnNews` for which `isTold` is true.
template <typename Message, typename OwnNews>
void FollowGames(bool (*isTold)(const OwnNews&)) {
    constexpr double longestWait = 2;
    const auto toldAt = std::make_shared<double>(-2 * longestWait);
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<OwnNews>([=](const OwnNews& news, bool) {
        if (isTold(news)) *toldAt = FrameLoop::Instance().Now();
    });
    messages.AddListener<Message>([=](const Message& message, bool) {
        const Guid reader = OwnId();
        if (!message.PlayerIds || !Contains(*message.PlayerIds, reader)) return Tell(message);
        if (IsGameOnScreen(*message.PlayerIds)) return;
        FrameLoop::Instance().After(longestWait, &Dispatcher::Instance(), [=] {
            const bool isNew = FrameLoop::Instance().Now() - *toldAt > 2 * longestWait;
            if (isNew && reader == OwnId()) Tell(message);
        });
    });
}

}  // namespace

void PushedNews::ListenToFriends() {
    FollowGames<NotifyGameWithFriendsStarted, StartGameStreamMessage>([](const auto&) { return true; });
    FollowGames<NotifyGameWithFriendsEnded, NotifyEndOfGameRanking>(
        [](const auto& news) { return GameHolder::Instance().Find(news.GameId) != nullptr; });
    ports::LPManager::Instance().AddListener<NotifyFriendEloRankChanged>(
        [](const auto& message, bool) { Tell(message); });
}

}  // namespace ulvar
