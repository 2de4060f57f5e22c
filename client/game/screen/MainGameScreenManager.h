#pragma once

#include "client/game/screen/InGameMenuManager.h"
#include "client/game/screen/UndoPoint.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

/// The screen on which games are played. It puts the current game on all boards and panels, asks the pending question,
/// takes moves back, and leaves the game. The boards and panels decide themselves what they show.
class MainGameScreenManager : public Manager, public ports::MainGameScreenManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::InGameMenuManager* menu READ Menu CONSTANT)

public:
    explicit MainGameScreenManager(ports::MapViewController& map);

    ports::MapViewController& Map() override { return map_; }
    InGameMenuManager* Menu() { return &menu_; }
    bool AutoConfirm() const override;

    GameStage Stage() const override { return stage_; }

    // Opening a game
    void BeginLoading() override;
    Promise<> InitGameScreen() override;
    void BeginPlaying() override;
    void UpdateHUDInfos();
    void LoadInteraction(const GamePtr& game) override;

    /// Redraws the boards at the end of the frame, however often this is called.
    void UpdateMaps() override;
    bool RetroLook() const override { return retroLook_; }
    void SetRetroLook(bool retro) override;

    // Taking moves back
    void SetResetPoint(bool allowUndo) override;
    GamePtr LastStadium() const override { return undoPoint_.Copy(); }
    bool CanUndo() const override;
    void OnUndoClicked() override;

    // The menu and the chat, of which only one is open at a time
    /// Closes the menu and the chat, so that the game can be seen.
    void ToGameView();
    void ToMenuView() override;
    void ToggleChatView() override;
    void ExitMenu() { menu_.Hide(); }
    void ShowSmallProfile(int seat, bool overChat) override;

    // The game ends, or the user leaves
    void DisplayEndGame() override;
    void UpdateRanking(const std::vector<MatchResult>& eloRanks) override;
    /// Gives up the game for the player at this device, after asking the user.
    void SurrenderClicked() override;
    Promise<> Leave() override;
    void ToMainMenuClicked() override;
    void ToRunningGamesClicked() override;
    Promise<> ToGameClicked(const Guid& gameId) override;
    bool HasBegunTurn() const override;
    void BeginLeaving() override { stage_ = GameStage::Leaving; }
    Promise<> PutAway() override;
    void EndGame(bool toRunning, MenuTab tab) override;

    // Saving. A local game is saved as it stood at the undo point
    void SaveLocalGame() override;
    void SaveGameCopy() override;
    void SaveJsonOfGame() override;

private:
    Promise<> ReturnToUndoPoint();
    /// The undo point of the local game on screen, or nothing when there is no game to save.
    GamePtr GameToSave() const;
    void SaveMeanwhile();
    void Surrender(const Guid& loser);
    void CloseGame();
    Promise<> NextFrame();

    ports::MapViewController& map_;
    GameStage stage_ = GameStage::None;
    InGameMenuManager menu_{*this};
    UndoPoint undoPoint_;
    bool undoAllowed_ = false;
    bool retroLook_ = false;
    FrameTask redraw_;
};

}  // namespace ulvar
