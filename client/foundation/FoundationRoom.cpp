#include "client/foundation/FoundationRoom.h"

namespace ulvar {

std::vector<ScenePart> FoundationRoom::Parts() {
    return {
        {SceneLayer::Dialogs, "Ulvar.Foundation", "Curtain", {{"tweener", QVariant::fromValue(&Curtain)}}},
        {SceneLayer::Blocker, "Ulvar.Foundation", "LoadingBlocker", {{"manager", QVariant::fromValue(&Blocker)}}},
        // The question lies over the blocker, because the user may close the window during a wait and is then asked
        // something.
        {SceneLayer::Blocker, "Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&YesNo)}}},
        {SceneLayer::Notices, "Ulvar.Foundation", "NotificationBar", {{"manager", QVariant::fromValue(&Notices)}}},
    };
}

}  // namespace ulvar
