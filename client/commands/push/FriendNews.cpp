#include "client/commands/core/Dispatcher.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/elements/RatingInWords.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/PushedMessages.h"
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

/// The names of the friends among these players. Empty when the user is one of them, because own games have other news.
QString FriendsAmong(const std::optional<std::vector<Guid>>& players, const Friends& friends) {
    if (!players || Contains(*players, OwnId())) return {};
    QStringList names;
    for (const FriendInfo& person : friends)
        if (Contains(*players, person.HalvexAccountID)) names += NameInSentence(person.DisplayName);
    return PushedNews::Join(names);
}

/// The name of a kind of game. A kind that the program doesn't know keeps the platform's name.
QString InWords(const Text& gameType) {
    const QString kind = QString::fromStdString(gameType.value_or(""));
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
    const QString game = "Products/" + QString::fromStdString(message.GamePrefix.value_or(""));
    if (!HasText(game)) return ShowNotice(Translate("Notifications/NotificationFriendRatingElsewhere").arg(name));
    ShowNotice(Translate("Notifications/NotificationFriendRating")
                   .arg(name, Translate(game), RankInWords(message.MatchResult->RankName)));
}

/// Tells the user about messages of this type. The list of friends is loaded each time, because it changes.
template <typename Message>
void Follow() {
    ports::LPManager::Instance().AddListener<Message>([](const Message& message, bool) {
        ports::ProfileRepo::Instance().MyFriends().Done(
            &Dispatcher::Instance(), [message](const Friends& friends) { Describe(message, friends); });
    });
}

}  // namespace

void PushedNews::ListenToFriends() {
    Follow<NotifyGameWithFriendsStarted>();
    Follow<NotifyGameWithFriendsEnded>();
    Follow<NotifyFriendEloRankChanged>();
}

}  // namespace ulvar
