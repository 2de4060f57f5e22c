/*
 * Joins the page of options in QML to the rest of the game. The page reads its values through the
 * properties and changes them through the invokable methods, several of which just forward to the
 * overrides offered to other code, so both routes have the same effect. One signal, `changed`,
 * serves all the properties that can vary, so a single emit makes the page read them again.
 * Properties marked CONSTANT have no such signal and must stay the same while the page exists.
 */
#pragma once

#include "client/core/Options.h"
#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Options.h"
#include "client/ports/menu/Start.h"

#include <QStringList>

namespace ulvar {

/// The page of options. Every change works at once, and is kept for the next start.
class OptionsManager : public Manager, public ports::OptionsManager, public ports::OptionsPage {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(bool music READ Music NOTIFY changed)
    Q_PROPERTY(bool sounds READ Sounds NOTIFY changed)
    Q_PROPERTY(int volume READ VolumeStep NOTIFY changed)
    Q_PROPERTY(int speed READ SpeedStep NOTIFY changed)
    Q_PROPERTY(bool autoConfirm READ IsAutoConfirm NOTIFY changed)
    Q_PROPERTY(bool fastPanels READ FastPanelSwitchingMode NOTIFY changed)
    Q_PROPERTY(bool fineGraphics READ IsHD NOTIFY changed)
    Q_PROPERTY(bool canEnlargeControls READ CanEnlargeControls CONSTANT)
    Q_PROPERTY(bool canChangeWindow READ CanChangeWindow CONSTANT)
    Q_PROPERTY(bool fullScreen READ IsFullScreen NOTIFY changed)
    Q_PROPERTY(QStringList resolutions READ Resolutions NOTIFY changed)
    Q_PROPERTY(int resolution READ Resolution NOTIFY changed)
    Q_PROPERTY(QStringList languages READ Languages CONSTANT)
    Q_PROPERTY(QString language READ Language NOTIFY changed)
    Q_PROPERTY(bool canReport READ CanReport CONSTANT)
    Q_PROPERTY(bool problemHappened READ HasProblemHappened NOTIFY changed)
    Q_PROPERTY(bool canSignIn READ CanSignIn NOTIFY changed)

public:
    /// The highest of the volume's steps.
    static constexpr int LoudestStep = 20;

    /// Applies the options that the user has chosen before.
    OptionsManager();

    Tweener* Page() override { return &tweener_; }
    // The values may have changed elsewhere while the page was closed, so it reads them afresh.
    void Open() override { Q_EMIT changed(); }

    // Despite the name this is a length: at step 3 it returns 0.5, and animations take half the
    // usual time.
    double CurrentAnimationSpeedMultiplier() const override { return animationLength_; }
    // Applies a step without storing it; -1 applies the stored one.
    void SetSpeed(int speed) override;
    bool SuperFastPlayMode() const override { return isSuperFast_; }
    void SetSuperFastPlayMode(bool on) override;
    bool FastPanelSwitchingMode() const override;
    bool IsAutoConfirm() const override;
    void ToggleAutoConfirm(bool on) override;
    void ToggleMusic(bool on) override;
    void ToggleSoundFX(bool on) override;
    void ResetResolution() override;
    void SendBugReport() override;
    void PointAtBugReport() override;

    Q_INVOKABLE void switchMusic(bool on) { ToggleMusic(on); }
    Q_INVOKABLE void switchSounds(bool on) { ToggleSoundFX(on); }
    // Takes steps from 0 to `LoudestStep`; others are moved to the nearer end.
    Q_INVOKABLE void setVolume(int step);
    Q_INVOKABLE void chooseSpeed(int step);
    Q_INVOKABLE void switchAutoConfirm(bool on) { ToggleAutoConfirm(on); }
    Q_INVOKABLE void switchFastPanels(bool on);
    Q_INVOKABLE void switchFineGraphics(bool on);
    Q_INVOKABLE void switchLargeControls(bool on);
    Q_INVOKABLE void switchFullScreen(bool on);
    // The index is a place in `Resolutions`.
    Q_INVOKABLE void chooseResolution(int index);
    Q_INVOKABLE void chooseLanguage(const QString& language);
    Q_INVOKABLE void reportProblem() { SendBugReport(); }
    Q_INVOKABLE void signIn();
    Q_INVOKABLE void showLicence();
    Q_INVOKABLE void showPrivacy();

private:
    bool Music() const;
    bool Sounds() const;
    // Worked out from the stored fraction, so 0.5 gives 10.
    int VolumeStep() const;
    // The stored step, which the super fast mode doesn't alter.
    int SpeedStep() const;
    static bool CanEnlargeControls();
    static bool CanChangeWindow();
    bool IsHD() const;
    bool IsFullScreen() const;
    QStringList Resolutions() const;
    // -1 without a window.
    int Resolution() const;
    static QStringList Languages();
    QString Language() const;
    static bool CanReport() { return HasPlatform(); }
    bool HasProblemHappened() const { return hasProblemHappened_; }
    static bool CanSignIn();

    Tweener tweener_;
    // Set by `SetSpeed` from its table, already during construction.
    double animationLength_ = 1;
    // Not stored, so the mode is off at each start.
    bool isSuperFast_ = false;
    /// Whether there was an error that the user is asked to report.
    bool hasProblemHappened_ = false;
};

}  // namespace ulvar
