/*
 * Clears the surroundings of the board, gives them a game to show, and switches the look of the
 * buildings. The functions keep no state of their own, as everything lives in the managers they
 * call. A panel that shows something of the game therefore has to be added to Reset, LinkToGame or
 * both.
 */
#include "client/game/screen/GamePanels.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/ports/board/Board.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/End.h"
#include "client/ports/game/Federation.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/stage/Scene.h"

namespace ulvar {

// GameHolder must have a current game when this runs, because its phase is read below without a
// check.
void GamePanels::Reset() {
    ports::PlayerInfoManager::Instance().Reset();
    ports::GamePanelManager::Instance().HideAll();
    ports::GamePanelManager::Instance().ResetAll();
    // This withdraws the offer of a next game, which was made for the game on screen before. It
    // appears again after a later UpdateData.
    ports::GoToNextGameManager::Instance().Init();

    ports::ActionsDropdownViewManager::Instance().Hide();
    ports::ActionsListViewManager::Instance().Hide();
    ports::ActionIndicatorManager::Instance().Hide(false);
    ports::CommitButton::Instance().Deactivate();
    ports::Bar().ClearActions();
    // At the beginning the bar says that the game is being set up, because computers may choose first.
    const bool isBeginning = GameHolder::Instance().CurrentGame().Data->GamePhase < GamePhase::IncomePhase;
    // From IncomePhase on the text is empty, so no call from the last game remains in the bar.
    ports::CallToActionManager::Instance().SetCallToAction(
        isBeginning ? Translate("CallToAction/SettingUp") : QString(), true);
    ports::Board().Reset();
}

void GamePanels::LinkToGame(const GamePtr& game) {
    ports::Board().LinkToGame(game);
    ports::Board().ClearActionsAndHighlights();
    ports::ScoringBoardPanelManager::Instance().LinkToGame(game);
    ports::PlayerInfoManager::Instance().LinkToGame(game);
    ports::HistoryPanelManager::Instance().LinkToGame(game);
    ports::FederationsPanelManager::Instance().LinkToGame(game);
}

void GamePanels::SetRetroLook(bool retro) {
    ports::Board().SetOriginalStructures(retro);
    ports::FederationsPanelManager::Instance().FederationsMap().SetOriginalStructures(retro);
    // The boards switch even if there is no scene yet. The property is found by its name at run
    // time, so renaming it in the theme breaks this line without a compile error.
    if (Scene* scene = Scene::InstanceOrNull()) scene->Theme().setProperty("oldBuildings", retro);
}

}  // namespace ulvar
