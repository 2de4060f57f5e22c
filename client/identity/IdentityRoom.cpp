#include "client/identity/IdentityRoom.h"

#include "client/core/ParameterHolder.h"

namespace ulvar {

IdentityRoom::IdentityRoom() { Identity.SetGamePrefix(ParameterHolder::Prefix); }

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
