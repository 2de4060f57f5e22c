/*
 * Lists the QML elements that make up the game screen and hands them pointers to the managers in
 * the room. Each entry names a scene layer, a QML module, an element and the properties it gets.
 * Some managers go to more than one element, such as Research to GameScreen and ResearchBoard, so
 * that these show the same state. The pointers lead to members of the room, so the room has to
 * outlive the elements.
 */
#include "client/game/GameRoom.h"

namespace ulvar {

namespace {

// For elements that need one manager only, under the property name `manager`. The QVariant holds a
// pointer of the argument's static type, so QML sees the properties of that class.
template <typename Manager>
ScenePart PanelPart(const QString& element, Manager& manager) {
    return {SceneLayer::Panels, "Ulvar.Game", element, {{"manager", QVariant::fromValue(&manager)}}};
}

QVariantList LargePanels() {
    QVariantList panels;
    for (ports::GamePanel* panel : GamePanelManager::LargePanels()) {
        // The list holds port interfaces, so the cast crosses over to the base class that QML is
        // given. A panel that isn't a GamePanelBase would become a null entry and not be left out.
        panels.push_back(QVariant::fromValue(dynamic_cast<GamePanelBase*>(panel)));
    }
    return panels;
}

}  // namespace

// The other members are made without arguments, in the order of their declaration. Board is bound
// before Screen is made, and both refer to the caller's board.
GameRoom::GameRoom(MapViewController& board) : Board(board), Screen(board) {}
GameRoom::~GameRoom() = default;

// The order within a layer counts: a later panel lies in front of an earlier one, so moving an
// entry changes what covers what. The large panels are those known at the moment of the call.
// Screen.Menu() is dereferenced and must not be null by then.
std::vector<ScenePart> GameRoom::Parts() {
    return {
        {SceneLayer::Screens,
         "Ulvar.Game",
         "GameScreen",
         {{"frame", QVariant::fromValue(&Frame)},
          {"board", QVariant::fromValue(&Board)},
          {"bar", QVariant::fromValue(&Bar)},
          {"timer", QVariant::fromValue(&Timer)},
          {"tabs", QVariant::fromValue(&Tabs)},
          {"players", QVariant::fromValue(&Players)},
          {"history", QVariant::fromValue(&History)},
          {"actions", QVariant::fromValue(&SharedActions)},
          {"research", QVariant::fromValue(&Research)},
          {"rounds", QVariant::fromValue(&Rounds)},
          {"planet", QVariant::fromValue(&PlanetDetail)},
          {"largePanels", LargePanels()}}},
        {SceneLayer::Screens,
         "Ulvar.Game",
         "RoundButtons",
         {{"frame", QVariant::fromValue(&Frame)}, {"manager", QVariant::fromValue(&Buttons)}}},
        {SceneLayer::Screens,
         "Ulvar.Game",
         "ReplayControls",
         {{"manager", QVariant::fromValue(&Replay)}, {"actionBar", QVariant::fromValue(&Bar)}}},
        PanelPart("NextGameButton", NextGame),
        PanelPart("FactionSelector", FactionChoice),
        PanelPart("FactionBoard", FactionBoard),
        PanelPart("FactionBidPanel", FactionBids),
        PanelPart("FederationsPanel", Federations),
        PanelPart("ResearchBoard", Research),
        PanelPart("RoundsPanel", Rounds),
        PanelPart("ScenarioInfo", Scenario),
        {SceneLayer::Panels,
         "Ulvar.Game",
         "ScoringBoard",
         {{"manager", QVariant::fromValue(&Scores)}, {"buttons", QVariant::fromValue(&Buttons)}}},
        PanelPart("ActionsPanel", SharedActions),
        // The frame also surrounds the large panels, because moves are planned there, too.
        {SceneLayer::Panels,
         "Ulvar.Game",
         "PlanningFrame",
         {{"manager", QVariant::fromValue(&Planning)}, {"history", QVariant::fromValue(&History)}}},
        // On phones the only room for the next three panels is in front of the others.
        PanelPart("ChatPanel", Chat),
        PanelPart("NotesPanel", Notes),
        {SceneLayer::Panels,
         "Ulvar.Game",
         "HistoryPanel",
         {{"manager", QVariant::fromValue(&History)}, {"actionBar", QVariant::fromValue(&Bar)}}},
        PanelPart("ExchangePanel", Exchange),
        PanelPart("ChargePowerPanel", ChargePower),
        PanelPart("PowerOrderPanel", PowerOrder),
        PanelPart("TerranResourcePanel", TerranResources),
        PanelPart("BonusResourcePanel", Bonus),
        PanelPart("DialogPanel", Dialog),
        PanelPart("ChallengeCompletePanel", ChallengeComplete),
        PanelPart("HexMenu", HexMenu),
        PanelPart("Banner", Announcements),
        PanelPart("InfoLabels", Labels),
        PanelPart("InGameMenu", *Screen.Menu()),
    };
}

}  // namespace ulvar
