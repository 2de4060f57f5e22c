#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/OnlineGames.h"

namespace ulvar {

/// How far the game on screen has come.
enum class GameStage {
    None,
    /// It comes, and what the others have done meanwhile is shown. Questions and answers wait.
    Loading,
    Playing,
    /// It goes. Whatever still moves ends at once, and nobody is brought back.
    Leaving,
};

}  // namespace ulvar

namespace ulvar::ports {

/// The screen on which a game is played.
class MainGameScreenManager : public Port<MainGameScreenManager> {
public:
    /// The main board view; the history panel has the other.
    virtual MapViewController& Map() { return nobodysMap_; }
    /// Redraws the board, the close-up of a hex and, when it is next shown, the history panel.
    virtual void UpdateMaps() {}

    virtual GameStage Stage() const { return GameStage::None; }
    bool Reloading() const { return Stage() == GameStage::Loading; }
    bool SkipAnimations() const { return Stage() == GameStage::Leaving; }

    // The way in: whoever puts a game on the screen calls these, in this order.
    /// The current game comes, unless people are leaving.
    virtual void BeginLoading() {}
    /// Shows the current game on all boards and panels. Ends in the next frame.
    virtual Promise<> InitGameScreen() { return Resolved(); }
    virtual void BeginPlaying() {}

    // The way out
    virtual void BeginLeaving() {}
    /// Takes the game off the screen, behind the curtain, with everything that belongs to it.
    virtual Promise<> PutAway() { return Resolved(); }
    /// The same, and then the menu comes, or the list of running games.
    virtual void EndGame(bool toRunning, MenuTab tab) {}

    /// Payments, warnings and help are confirmed without asking.
    virtual bool AutoConfirm() const { return false; }
    /// Buildings and icons have their old-style form.
    virtual bool RetroLook() const { return false; }
    virtual void SetRetroLook(bool retro) {}

    /// The undo copy, or nothing.
    virtual GamePtr LastStadium() const { return nullptr; }
    virtual void SetResetPoint(bool allowUndo) {}
    virtual bool CanUndo() const { return false; }
    virtual void OnUndoClicked() {}

    virtual Promise<> UpdateHUDInfos(const GamePtr& game) { return Resolved(); }
    /// Asks the pending decision once more.
    virtual void LoadInteraction(const GamePtr& game) {}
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

    /// Guests and computers have none.
    virtual bool HasProfile(int seat) const { return false; }
    /// The small profile of the person at a seat.
    /// Over the chat it stays when a friend was asked or removed.
    virtual void ShowSmallProfile(int seat, bool overChat = false) {}
    /// Every way out of a game that people take: whoever has begun a turn or a plan is asked first, and then goes.
    /// Only failures go past it.
    virtual void Leave(std::function<void()> go) { go(); }
    virtual void ToMainMenuClicked() {}
    virtual void ToRunningGamesClicked() {}
    /// To another open game, or from a plan back to its own.
    virtual void ToGameClicked(const Guid& gameId) {}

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
