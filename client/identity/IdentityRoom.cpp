#include "client/identity/IdentityRoom.h"

namespace ulvar {

std::vector<ScenePart> IdentityRoom::Parts() {
    const auto dialog = [](const char* element, auto& manager, SceneLayer layer) {
        return ScenePart{layer, "Ulvar.Identity", element, {{"manager", QVariant::fromValue(&manager)}}};
    };
    // The sign-in dialogs lie over the loading blocker, which may wait for the user to sign in.
    return {
        dialog("MergePanel", Merger, SceneLayer::Dialogs),
        dialog("CredentialsPanel", Credentials, SceneLayer::Blocker),
        dialog("RegisterPanel", Registration, SceneLayer::Blocker),
        dialog("InfoPanel", Info, SceneLayer::Blocker),
    };
}

}  // namespace ulvar
