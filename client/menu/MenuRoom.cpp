#include "client/menu/MenuRoom.h"

namespace ulvar {

namespace {

template <typename Manager>
ScenePart MenuPart(SceneLayer layer, const char* element, Manager& manager) {
    return {layer, "Ulvar.Menu", element, {{"manager", QVariant::fromValue(&manager)}}};
}

}  // namespace

std::vector<ScenePart> MenuRoom::Parts() {
    using enum SceneLayer;
    std::vector<ScenePart> parts{
        MenuPart(Background, "Backdrop", Screen),
        MenuPart(Screens, "PlayPage", Play),
        MenuPart(Screens, "SeatPage", Seats),
        MenuPart(Screens, "CreditsPage", Credits),
        MenuPart(Screens, "RunningGamesPage", Running),
        MenuPart(Panels, "MenuBar", Screen),
        MenuPart(Blocker, "Intro", Intro),
    };
    for (const ScenePart& part : Options.Parts()) parts.push_back(part);
    return parts;
}

}  // namespace ulvar
