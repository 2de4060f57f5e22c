#include "client/tutorial/TutorialRoom.h"

namespace ulvar {

namespace {

template <typename Manager>
ScenePart TutorialPart(SceneLayer layer, const char* element, Manager& manager) {
    return {layer, "Ulvar.Tutorial", element, {{"manager", QVariant::fromValue(&manager)}}};
}

}  // namespace

std::vector<ScenePart> TutorialRoom::Parts() {
    return {
        // Over all panels of the game
        TutorialPart(SceneLayer::Panels, "GuideScreen", Lessons),
    };
}

}  // namespace ulvar
