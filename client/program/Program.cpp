#include "client/program/Program.h"

#include "client/commands/core/Lifecycle.h"
#include "client/core/Guard.h"
#include "client/core/Texts.h"
#include "client/foundation/transitions/LoadScene.h"
#include "client/online/hub/BackendAddress.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/program/ScreenChanges.h"
#include "client/stage/Modal.h"

namespace ulvar {

Program::Program() {
    BackendAddress::Prepare();
    AddScreenChanges(*this);
    for (const auto& parts : {Foundation.Parts(), Menu.Parts()}) {
        for (const ScenePart& part : parts) Scene::Instance().Add(part);
    }
    // Entry 0 of the help leads to the page of factions.
    ports::LearnManager::Instance().SetAction(0, [this] { Menu.Screen.Bring(Menu.Factions); });
    QObject::connect(&Menu.Screen, &MenuScreenManager::left, &Modal::LeaveScreen);
    QObject::connect(&Menu.Screen, &MenuScreenManager::returned, &Options.Privacy, &PrivacySignerManager::AskAgain);
    Menu.Intro.Start();
    PrepareOtherScreens();

    SetGuardHandler([this](const std::exception_ptr&) { Recover(); });
    QObject::connect(&Services.Queues, &Dispatcher::commandFailed, &Services.Queues, [this] { Recover(); });
}

Program::~Program() { SetGuardHandler({}); }

/// Loads the screens other than the menu in the background, in the order in which the user can reach them.
void Program::PrepareOtherScreens() {
    std::vector<ScenePart> screens;
    for (const auto& parts : {Tutorial.Parts(), Menu.Pages(), Menu.People.Parts(), Options.Parts(), Identity.Parts(),
                              Publisher.Parts(), Online.Parts(), Game.Parts()}) {
        screens.insert(screens.end(), parts.begin(), parts.end());
    }
    // The tutorial's guide lies over every screen but the game's menu, so that the user can leave meanwhile.
    screens.insert(screens.end() - 1, Tutorial.Guide());
    preparation_.emplace(std::move(screens));
}

Promise<> Program::FinishPreparation() {
    if (preparation_->Progress() == 1) return Resolved();
    preparation_->Hurry();
    return ShowProgress([this] { return preparation_->Progress(); });
}

/// The screen that was to appear behind the closed curtain may be missing after an error. With the curtain open, the
/// user can go on where the error happened.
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
