#include "client/foundation/FoundationRoom.h"

namespace ulvar {

std::vector<ScenePart> FoundationRoom::Parts() {
    return {
        {SceneLayer::Dialogs, "Ulvar.Foundation", "Curtain", {{"tweener", QVariant::fromValue(&Curtain)}}},
        {SceneLayer::Dialogs, "Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&YesNo)}}},
        {SceneLayer::Blocker, "Ulvar.Foundation", "LoadingBlocker", {{"manager", QVariant::fromValue(&Blocker)}}},
        {SceneLayer::Notices, "Ulvar.Foundation", "NotificationBar", {{"manager", QVariant::fromValue(&Notices)}}},
    };
}

}  // namespace ulvar
