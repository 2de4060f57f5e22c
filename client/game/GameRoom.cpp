#include "client/game/GameRoom.h"

#include "client/board/MapViewController.h"

namespace ulvar {

namespace {

template <typename Manager>
ScenePart PanelPart(const QString& element, Manager& manager) {
    return {SceneLayer::Panels, "Ulvar.Game", element, {{"manager", QVariant::fromValue(&manager)}}};
}

}  // namespace

std::vector<ScenePart> GameRoom::Parts() {
    return {
        {SceneLayer::Screens,
         "Ulvar.Game",
         "GameScreen",
         {{"frame", QVariant::fromValue(&Frame)},
          {"bar", QVariant::fromValue(&Bar)},
          {"tabs", QVariant::fromValue(&Tabs)},
          {"board", QVariant::fromValue(dynamic_cast<MapViewController*>(&Screen.Map()))}}},
        PanelPart("FederationsPanel", Federations),
        PanelPart("NextGameButton", NextGame),
        PanelPart("InGameMenu", *Screen.Menu()),
    };
}

}  // namespace ulvar
