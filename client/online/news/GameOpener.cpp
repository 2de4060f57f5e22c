/*
 * Turns a text from outside into a game on screen, or into the list of running games.
 * OpenGameFromOutside picks the moment: at once within a game, after a pause in a loaded menu, or
 * as the intro's last step. Open then picks the way, and signs the user in first when coming from
 * the menu.
 */
#include "client/online/news/GameOpener.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/push/PushedNews.h"
#include "client/foundation/dialogs/SignInFailure.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Start.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

namespace {

constexpr double SecondsUntilMenuRests = 1;

bool IsGameOnScreen() { return !GameHolder::Instance().CurrentGameGuid().IsEmpty(); }

void Open(const Guid& gameId) {
    if (gameId.IsEmpty()) {
        return IsGameOnScreen() ? ports::GameScreen().ToRunningGamesClicked()
                                : void(ports::MenuScreen().RunningClicked());
    }
    if (IsGameOnScreen()) return void(PushedNews::GoToGame(gameId));
    ports::MenuScreen().PlayClicked();
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        // GoToGame also works if the player has started another game during the sign-in.
        .Done([gameId] { PushedNews::GoToGame(gameId); })
        .Fail(TellWhyNotSignedIn);
}

}  // namespace

void OpenGameFromOutside(const QString& text) {
    const Guid gameId = Guid::Parse(text.toStdString()).value_or(Guid());
    // Open checks again whether a game is on screen, because one may have started during the wait.
    const auto open = [gameId] { Open(gameId); };
    if (IsGameOnScreen()) return open();
    if (ports::MenuScreen().IsFullyLoaded()) {
        FrameLoop::Instance().After(SecondsUntilMenuRests, nullptr, open);
    } else {
        // The callback is set before SkipAll, so that it is in place when the intro ends.
        ports::IntroManager::Instance().SetAfterStart([open] {
            ports::MenuScreen().FullyLoaded(false);
            open();
        });
        ports::IntroManager::Instance().SkipAll();
    }
}

}  // namespace ulvar
