#pragma once

#include "client/menu/lobby/LobbyPageManager.h"
#include "client/menu/lobby/LobbySettingsManager.h"
#include "client/menu/lobby/RankedGamesManager.h"
#include "client/stage/Scene.h"

namespace ulvar {

/// The lobbies and the queue for ranked games, where players find each other.
struct LobbyScreen {
    LobbyCounts Counts;
    PlayersManager Players;
    LobbyFiltersManager Filters;
    LobbyRoomManager Room{Counts};
    LobbySettingsManager Settings{Room};
    LobbyListManager List{Counts, Filters, Room};
    NewLobbyManager NewLobby{Counts, Filters, Room};
    FastJoinManager FastJoin{Counts, Filters, List, NewLobby};
    LobbyPageManager Page{{Counts, Players, Filters, List, NewLobby, FastJoin}};
    RankedGamesManager Ranked;

    std::vector<ScenePart> Parts();
};

}  // namespace ulvar
