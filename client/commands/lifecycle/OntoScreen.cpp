#include "client/commands/lifecycle/OntoScreen.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

Promise<> OntoScreen::NextFrame() {
    Deferred<> begun;
    FrameLoop::Instance().NextFrame(&Dispatcher::Instance(), [begun] { begun.Resolve(); });
    return begun;
}

Promise<> OntoScreen::Prepare() {
    return ports::TransitionQueueManager::Instance().Play("ToLoadingScreen").Then(NextFrame).Then([] {
        ports::MenuScreenManager::Instance().Hide();
        ports::LoadingBlockerManager::Instance().HideBlock();
        return ports::MainGameScreenManager::Instance().InitGameScreen(false, false);
    });
}

Promise<> OntoScreen::Open(const Guid& gameId, std::function<void()> begin) {
    return ports::TransitionQueueManager::Instance().Play("PlayStart").Then(NextFrame).Then([gameId, begin] {
        if (GameHolder::Instance().CurrentGameGuid() == gameId) begin();
        return Resolved();
    });
}

}  // namespace ulvar
