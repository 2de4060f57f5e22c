#pragma once

#include "client/core/Options.h"
#include "client/foundation/transitions/Tweener.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Screen.h"

namespace ulvar {

/// The menu over a game: the ways out, and the settings that matter during a game.
class InGameMenuManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game screen has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString wayOut READ WayOut NOTIFY changed)
    Q_PROPERTY(bool hasNotes READ HasNotes NOTIFY changed)
    Q_PROPERTY(bool canSaveCopy READ CanSaveCopy NOTIFY changed)
    Q_PROPERTY(bool canSurrender READ CanSurrender NOTIFY changed)
    Q_PROPERTY(bool canPlayRanked READ CanPlayRanked NOTIFY changed)
    Q_PROPERTY(bool canReport READ CanReport CONSTANT)
    Q_PROPERTY(bool music READ Music NOTIFY changed)
    Q_PROPERTY(bool sounds READ Sounds NOTIFY changed)
    Q_PROPERTY(bool autoConfirm READ AutoConfirm NOTIFY changed)
    Q_PROPERTY(bool tiltedBoard READ TiltedBoard NOTIFY changed)
    Q_PROPERTY(bool retroLook READ RetroLook NOTIFY changed)

public:
    explicit InGameMenuManager(ports::MainGameScreenManager& screen) : screen_(screen) {}

    bool Shown() const { return tweener_.Current() == "Enter"; }
    void Show();
    void Hide() { tweener_.Exit(); }
    Tweener* Panel() { return &tweener_; }

    /// Where the menu leads back to, which is where the user has chosen the game: "RunningGames", "Replays" or
    /// "Chapters".
    static QString WayOut();
    static bool HasNotes() { return ports::GameTabsManager::Instance().HasNotes(); }
    bool CanSaveCopy() const;
    /// Whether the user can give up. This is impossible in a game that is over, in a replay, and on a plan's copy.
    bool CanSurrender() const;
    bool CanPlayRanked() const;
    static bool CanReport() { return HasPlatform(); }

    // The settings are kept elsewhere, and may have changed there since the menu was last open.
    bool Music() const;
    bool Sounds() const;
    bool AutoConfirm() const;
    bool TiltedBoard() const;
    bool RetroLook() const { return screen_.RetroLook(); }

    Q_INVOKABLE void switchMusic(bool on);
    Q_INVOKABLE void switchSounds(bool on);
    Q_INVOKABLE void switchAutoConfirm(bool on);
    Q_INVOKABLE void tiltBoard(bool on);
    Q_INVOKABLE void switchRetroLook(bool on);

    Q_INVOKABLE void openNotes();
    Q_INVOKABLE void saveCopy() { screen_.SaveGameCopy(); }
    Q_INVOKABLE void close() {
        if (Shown()) screen_.ToMenuView();
    }
    Q_INVOKABLE void leave();
    Q_INVOKABLE void surrender() { screen_.SurrenderClicked(); }
    Q_INVOKABLE void playRanked();
    Q_INVOKABLE void reportBug();

private:
    ports::MainGameScreenManager& screen_;
    Tweener tweener_;
};

}  // namespace ulvar
