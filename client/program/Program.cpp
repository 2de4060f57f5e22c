#include "client/program/Program.h"

#include "client/commands/core/Lifecycle.h"
#include "client/core/Guard.h"
#include "client/core/Texts.h"
#include "client/online/hub/BackendAddress.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/program/ScreenChanges.h"

#include <algorithm>

namespace ulvar {

Program::Program() {
    BackendAddress::Prepare();
    AddScreenChanges(*this);
    for (const auto& parts :
         {Foundation.Parts(), Menu.Parts(), Options.Parts(), Tutorial.Parts(), Identity.Parts(), Online.Parts()}) {
        for (const ScenePart& part : parts) Scene::Instance().Add(part);
    }
    // The first entry of the help that leads elsewhere.
    ports::LearnManager::Instance().SetAction(0, [this] { Menu.Screen.Bring(Menu.Factions); });
    Menu.Intro.Start();
    std::vector<ScenePart> later = Game.Parts();
    // Over everything but the game's menu, which comes last: people find the way out while the guide speaks.
    later.insert(later.end() - 1, Tutorial.Guide());
    ShowLater(std::move(later));

    SetGuardHandler([this](const std::exception_ptr&) { Recover(); });
    QObject::connect(&Services.Queues, &Dispatcher::commandFailed, &Services.Queues, [this] { Recover(); });
}

Program::~Program() { SetGuardHandler({}); }

/// One in each frame, so that people can use the menu meanwhile.
void Program::ShowLater(std::vector<ScenePart> parts) {
    std::ranges::reverse(parts);
    showing_ = FrameLoop::Instance().EveryFrame(FrameStage::End, &Services.Queues, [this, parts](double) mutable {
        if (parts.empty()) return showing_.Cancel();
        const ScenePart part = std::move(parts.back());
        parts.pop_back();
        Scene::Instance().Add(part);
    });
}

/// Most errors leave a screen on which people can go on. Behind the curtain there is none: what was to come has failed.
void Program::Recover() {
    if (isRecovering_ || Foundation.Curtain.Current() == "Exit") return;
    isRecovering_ = true;
    FrameLoop::Instance().NextFrame(&Services.Queues, [this] {
        Guard("returning to the menu", [] { Lifecycle::CloseGameAndGoToMainMenu(); });
        ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/BackToMenu"));
        isRecovering_ = false;
    });
}

}  // namespace ulvar
