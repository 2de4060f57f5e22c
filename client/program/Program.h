#pragma once

#include "client/board/BoardRoom.h"
#include "client/commands/GameServices.h"
#include "client/foundation/FoundationRoom.h"
#include "client/game/GameRoom.h"
#include "client/identity/IdentityRoom.h"
#include "client/menu/MenuRoom.h"
#include "client/menu/options/OptionsRoom.h"
#include "client/online/OnlineRoom.h"
#include "client/program/WindowCross.h"
#include "client/stage/ScenePreparation.h"
#include "client/tutorial/TutorialRoom.h"
#include "publisher/core/PublisherRoom.h"

#include <optional>

namespace ulvar {

/// The whole client, room after room; each room needs only the rooms before it. The program and its tests make one
/// after the frame loop and the scene:
///
///     ClientApplication application(argc, argv);
///     Program program;
///     return application.Run();
class Program {
public:
    Program();
    ~Program();

    /// Resolves when all screens are loaded. Until then the user sees the progress.
    Promise<> FinishPreparation();

    FoundationRoom Foundation;
    GameServices Services;
    OnlineRoom Online;
    BoardRoom Board;
    GameRoom Game{Board.Map};
    PublisherRoom Publisher;
    IdentityRoom Identity;
    OptionsRoom Options;
    MenuRoom Menu;
    TutorialRoom Tutorial;

private:
    void PrepareOtherScreens();
    /// Returns to the menu after an error behind the closed curtain.
    void Recover();

    WindowCross cross_{Scene::Instance().Window()};
    std::optional<ScenePreparation> preparation_;
    bool isRecovering_ = false;
};

}  // namespace ulvar
