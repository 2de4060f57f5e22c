#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/display/Advice.h"
#include "client/commands/display/Awaited.h"
#include "client/commands/display/GameMusic.h"
#include "client/commands/display/Redraw.h"
#include "client/core/Texts.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/End.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/tutorial/Tutorial.h"

/// Shows the course of the game: turns, rounds and the end.
namespace ulvar {

using namespace display;

Promise<> DisplayStartTutorialCommand::Execute() { return ports::Lessons().StartTutorial(TutorialIndex); }

Promise<> DisplayPlayerChoseFactionCommand::Execute() {
    const GameData& game = GameHolder::Instance().CurrentGame();
    // In a scenario the faction decides what lies on the board.
    const bool changesBoard = game.Data->CurrentChallenge != ChallengeType::NONE;
    if (changesBoard && Contains(game.LocalPlayers, PlayerId)) Maps();
    Redraw({Strips});
    ports::SoundManager::Instance().StartPlayingGameMusic();
    return Resolved();
}

Promise<> DisplayRoundStartCommand::Execute() {
    return ports::Lessons().WaitForIncomePhaseBlock().Then([this] {
        ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/Income"), true);
        Redraw();
        return ports::UlvarOverlaysManager::Instance().AnimateNewRound(RoundIndex);
    });
}

Promise<> DisplayChangeCurrentPlayerCommand::Execute() {
    const GameData& game = GameHolder::Instance().CurrentGame();
    ports::PlayerInfoManager& strips = ports::PlayerInfoManager::Instance();
    MessageManager::Instance().IsTurnNew = true;
    if (Contains(game.LocalPlayers, NewId)) strips.SetHomePlanet(game.Data->Players[NewId].HomePlanet);
    strips.UpdatePlayerSeatOrder(NewId);
    ports::GoToNextGameManager::Instance().UpdateHUD();
    return Redraw();
}

Promise<> DisplayPlayerTurnEndedCommand::Execute() {
    const bool areOthersBidding =
        GameHolder::Instance().CurrentGame().Data->GamePhase == GamePhase::FactionAuctionPhase;
    if (areOthersBidding) SayWhoIsAwaited("CallToAction/WaitForOpponent");
    return Redraw({Strips});
}

Promise<> DisplayAITakeoverCommand::Execute() { return Redraw({Strips}); }

namespace {

/// Closes the panels, questions and offers of the turn, because the game is over. That answers no question. The screen
/// returns from an earlier moment to the result.
void CloseTurn() {
    using enum ports::GamePanelManager::Group;
    ports::GamePanelManager& panels = ports::GamePanelManager::Instance();
    if (ports::HistoryPanelManager::Instance().Moment()) panels.HideAll(History);
    CloseHelp();
    panels.HideAll(Side);
    panels.HideAll(Dialog);
    ports::ActionsDropdownViewManager::Instance().Hide();
    ports::YesNoActionPanelManager::Instance().Hide();
    panels.AnyActionDone();
    ports::EndQuestion();
}

/// Shows the game as it has ended. No move can be taken back.
void ShowThatGameIsOver() {
    ports::GameScreen().SetResetPoint(false);
    // Without this an earlier save of the game would stay in the list of running games.
    ports::GameScreen().SaveLocalGame();
    ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/GameOver"), false);
    Redraw({Maps, Strips});
}

}  // namespace

Promise<> DisplayVictoryCommand::Execute() {
    const GamePtr game = GameHolder::Instance().CurrentGame().Data;
    ports::ScoringBoardPanelManager& scores = ports::ScoringBoardPanelManager::Instance();
    CloseTurn();
    scores.SetScoreOrder(ScoreOrder);
    scores.Show();
    ShowThatGameIsOver();
    PlayMusicOf(game->Players[ScoreOrder.at(0)], *game);
    ports::RewardsManager::Instance().ProcessGame(game, false);
    return Resolved();
}

Promise<> DisplayChallengeResultCommand::Execute() {
    CloseTurn();
    ports::ChallengeCompletePanelManager& result = ports::ChallengeCompletePanelManager::Instance();
    result.Init(CurrentChallenge, Success);
    result.Show();
    ShowThatGameIsOver();
    return Resolved();
}

// These reports need no display of their own, because the next redraw shows what has changed.

Promise<> DisplayUnableToGainQICCommand::Execute() { return Resolved(); }
Promise<> DisplayUnableToGainNavigationCommand::Execute() { return Resolved(); }
Promise<> DisplayNewRangeCommand::Execute() { return Resolved(); }
Promise<> DisplayNewTerraformingCostCommand::Execute() { return Resolved(); }
Promise<> DisplayColonizeNewTypeCommand::Execute() { return Resolved(); }
Promise<> DisplayFactionChoiceForAuctionCommand::Execute() { return Resolved(); }
Promise<> DisplayFinalAuctionResultsCommand::Execute() { return Resolved(); }

}  // namespace ulvar
