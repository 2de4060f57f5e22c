/*
 * Turns news about people into notices, dialogs and changes to the user's list of games.
 * `ListenToPeople` ties each type of message to a handler, which sorts out by game, sender or
 * receiver what doesn't concern the user, and then updates the managers. What a click or a closed
 * dialog sets off runs later, so those callbacks hold copies of the message's data and look again
 * at which game is open. A refusal also leaves its text behind in `LastRefusal`, where
 * `WhyNotLoaded` finds it when the same game can't be loaded afterwards.
 */
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/Numbers.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/Players.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

/// News about invitations, friends, chats and lobbies.
namespace ulvar {

using namespace PushedNews;

namespace {

ports::OnlinePlayManager& RunningGames() { return ports::OnlinePlayManager::Instance(); }
bool IsOwn(const Guid& account) { return account == OwnId(); }
bool IsGameOnScreen() { return !GameHolder::Instance().CurrentGameGuid().IsEmpty(); }

void Notify(const QString& text, std::function<void()> onClick) {
    ports::NotificationsManager::Instance().NewNotification(text, std::move(onClick));
}

// Invitations

void Accept(const NotifyCustomTwoPlayerGameCreated& invitation) {
    // The notice can be clicked during a game. The click then does nothing, so the user isn't
    // pulled out of that game and the invitation isn't answered.
    if (IsGameOnScreen()) return;
    const Promise<Guid> accepted = RunningGames().AcceptInvitation(invitation.GameId);
    // It may have been called off. The list says so.
    accepted.Fail(&Dispatcher::Instance(), [] { ports::MenuScreen().RunningClicked({}); });
    // The stored notification is removed only after the platform has accepted the answer. The list
    // then opens at the new game, while after a failure it opens without one.
    accepted.Done(&Dispatcher::Instance(), [invitation] {
        ports::Platform::Instance().Report(
            SocialCalls::RemovePersistedNotification,
            RemovePersistedNotificationSignal(invitation.MessageID, invitation.CreatorID));
        ports::MenuScreen().RunningClicked(invitation.GameId);
    });
}

void HearOfInvitation(const NotifyCustomTwoPlayerGameCreated& message) {
    if (!IsOfThisGame(message)) return;
    // The creator hears of the invitation, too, but needs no notice of it. For the creator only
    // the list of games is updated below.
    if (!IsOwn(message.CreatorID)) {
        ports::ChatThreadsManager::Instance().NewCustomTwoPlayerGameCreated(message);
        Notify(Translate("Notifications/NotificationGameInvite").arg(NameInSentence(message.CreatorName)),
               [message] { Accept(message); });
        RunningGames().Mark(message.GameId);
    }
    RunningGames().Update();
}

/// The game that was declined last, and the text that tells by whom.
std::pair<Guid, QString>& LastRefusal() {
    // Holds one refusal only. A second one replaces the first, and `WhyNotLoaded` then gives its
    // general text for the first game again.
    static std::pair<Guid, QString> last;
    return last;
}

/// A player has declined the invitation, so the game doesn't take place for anybody.
void HearOfRefusal(const NotifyCustomTwoplayerGameAnswerStremMessage& message) {
    const QString name = NameInSentence(message.AcceptorName);
    const QString text = name.isEmpty() ? Translate("Notifications/NotificationOtherCanceled")
                                        : Translate("Notifications/InvitationDeclined").arg(name);
    // Stored before anything else, so that the reason is known even for a game that isn't open and
    // leaves the list without a dialog.
    LastRefusal() = {message.GameId, text};
    if (!IsAtHand(message)) return RunningGames().RemoveGame(message.GameId);
    // The platform doesn't have the game any more.
    MessageManager::Instance().GiveUp(GameHolder::Instance().CurrentGame().Data);
    // The user may have gone elsewhere while the dialog was open, so the game is closed only if it
    // is still at hand. It leaves the list in either case.
    ShowMessage(text, [message] {
        if (IsAtHand(message)) Lifecycle::CloseGameAndGoToMainMenu();
        RunningGames().RemoveGame(message.GameId);
    });
}

/// Marks the player who has accepted the invitation as ready. The message has only the player's name.
void HearOfAcceptance(const NotifyCustomTwoplayerGameAnswerStremMessage& message) {
    const GameData* game = GameHolder::Instance().Find(message.GameId);
    // Only a loaded game with a list of ready players can be marked. For others, `HearOfReply`
    // still asks for the update of the list.
    if (!game || !game->Data->NetworkGameInfos || !game->Data->NetworkGameInfos->Ready) return;
    for (const auto& [id, player] : game->Data->Players)
        if (player.Name == message.AcceptorName) game->Data->NetworkGameInfos->Ready->push_back(id);
    if (IsAtHand(message)) ports::PlayerInfoManager::Instance().UpdatePlayerInfos();
}

void HearOfReply(const NotifyCustomTwoplayerGameAnswerStremMessage& message) {
    // The handlers find the game by its id alone. The prefix matters only for the update
    // afterwards, which is skipped for other games on the platform.
    message.Answer ? HearOfAcceptance(message) : HearOfRefusal(message);
    if (IsOfThisGame(message)) RunningGames().UpdateGame(message.GameId);
}

// Friends

void OpenProfile(const Guid& account) {
    // The profile page has to be there before a person can be opened in it, so `OpenPerson` waits
    // for the promise.
    ports::MenuScreen().GoToProfile().Done(&Dispatcher::Instance(),
                                           [account] { ports::ProfileManager::Instance().OpenPerson(account); });
}

void HearOfFriendRequest(const NotifyFriendRequest& message) {
    const FriendInfo& person = message.FriendInfo.value();
    Notify(Translate("Notifications/NotificationNewFriend").arg(NameInSentence(person.DisplayName)), [person] {
        // Decided at the click, not when the request arrives: during a game a small profile is
        // enough, and only from the menu does the user go to the profile page.
        IsGameOnScreen() ? ports::SmallProfileManager::Instance().Init({person}) : OpenProfile(person.HalvexAccountID);
    });
}

void HearOfFriendsAnswer(const NotifyFriendRequestAnswer& message) {
    const FriendInfo& person = message.FriendInfo.value();
    const QString verdict = Translate(person.AcceptedOther ? "Notifications/accepted" : "Notifications/rejected");
    Notify(Translate("Notifications/NotificationFriendReply").arg(NameInSentence(person.DisplayName), verdict),
           [account = person.HalvexAccountID] {
               // During a game the click does nothing, because the answer needs no reaction and
               // the page would lead away from the game.
               if (!IsGameOnScreen()) OpenProfile(account);
           });
}

// Chats

void HearOfChat(const NotifyNewChatMessage& message) {
    const bool isInGame = message.TargetType == ChatTargetType::Game;
    // Lines from a game are dropped only if the game is neither at hand nor one of this program. A
    // line from another game of this program still plays the sound below, but isn't added to the
    // chat on screen.
    if (isInGame && !IsAtHand(message) && !IsOfThisGame(message)) return;
    const ChatThreadMessage& line = message.Msg.value();
    const bool isOwn = IsOwn(line.Sender);
    if (!isOwn) ports::SoundManager::Instance().Play("Message");
    if (isInGame) {
        // The user's own lines are added here as well, just without a sound. In a chat between two
        // players, own lines are passed over entirely.
        if (IsAtHand(message)) ports::GameChatManager::Instance().AddChat(line);
    } else if (message.TargetType == ChatTargetType::Player && !isOwn) {
        ports::ChatThreadsManager::Instance().NewChatMessageReceived(message);
        Db::Log("New Chat Message from " + ToShortText(line.Sender));
    }
}

// Lobbies

void HearOfLobbyInvitation(const NotifyLobbyInviteUpdatedMessage& message) {
    // The manager hears of every change, including cancelled invitations and those of other
    // players. The checks below only decide about the notice.
    ports::LobbysManager::Instance().LobbyInviteUpdated(message);
    const bool isInvited = IsOfThisGame(message) && !message.Cancelled && IsOwn(message.PlayerId);
    if (!isInvited || IsOwn(message.SourceId)) return;
    // The message has just the sender's id. The name may have to be fetched first, so the notice
    // can appear some time after the message.
    NameOf(message.SourceId).Done([](const QString& name) {
        Notify(Translate("Notifications/LobbyInvite").arg(name), [] {
            // Lobbies are reached through the menu, so a click while it isn't shown has no effect.
            if (ports::MenuScreen().Shown()) ports::MenuScreen().GoToTab(MenuTab::Lobbys);
        });
    });
}

}  // namespace

QString PushedNews::WhyNotLoaded(const Guid& gameId, const char* term) {
    // Compares with the last refusal only. If game A was declined and then game B, B gets the text
    // with the player's name and A the text of `term`.
    const auto& [declined, text] = LastRefusal();
    return gameId == declined ? text : Translate(term);
}

void PushedNews::ListenToPeople() {
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<NotifyCustomTwoPlayerGameCreated>(
        [](const auto& message, bool) { HearOfInvitation(message); });
    messages.AddListener<NotifyCustomTwoplayerGameAnswerStremMessage>(
        [](const auto& message, bool) { HearOfReply(message); });
    messages.AddListener<NotifyFriendRequest>([](const auto& message, bool) { HearOfFriendRequest(message); });
    messages.AddListener<NotifyFriendRequestAnswer>([](const auto& message, bool) { HearOfFriendsAnswer(message); });
    messages.AddListener<NotifyNewChatMessage>([](const auto& message, bool) { HearOfChat(message); });

    // Fetches the manager anew for each message, so no listener keeps a reference from the time of
    // registration.
    const auto lobbies = []() -> ports::LobbysManager& { return ports::LobbysManager::Instance(); };
    messages.AddListener<NotifyLobbyGameSettingsUpdatedMessage>(
        [=](const auto& message, bool) { lobbies().LobbyGameSettingsUpdated(message); });
    messages.AddListener<NotifyLobbySlotUpdatedMessage>(
        [=](const auto& message, bool) { lobbies().LobbySlotUpdated(message); });
    messages.AddListener<NotifyLobbyInviteUpdatedMessage>(
        [](const auto& message, bool) { HearOfLobbyInvitation(message); });
    messages.AddListener<NotifyLobbyClosedMessage>([=](const auto& message, bool) { lobbies().LobbyClosed(message); });
}

}  // namespace ulvar
