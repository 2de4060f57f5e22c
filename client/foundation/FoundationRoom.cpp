#include "client/foundation/FoundationRoom.h"

namespace ulvar {

std::vector<ScenePart> FoundationRoom::Parts() {
    return {
        {SceneLayer::Dialogs, "Ulvar.Foundation", "Curtain", {{"tweener", QVariant::fromValue(&Curtain)}}},
        {SceneLayer::Blocker, "Ulvar.Foundation", "LoadingBlocker", {{"manager", QVariant::fromValue(&Blocker)}}},
        // Whoever closes the window during a wait has to see what they are asked.
        {SceneLayer::Blocker, "Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&YesNo)}}},
        {SceneLayer::Notices, "Ulvar.Foundation", "NotificationBar", {{"manager", QVariant::fromValue(&Notices)}}},
    };
}

}  // namespace ulvar
