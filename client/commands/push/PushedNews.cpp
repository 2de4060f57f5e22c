/*
 * Starts all groups of listeners and holds what they share: tests for the game a message is about,
 * the way into a game, names for sentences, and the request for missed messages. The tests compare
 * with the game that is open at that moment, so a callback that runs later has to ask again.
 */
#include "client/commands/push/PushedNews.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"

#include <algorithm>

namespace ulvar {

// A type of message can have listeners in several groups, which hear it in the order of these
// calls. A reply to an invitation, for example, refreshes the next game in `ListenToGames` before
// `ListenToPeople` handles it.
void PushedNews::Listen() {
    ListenToGames();
    ListenToPeople();
    ListenToFriends();
    ListenToService();
}

bool PushedNews::IsOnScreen(const HalvexMessageBase& message) {
    return message.GameId == GameHolder::Instance().CurrentGameGuid();
}

bool PushedNews::IsAtHand(const HalvexMessageBase& message) {
    // Without an open game the current id is empty and would equal that of a message about no
    // game, so empty ids are ruled out first.
    return !message.GameId.IsEmpty() &&
           (IsOnScreen(message) || message.GameId == ports::PlanningModeManager::Instance().GameId());
}

bool PushedNews::IsOfThisGame(const HalvexMessageBase& message) {
    return message.GamePrefix == ParameterHolder::Prefix.toStdString();
}

void PushedNews::LogUnknownGame() { Db::Log("Message Received for game that does not exist in the gameholder yet."); }

Promise<> PushedNews::GoToGame(const Guid& gameId) {
    const bool isInGame = !GameHolder::Instance().CurrentGameGuid().IsEmpty();
    return isInGame ? ports::MainGameScreenManager::Instance().ToGameClicked(gameId)
                    : Lifecycle::RequestChangeGame(gameId);
}

Promise<QString> PushedNews::NameOf(const Guid& account) {
    ports::ProfileRepo& people = ports::ProfileRepo::Instance();
    if (const auto known = people.Find(account)) return Resolved(NameInSentence(known->DisplayName));
    const Deferred<QString> called;
    // `Always` also runs after a failed call. The name is empty then and replaced, so whoever
    // waits for it still gets a text.
    people.Profile(account).Always([called](const HalvexAccountInfo& profile) {
        const QString name = NameInSentence(profile.DisplayName);
        called.Resolve(name.isEmpty() ? Translate("Notifications/Somebody") : name);
    });
    return called;
}

QString PushedNews::Join(const QStringList& names) {
    // Puts the same word between all names: three give "A and B and C", one stays as it is, and
    // none gives an empty text.
    return names.join(" " + Translate("Notifications/NotificationFriendsDescriptionAnd") + " ");
}

Promise<EmptySignal> PushedNews::AskForMessages(const Guid& gameId, int first) {
    ports::Platform& platform = ports::Platform::Instance();
    IntegerSignal signal(first);
    signal.GameId = gameId;
    return platform.Call(GameCalls::RequestGameMessages, signal).Fail([=, &platform](const EmptySignal& reply) {
        // Only a refusal hints that the game is gone. After any other failure, such as a lost
        // connection, nothing is concluded.
        if (!platform.HasRefused(reply)) return;
        // An invited player may have declined while no news could come. The game doesn't take place then.
        platform.Call(GameCalls::CompactGame, GuidSignal::OfGame(gameId)).Fail([=, &platform] {
            platform.Call(GameCalls::MyGamesCompact).Done([gameId](const MyGamesCompactReplySignal& games) {
                // Looked up only now, because the user may have changed games during the calls. A
                // list that is missing in the reply counts as one without the game.
                const GameData* game = GameHolder::Instance().CurrentGameOrNull();
                const auto holds = [&](const auto& list) {
                    return list && std::ranges::find(*list, gameId, &CompactGame::Id) != list->end();
                };
                // Games of tournaments may be missing in the list, and can't be declined.
                const bool mayBeGone =
                    game && game->Data->Id == gameId && game->Data->MetaGameInfos.GameType == GameType::Casual;
                if (mayBeGone && !holds(games.RunningGames) && !holds(games.Invites))
                    MessageManager::Instance().LoadAnew();
            });
        });
    });
}

void PushedNews::RefreshNextGame() {
    // Checks for an open game on each run, so the second run does nothing if the user has left by
    // then.
    const auto refresh = [] {
        if (GameHolder::Instance().CurrentGameOrNull()) ports::GoToNextGameManager::Instance().UpdateData();
    };
    refresh();
    FrameLoop::Instance().After(1, &Dispatcher::Instance(), refresh);
}

}  // namespace ulvar
