#pragma once

#include "client/menu/factions/FactionInfoManager.h"
#include "client/menu/games/GameDownloads.h"
#include "client/menu/lobby/LobbyScreen.h"
#include "client/menu/newgame/PlayPageManager.h"
#include "client/menu/profile/PeopleScreen.h"
#include "client/menu/start/ControllerMenuTabManager.h"
#include "client/menu/start/IntroManager.h"
#include "client/menu/start/MenuScreenManager.h"
#include "client/menu/tournament/TournamentManager.h"
#include "client/stage/Scene.h"

namespace ulvar {

/// The pages that the user sees before and between games.
struct MenuRoom {
    MenuRoom();

    NewGameSetupManager Seats;
    PlayPageManager Play{Seats};
    GameDownloads Downloads;
    RunningGamesManager Running;
    CreditsManager Credits;
    FactionInfoManager Factions;
    LobbyScreen Lobbies;
    TournamentManager Tournament;
    PeopleScreen People;

    MenuScreenManager Screen{{Play, Seats, Running, Credits}};
    IntroManager Intro;
    /// The controller's shoulder buttons lead from page to page.
    ControllerMenuTabManager Bumpers{Screen};

    /// The parts of the menu that the user sees first.
    std::vector<ScenePart> Parts();
    std::vector<ScenePart> Pages();
};

}  // namespace ulvar
