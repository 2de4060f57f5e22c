#pragma once

#include "client/game/federation/FederationsPanelManager.h"
#include "client/game/panels/ActionBarManager.h"
#include "client/game/panels/CommitButton.h"
#include "client/game/panels/GamePanelManager.h"
#include "client/game/panels/GameTabsManager.h"
#include "client/game/screen/GoToNextGameManager.h"
#include "client/game/screen/MainGameScreenManager.h"
#include "client/stage/Scene.h"

namespace ulvar {

/// Everything on the screen on which games are played. `GameScreen.qml` draws what always stands there, and each panel
/// is a part of its own.
struct GameRoom {
    explicit GameRoom(ports::MapViewController& board) : Screen(board) {}

    /// Shows the game screen, or takes it away.
    Tweener Frame;

    GamePanelManager Panels;
    CommitButton Commit;
    ActionBarManager Bar;
    GameTabsManager Tabs;

    FederationsPanelManager Federations;

    MainGameScreenManager Screen;
    GoToNextGameManager NextGame;

    std::vector<ScenePart> Parts();
};

}  // namespace ulvar
