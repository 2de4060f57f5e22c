/*
 * Brings a loaded game from behind the curtain to the start of play, as one chain of promises.
 * Each step that touches the screen first checks that the user hasn't left. A separate counter
 * lets downloads find out whether a later one has replaced them.
 */
#include "client/commands/lifecycle/OntoScreen.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

namespace {

// Only ever goes up. The first load takes number 1; when a second raises the count to 2, the first
// one's function compares 1 with 2 and says false from then on.
int g_gamesAwaited = 0;

}  // namespace

Promise<> OntoScreen::NextFrame() {
    Deferred<> begun;
    FrameLoop::Instance().NextFrame(&Dispatcher::Instance(), [begun] { begun.Resolve(); });
    return begun;
}

std::function<bool()> OntoScreen::Await() {
    ++g_gamesAwaited;
    return UntilNextGame();
}

std::function<bool()> OntoScreen::UntilNextGame() {
    return [number = g_gamesAwaited] { return number == g_gamesAwaited; };
}

Promise<> OntoScreen::Open(const Guid& gameId, std::function<void()> begin) {
    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    // Lessons and replays are in no list.
    if (game && (!game->IsLocal || game->Data->MetaGameInfos.GameType == GameType::Local))
        ports::OnlinePlayManager::Instance().OpenNextAt(gameId, game->IsLocal);
    ports::MainGameScreenManager& screen = ports::MainGameScreenManager::Instance();
    // Has to come before the chain, whose steps run only while the screen is reloading.
    screen.BeginLoading();
    // A user who has left is in the menu or on the way to another game, and must not be brought back.
    const auto unlessLeft = [gameId, &screen](std::function<Promise<>()> next) {
        return [=, &screen] {
            // Tested when the step is due, not when the chain is built. The id is needed too,
            // since another game may be loading by then. After leaving, the remaining steps
            // resolve without doing anything, so the chain doesn't fail.
            const bool isComing = screen.Reloading() && GameHolder::Instance().CurrentGameGuid() == gameId;
            return isComing ? next() : Resolved();
        };
    };
    const auto show = [&screen] {
        ports::MenuScreenManager::Instance().Hide();
        ports::LoadingBlockerManager::Instance().HideBlock();
        ports::SoundManager::Instance().StartPlayingGameMusic();
        return screen.InitGameScreen();
    };
    // The menu is swapped for the game between the two transitions, while the curtain hides it.
    // `begin` waits one more frame after the second. It returns nothing, so the comma supplies the
    // promise that the step needs.
    return ports::TransitionQueueManager::Instance()
        .Play("ToLoadingScreen")
        .Then(NextFrame)
        .Then(unlessLeft(show))
        .Then(unlessLeft([] { return ports::TransitionQueueManager::Instance().Play("PlayStart"); }))
        .Then(NextFrame)
        .Then(unlessLeft([begin] { return begin(), Resolved(); }));
}

}  // namespace ulvar
