#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/OnlineGames.h"

namespace ulvar {

/// Whether a game is on the game screen, and whether it can be played.
enum class GameStage {
    None,
    /// The game is being loaded, and moves that others have made meanwhile are shown. Questions and answers wait.
    Loading,
    Playing,
    /// The player is leaving the game. Animations end at once, and an error doesn't bring the game back.
    Leaving,
};

}  // namespace ulvar

namespace ulvar::ports {

class MainGameScreenManager : public Port<MainGameScreenManager> {
public:
    virtual MapViewController& Map() { return nobodysMap_; }
    /// Redraws the board at the end of the frame.
    virtual void UpdateMaps() {}

    virtual GameStage Stage() const { return GameStage::None; }
    bool Reloading() const { return Stage() == GameStage::Loading; }
    bool SkipAnimations() const { return Stage() == GameStage::Leaving; }

    // Loading: the code that puts a game on screen calls these functions in this order.
    /// Begins to load the current game, unless the player is leaving the screen.
    virtual void BeginLoading() {}
    /// Shows the current game on the board and all panels. The promise resolves in the next frame.
    virtual Promise<> InitGameScreen() { return Resolved(); }
    virtual void BeginPlaying() {}

    // Leaving the game
    virtual void BeginLeaving() {}
    /// Closes the game and all its panels behind the curtain.
    virtual Promise<> PutAway() { return Resolved(); }
    /// Closes the game like PutAway, and then opens the main menu at a tab, or its list of running games.
    virtual void EndGame(bool toRunning, MenuTab tab) {}

    /// Whether the option "confirm without asking" is on: payments and warnings are then confirmed at once.
    virtual bool AutoConfirm() const { return false; }
    /// Whether buildings and signs are drawn in their old style.
    virtual bool RetroLook() const { return false; }
    virtual void SetRetroLook(bool retro) {}

    /// The copy of the game to which undo returns; null when there is none.
    virtual GamePtr LastStadium() const { return nullptr; }
    virtual void SetResetPoint(bool allowUndo) {}
    virtual bool CanUndo() const { return false; }
    virtual void OnUndoClicked() {}

    /// Asks the players for their pending decisions once more.
    virtual void LoadInteraction(const GamePtr& game) {}
    /// Ends the game on screen, which counts the final scores, and shows the ranking.
    virtual void DisplayEndGame() {}
    /// Stores in the finished online game how it has changed the players' ratings.
    virtual void UpdateRanking(const std::vector<MatchResult>& eloRanks) {}

    /// Opens the menu of the game screen, or closes it when it is open.
    virtual void ToMenuView() {}
    virtual void ToggleChatView() {}

    /// Opens the small profile of the person at a seat. After the user has sent a friend request or removed the friend,
    /// it shows the user's own profile; `overChat`, when it was opened from the chat, it stays with the person.
    virtual void ShowSmallProfile(int seat, bool overChat = false) {}
    /// Whether a player at this device has begun a turn that isn't over. Such a turn isn't saved, and the platform
    /// doesn't know it.
    virtual bool HasBegunTurn() const { return false; }
    /// Resolves when the game may be left. If the user has begun a turn, a dialog asks first. Every button that leaves a
    /// game uses this function; only errors and a change of account leave without it. Rejected if the user stays.
    virtual Promise<> Leave() { return Resolved(); }
    virtual void ToMainMenuClicked() {}
    virtual void ToRunningGamesClicked() {}
    /// Opens another running game. While the user plans moves for that game, it returns from the plan to the game.
    /// Rejected if the user stays, or if the other game can't be loaded.
    virtual Promise<> ToGameClicked(const Guid& gameId) { return Resolved(); }

    /// Writes the local game to the disk as of the undo point. Lessons are not saved, nor is a game that is loading.
    virtual void SaveLocalGame() {}
    virtual void SaveGameCopy() {}
    virtual void SaveJsonOfGame() {}
    virtual void SurrenderClicked() {}

private:
    MapViewController nobodysMap_;
};
inline MainGameScreenManager& GameScreen() { return MainGameScreenManager::Instance(); }
inline MapViewController& Board() { return GameScreen().Map(); }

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
