#include "publisher/core/PublisherRoom.h"

namespace ulvar {

std::vector<ScenePart> PublisherRoom::Parts() {
    if (!Games.Page()) return {};
    const auto part = [](SceneLayer layer, const char* element, auto& manager) {
        return ScenePart{layer, "Ulvar.Publisher", element, {{"manager", QVariant::fromValue(&manager)}}};
    };
    return {part(SceneLayer::Screens, "PublisherGamesPage", Games), part(SceneLayer::Dialogs, "Screenshots", View),
            part(SceneLayer::Dialogs, "AccountDialog", Account)};
}

}  // namespace ulvar
