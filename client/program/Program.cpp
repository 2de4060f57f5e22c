#include "client/program/Program.h"

#include "client/commands/core/Lifecycle.h"
#include "client/core/Guard.h"
#include "client/core/Texts.h"
#include "client/program/ScreenChanges.h"

namespace ulvar {

Program::Program() {
    AddScreenChanges(*this);
    Show(Foundation.Parts());
    Show(Game.Parts());
    Show(Menu.Parts());
    Menu.Intro.Start();

    SetGuardHandler([this](const std::exception_ptr&) { Recover(); });
    QObject::connect(&Services.Queues, &Dispatcher::commandFailed, &Services.Queues, [this] { Recover(); });
}

Program::~Program() { SetGuardHandler({}); }

void Program::Show(const std::vector<ScenePart>& parts) {
    for (const ScenePart& part : parts) Scene::Instance().Add(part);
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
