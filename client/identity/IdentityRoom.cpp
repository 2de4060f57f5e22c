#include "client/identity/IdentityRoom.h"

namespace ulvar {

void IdentityRoom::CloseDialogs() {
    Registration.cancel();
    Credentials.Withdraw();
    Info.confirm();
    Merger.close();
}

std::vector<ScenePart> IdentityRoom::Parts() {
    const auto dialog = [](const char* element, auto& manager) {
        return ScenePart{SceneLayer::Dialogs, "Ulvar.Identity", element, {{"manager", QVariant::fromValue(&manager)}}};
    };
    return {
        dialog("CredentialsPanel", Credentials),
        dialog("RegisterPanel", Registration),
        dialog("MergePanel", Merger),
        dialog("InfoPanel", Info),
    };
}

}  // namespace ulvar
