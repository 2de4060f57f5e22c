#pragma once

#include "client/foundation/core/Manager.h"
#include "client/ports/GameScreen.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The menu over a game: the ways out, and the settings that matter while one plays.
class InGameMenuManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game screen has it")
    Q_PROPERTY(bool shown READ Shown NOTIFY changed)
    Q_PROPERTY(bool music READ Music NOTIFY changed)
    Q_PROPERTY(bool sounds READ Sounds NOTIFY changed)
    Q_PROPERTY(bool autoConfirm READ AutoConfirm NOTIFY changed)
    Q_PROPERTY(bool tiltedBoard READ TiltedBoard NOTIFY changed)
    Q_PROPERTY(bool retroLook READ RetroLook NOTIFY changed)

public:
    explicit InGameMenuManager(ports::MainGameScreenManager& screen) : screen_(screen) {}

    bool Shown() const { return shown_; }
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }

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

    Q_INVOKABLE void close() { screen_.ToMenuView(); }
    Q_INVOKABLE void leave() { screen_.ToRunningGamesClicked(); }
    Q_INVOKABLE void surrender() { screen_.SurrenderClicked(); }
    Q_INVOKABLE void playRanked();
    Q_INVOKABLE void reportBug();

Q_SIGNALS:
    void changed();

private:
    void SetShown(bool shown);

    ports::MainGameScreenManager& screen_;
    bool shown_ = false;
};

}  // namespace ulvar
