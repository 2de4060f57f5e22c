/*
 * Describes the tutorial's pages, dialogs and guide as parts for the scene, each with a pointer to
 * its manager under the name `manager`; the pointers lead into this room, so it must outlive their
 * use.
 */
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
        TutorialPart(SceneLayer::Screens, "LearnPage", Learn),
        TutorialPart(SceneLayer::Screens, "ScenariosPage", Scenarios),
        TutorialPart(SceneLayer::Dialogs, "ScenarioRewards", Scenarios),
        TutorialPart(SceneLayer::Dialogs, "VideoFrame", Videos),
    };
}

ScenePart TutorialRoom::Guide() { return TutorialPart(SceneLayer::Panels, "GuideScreen", Lessons); }

}  // namespace ulvar
