#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/OnlineGames.h"

namespace ulvar::ports {

/// The screen on which a game is played.
class MainGameScreenManager : public Port<MainGameScreenManager> {
public:
    /// The main board view; the history panel has the other.
    virtual MapViewController& Map() { return nobodysMap_; }
    /// Redraws the board, the close-up of a hex and, when it is next shown, the history panel.
    virtual void UpdateMaps() {}

    /// While set, displays end at once; it is set before a game is left or changed.
    bool SkipAnimations = false;
    /// A game is being loaded into the screen: questions and answers wait.
    bool Reloading = false;
    bool InTutorial = false;

    /// Payments, warnings and help are confirmed without asking.
    virtual bool AutoConfirm() const { return false; }
    /// Buildings and icons have their old-style form.
    virtual bool RetroLook() const { return false; }
    virtual void SetRetroLook(bool retro) {}

    /// The undo copy, or nothing.
    virtual GamePtr LastStadium() const { return nullptr; }
    virtual void SetResetPoint(bool allowUndo, bool resetSetNext) {}
    /// The next decision of the new player sets an undo point.
    bool SetResetPointNext = false;
    virtual bool CanUndo() const { return false; }
    virtual void OnUndoClicked() {}

    /// Puts the current game on the screen. Ends in the next frame.
    virtual Promise<> InitGameScreen(bool tutorial, bool planningMode) { return Resolved(); }
    virtual Promise<> UpdateHUDInfos(const GamePtr& game) { return Resolved(); }
    /// Asks the pending decision once more.
    virtual void LoadInteraction(const GamePtr& game) {}
    virtual void ReloadComplete() {}
    /// Scores the game on screen, if nobody has yet, and shows the ranking.
    virtual void DisplayEndGame() {}
    /// Keeps how a finished online game has changed the players' ratings.
    virtual void UpdateRanking(const std::vector<MatchResult>& eloRanks) {}

    /// Closes the menu and the chat.
    virtual void ToGameView() {}
    /// Opens the menu, or closes it.
    virtual void ToMenuView() {}
    virtual void ToggleChatView() {}
    virtual void ExitMenu() {}

    /// The small profile of the person at a seat.
    /// Over the chat it stays when a friend was asked or removed.
    virtual void ShowSmallProfile(int seat, bool overChat = false) {}
    /// Whoever has begun a turn or a plan is asked before leaving.
    virtual void ToMainMenuClicked() {}
    virtual void ToRunningGamesClicked() {}
    /// The same for those who go to another open game, or from a plan back to its own.
    virtual void ToGameClicked(const Guid& gameId) {}

    /// Leaves the game for the menu or for the list of running games.
    virtual void EndGame(bool toRunning, MenuTab tab) {}
    /// Writes the undo copy of a local game, unless a tutorial or a reload runs.
    virtual void SaveLocalGame() {}
    virtual void SaveGameCopy() {}
    virtual void SaveJsonOfGame() {}
    virtual void SurrenderClicked() {}

private:
    MapViewController nobodysMap_;
};

/// Shows which action an opponent takes.
class ActionIndicatorManager : public Port<ActionIndicatorManager> {
public:
    virtual void Hide(bool delay) {}
    /// Looks through the queued displays for the next action of a player who is not local.
    virtual void LookAhead() {}
};

/// How much time an online game leaves the player whom it waits for.
class TurnTimer : public Port<TurnTimer> {
public:
    /// Without a line nobody here knows who is awaited by now. Other games need none.
    virtual bool IsConnected() const { return true; }
    /// Somebody else has let the time run out.
    virtual bool CanClaimVictory() const { return false; }
    /// Asks first.
    virtual void ClaimVictory() {}
};

/// The button that leads to another game in which the user is awaited.
class GoToNextGameManager : public Port<GoToNextGameManager> {
public:
    virtual void Init() {}
    /// Asks the platform which game comes next.
    virtual void UpdateData() {}
    /// Shows or hides the button by what is known.
    virtual void UpdateHUD() {}
};

}  // namespace ulvar::ports
