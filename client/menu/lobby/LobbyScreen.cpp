/*
 * Lists two pages and a dialog for the scene, and binds them to the managers of this screen.
 */
#include "client/menu/lobby/LobbyScreen.h"

namespace ulvar {

// The parts hold pointers to members, so this object must outlive them.
std::vector<ScenePart> LobbyScreen::Parts() {
    return {
        {SceneLayer::Screens, "Ulvar.Menu", "LobbyPage", {{"manager", QVariant::fromValue(&Page)}}},
        {SceneLayer::Screens,
         "Ulvar.Menu",
         "LobbyRoomPage",
         {{"manager", QVariant::fromValue(&Room)}, {"settings", QVariant::fromValue(&Settings)}}},
        {SceneLayer::Dialogs, "Ulvar.Menu", "RankedGamesDialog", {{"manager", QVariant::fromValue(&Ranked)}}},
    };
}

}  // namespace ulvar
