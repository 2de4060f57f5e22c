/*
 * Lists the parts of the menu's scene: for each one its layer, its element and the managers that
 * it gets as properties. Parts gives what is seen first, Pages the further pages with those of the
 * lobbies at the end. The managers are members of the room and are passed as pointers, so the room
 * must outlive the scene made from them.
 */
#include "client/menu/MenuRoom.h"

#include "client/foundation/transitions/MenuPanelManager.h"

namespace ulvar {

namespace {

template <typename Manager>
ScenePart MenuPart(SceneLayer layer, const char* element, Manager& manager) {
    return {layer, "Ulvar.Menu", element, {{"manager", QVariant::fromValue(&manager)}}};
}

}  // namespace

MenuRoom::MenuRoom() {
    // Factions has picked its first faction without moving the planet, so that is done here. Two
    // factions share a planet: 4 and 5 both give 2.
    Screen.ShowPlanet(Factions.Selected() / 2);
    // These dialogs close when another page opens.
    for (Tweener* dialog : {Lobbies.Ranked.Panel(), People.AvatarEditor.Panel(), People.Card.Panel()})
        MenuPanelManager::Instance().add(dialog);
    Lobbies.Ranked.BePartOf(Play);
}

std::vector<ScenePart> MenuRoom::Parts() {
    using enum SceneLayer;
    return {
        {Background,
         "Ulvar.Menu",
         "Backdrop",
         {{"manager", QVariant::fromValue(&Screen)}, {"intro", QVariant::fromValue(&Intro)}}},
        MenuPart(Screens, "PlayPage", Play),
        {Panels,
         "Ulvar.Menu",
         "MenuBar",
         {{"manager", QVariant::fromValue(&Screen)},
          {"bumpers", QVariant::fromValue(&Bumpers)},
          {"ranked", QVariant::fromValue(&Lobbies.Ranked)}}},
        MenuPart(Blocker, "Intro", Intro),
    };
}

std::vector<ScenePart> MenuRoom::Pages() {
    using enum SceneLayer;
    std::vector<ScenePart> pages{
        MenuPart(Screens, "SeatPage", Seats),
        MenuPart(Screens, "RunningGamesPage", Running),
        MenuPart(Screens, "CreditsPage", Credits),
        MenuPart(Screens, "FactionsPage", Factions),
        MenuPart(Screens, "TournamentPage", Tournament),
    };
    for (ScenePart& part : Lobbies.Parts()) pages.push_back(std::move(part));
    return pages;
}

}  // namespace ulvar
