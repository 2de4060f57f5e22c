#include "client/online/news/GameOpener.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Options.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Start.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

namespace {

constexpr double SecondsUntilMenuRests = 1;

ports::MenuScreenManager& MenuScreen() { return ports::MenuScreenManager::Instance(); }

void Load(const Guid& gameId) {
    MenuScreen().PlayClicked();
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        .Done([gameId] { MenuScreen().ReloadGame(gameId, false); })
        .Fail([](const QString& why) {
            // People have heard already that there is no platform.
            if (HasPlatform() && why != ports::SignInCancelled)
                ports::NotificationsManager::Instance().NewNotification(Translate("Account/NotSignedIn"));
        });
}

}  // namespace

void OpenGameFromOutside(const QString& text) {
    const Guid gameId = Guid::Parse(text.toStdString()).value_or(Guid());
    if (!GameHolder::Instance().CurrentGameGuid().IsEmpty()) {
        ports::MainGameScreenManager& game = ports::MainGameScreenManager::Instance();
        return gameId.IsEmpty() ? game.ToRunningGamesClicked() : game.ToGameClicked(gameId);
    }

    const auto open = [gameId] { gameId.IsEmpty() ? void(MenuScreen().RunningClicked()) : Load(gameId); };
    if (MenuScreen().IsFullyLoaded()) {
        FrameLoop::Instance().After(SecondsUntilMenuRests, nullptr, open);
    } else {
        ports::IntroManager::Instance().SetAfterStart([open] {
            MenuScreen().FullyLoaded(false);
            open();
        });
        ports::IntroManager::Instance().SkipAll();
    }
}

}  // namespace ulvar
