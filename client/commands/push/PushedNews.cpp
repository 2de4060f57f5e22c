#include "client/commands/push/PushedNews.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"

namespace ulvar {

void PushedNews::Listen() {
    ListenToGames();
    ListenToPeople();
    ListenToFriends();
    ListenToService();
}

bool PushedNews::IsOnScreen(const HalvexMessageBase& message) {
    return message.GameId == GameHolder::Instance().CurrentGameGuid();
}

bool PushedNews::IsOfThisGame(const HalvexMessageBase& message) {
    return message.GamePrefix == ports::HalvexIdentityManager::Instance().GamePrefix().toStdString();
}

void PushedNews::LogUnknownGame() { Db::Log("Message Received for game that does not exist in the gameholder yet."); }

void PushedNews::CountOpenGames() {
    ports::Platform::Instance().Call(GameCalls::MyRunningGamesWithMyTurnCount).Done([](const IntegerSignal& number) {
        ports::OnlinePlayManager::Instance().SetOpenOnlineGames(static_cast<int>(number.Integer));
    });
}

void PushedNews::RefreshRunningGames(const HalvexMessageBase& message) {
    ports::MenuScreenManager::Instance().UpdateGame(message.GameId);
    CountOpenGames();
}

void PushedNews::RefreshNextGame() {
    const auto refresh = [] {
        if (GameHolder::Instance().CurrentGameOrNull()) ports::GoToNextGameManager::Instance().UpdateData();
    };
    refresh();
    FrameLoop::Instance().After(1, &Dispatcher::Instance(), refresh);
}

}  // namespace ulvar
