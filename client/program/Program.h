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

/// The whole client, room after room; each needs only those before it. Whoever wants to play, be it a person, a test or
/// a robot, makes one after the frame loop and the scene:
///
///     ClientApplication application(argc, argv);
///     Program program;
///     return application.Run();
class Program {
public:
    Program();
    ~Program();

    /// All screens are there. Whoever is quicker than the program sees how far they are.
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
    /// An error may have ended what people wait for.
    void Recover();

    WindowCross cross_{Scene::Instance().Window()};
    std::optional<ScenePreparation> preparation_;
    bool isRecovering_ = false;
};

}  // namespace ulvar
