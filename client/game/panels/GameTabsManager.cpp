/*
 * Answers taps on the tabs and buttons around the board. Most tabs take the same path: ask the
 * lesson, make room, toggle the panel, tell the lesson. The scenario and the notes have no step in
 * the lessons and are shut during a tutorial. Undo depends on a flag that other code sets, on the
 * lesson and on the screen.
 */
#include "client/game/panels/GameTabsManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/display/Advice.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/End.h"
#include "client/ports/game/Federation.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Research.h"
#include "client/ports/game/Rounds.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

namespace {

// A refused tap changes nothing and isn't reported. The report comes last, so whatever it sets off
// finds the panel already toggled. Closing a panel by its tab counts as the step just as opening
// it does.
void ToggleIfAllowed(Step step, ports::GamePanel& panel) {
    if (!ports::Lessons().Allows(step)) return;
    MakeRoomForNext();
    panel.Toggle();
    ports::Lessons().Happened(step);
}

}  // namespace

void GameTabsManager::OnRoundTabClicked() {
    ToggleIfAllowed(Step::RoundPanel, ports::RoundInfoPanelManager::Instance());
}
void GameTabsManager::OnResearchTabClicked() {
    ToggleIfAllowed(Step::ResearchPanel, ports::ResearchBoardPanelManager::Instance());
}
void GameTabsManager::OnFederationsTabClicked() {
    ToggleIfAllowed(Step::FederationsPanel, ports::FederationsPanelManager::Instance());
}
void GameTabsManager::OnActionsTabClicked() {
    ToggleIfAllowed(Step::ActionsPanel, ports::PQSActionsPanelManager::Instance());
}
void GameTabsManager::OnExchangTabClicked() {
    ToggleIfAllowed(Step::ExchangePanel, ports::ExchangePanelManager::Instance());
}
void GameTabsManager::OnScoringTabClicked() {
    ToggleIfAllowed(Step::ScoringPanel, ports::ScoringBoardPanelManager::Instance());
}
void GameTabsManager::OnHistoryTabClicked() {
    ToggleIfAllowed(Step::HistoryPanel, ports::HistoryPanelManager::Instance());
}

// The labels are no panel, so this repeats the lesson's part of `ToggleIfAllowed` and makes no
// room.
void GameTabsManager::OnInfoLayerClicked() {
    if (!ports::Lessons().Allows(Step::InfoLayer)) return;
    ports::InfoLayer::Instance().Toggle();
    ports::Lessons().Happened(Step::InfoLayer);
}

void GameTabsManager::OnScenarioClicked() {
    if (ports::Lessons().InTutorial()) return;
    MakeRoomForNext();
    ports::ScenarioInfoManager::Instance().Toggle();
}

void GameTabsManager::OnNotesTabClicked() {
    if (!HasNotes()) return;
    MakeRoomForNext();
    ports::NotesPanelManager::Instance().Toggle();
}

// The test for a game comes first because the last condition reads from it. Without a game the
// answer is false.
bool GameTabsManager::HasNotes() const {
    const GameData* game = GameHolder::CurrentGameOrNull();
    return game && !ports::Lessons().InTutorial() && game->Data->MetaGameInfos.GameType != GameType::Replay;
}

// The lesson's answer isn't stored. Once the lesson allows the step again, the flag counts as it
// was last set.
bool GameTabsManager::IsUndoEnabled() const { return undoEnabled_ && ports::Lessons().Allows(Step::Undo); }

void GameTabsManager::SetUndoEnabled(bool enabled) {
    undoEnabled_ = enabled;
    ports::Bar().Redraw();
}

void GameTabsManager::OnUndoClicked() {
    ports::MainGameScreenManager& screen = ports::GameScreen();
    // Asks everything again, because a key can lead here as well as the button. If the screen has
    // nothing to undo, the lesson hears nothing.
    if (!IsUndoEnabled() || !screen.CanUndo()) return;
    screen.OnUndoClicked();
    ports::Lessons().Happened(Step::Undo);
}

}  // namespace ulvar
