/*
 * Holds the managers of a game by value, so that they are made and destroyed together with the
 * room. Only the board comes from outside. Parts passes most of the members on to QML as plain
 * pointers, while Panels, Commit, Actions, Payment, Indicator and Keys don't appear there. Members
 * are made from top to bottom and destroyed from bottom to top, so one that needs another has to
 * stand below it.
 */
#pragma once

#include "client/board/MapViewController.h"
#include "client/game/actions/ActionsDropdownViewManager.h"
#include "client/game/actions/ActionsListViewManager.h"
#include "client/game/actions/PQSActionsPanelManager.h"
#include "client/game/actions/PlanetDetailPanelManager.h"
#include "client/game/chat/GameChatManager.h"
#include "client/game/chat/NotesPanelManager.h"
#include "client/game/decisions/BonusResourcePanelManager.h"
#include "client/game/decisions/ChallengeCompletePanelManager.h"
#include "client/game/decisions/ChargePowerPanelManager.h"
#include "client/game/decisions/DialogPanelManager.h"
#include "client/game/decisions/ExchangePanelManager.h"
#include "client/game/decisions/PaymentPanelManager.h"
#include "client/game/decisions/PowerOrderPanelManager.h"
#include "client/game/decisions/TerranResourcePanelManager.h"
#include "client/game/end/ScoringBoardPanelManager.h"
#include "client/game/factions/FactionBidPanelManager.h"
#include "client/game/factions/FactionBoardPanelManager.h"
#include "client/game/factions/FactionSelectorManager.h"
#include "client/game/federation/FederationsPanelManager.h"
#include "client/game/history/HistoryPanelManager.h"
#include "client/game/history/ReplayManager.h"
#include "client/game/panels/ActionBarManager.h"
#include "client/game/panels/CommitButton.h"
#include "client/game/panels/GamePanelManager.h"
#include "client/game/panels/GameTabsManager.h"
#include "client/game/planning/PlanningModeManager.h"
#include "client/game/players/PlayerInfoManager.h"
#include "client/game/research/ResearchBoardPanelManager.h"
#include "client/game/rounds/RoundInfoPanelManager.h"
#include "client/game/rounds/ScenarioInfoManager.h"
#include "client/game/screen/ActionIndicator.h"
#include "client/game/screen/Banners.h"
#include "client/game/screen/BoardButtons.h"
#include "client/game/screen/GoToNextGameManager.h"
#include "client/game/screen/InfoLayer.h"
#include "client/game/screen/MainGameScreenManager.h"
#include "client/game/screen/Shortcuts.h"
#include "client/game/screen/TurnTimer.h"
#include "client/stage/Scene.h"

namespace ulvar {

/// The screen on which games are played. `GameScreen.qml` draws what is always there; each panel is its own part.
struct GameRoom {
    // The board must live at least as long as the room, which keeps a reference to it and also
    // gives it to Screen.
    explicit GameRoom(MapViewController& board);
    ~GameRoom();

    /// Fades the game screen in and out.
    Tweener Frame;
    // Not owned: the board stays when the room is destroyed.
    MapViewController& Board;

    GamePanelManager Panels;
    CommitButton Commit;
    // Shared by three elements: GameScreen knows it as `bar`, ReplayControls and HistoryPanel as
    // `actionBar`.
    ActionBarManager Bar;
    GameTabsManager Tabs;

    // The players, and what has happened
    PlayerInfoManager Players;
    // GameScreen and PlanningFrame get this as `history`, and HistoryPanel gets it as its
    // `manager`.
    HistoryPanelManager History;
    ReplayManager Replay;
    FactionSelectorManager FactionChoice;
    FactionBoardPanelManager FactionBoard;
    FactionBidPanelManager FactionBids;

    PlanningModeManager Planning;

    GameChatManager Chat;
    NotesPanelManager Notes;

    // The actions of a turn
    ActionsListViewManager Actions;
    ActionsDropdownViewManager HexMenu;
    PlanetDetailPanelManager PlanetDetail;
    // This is what GameScreen receives as `actions`, and ActionsPanel as `manager`. The member
    // called Actions goes to neither.
    PQSActionsPanelManager SharedActions;
    PaymentPanelManager Payment;
    ExchangePanelManager Exchange;

    // The questions of the rules
    DialogPanelManager Dialog;
    ChargePowerPanelManager ChargePower;
    PowerOrderPanelManager PowerOrder;
    TerranResourcePanelManager TerranResources;
    BonusResourcePanelManager Bonus;
    ChallengeCompletePanelManager ChallengeComplete;

    // Panels with information
    ResearchBoardPanelManager Research;
    RoundInfoPanelManager Rounds;
    ScenarioInfoManager Scenario;
    ScoringBoardPanelManager Scores;
    FederationsPanelManager Federations;

    // QML doesn't get this manager itself from Parts, only the menu that it returns from Menu().
    MainGameScreenManager Screen;
    GoToNextGameManager NextGame;
    BoardButtons Buttons;
    Banners Announcements;
    TurnTimer Timer;
    ActionIndicator Indicator;
    // Takes Frame and Bar, so it has to be declared below both of them.
    Shortcuts Keys{Frame, Bar};
    InfoLayer Labels;

    // Builds a new list at each call. The room must stay where it is while elements made from the
    // list exist.
    std::vector<ScenePart> Parts();
};

}  // namespace ulvar
