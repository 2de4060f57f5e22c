/*
 * Builds the managers behind the options and lists the QML elements that show them, each paired
 * with its manager.
 */
#include "client/menu/options/OptionsRoom.h"

#include "client/core/Options.h"
#include "client/foundation/transitions/MenuPanelManager.h"

namespace ulvar {

OptionsRoom::OptionsRoom() {
    if (!HasPublisher()) MoreGames.emplace();
    if (auto* panels = MenuPanelManager::InstanceOrNull()) panels->add(Account.Panel());
}

std::vector<ScenePart> OptionsRoom::Parts() {
    std::vector<ScenePart> parts;
    // The parts hold pointers to the room's members, so the room must stay in place while they are
    // in use.
    const auto add = [&](SceneLayer layer, const char* element, auto& manager) {
        parts.push_back({layer, "Ulvar.Menu", element, {{"manager", QVariant::fromValue(&manager)}}});
    };
    add(SceneLayer::Screens, "OptionsPage", Options);
    // `Page` is null if there are no games.
    if (MoreGames && MoreGames->Page()) add(SceneLayer::Screens, "MoreGamesPage", *MoreGames);
    add(SceneLayer::Dialogs, "AccountPanel", Account);
    add(SceneLayer::Dialogs, "ConsentDialog", Privacy);
    add(SceneLayer::Dialogs, "ParentalGate", Gate);
    add(SceneLayer::Dialogs, "ReportDialog", Reports);
    return parts;
}

}  // namespace ulvar
