#pragma once

#include "client/core/ParameterHolder.h"
#include "client/ports/Port.h"

#include <functional>

namespace ulvar::ports {

class OptionsManager : public Port<OptionsManager> {
public:
    /// The factor by which the duration of animations is multiplied: 1.5, 1, 0.6667, 0.5 or 0.01.
    virtual double CurrentAnimationSpeedMultiplier() const { return 1; }
    /// Whether hidden panels stay in memory, so that they open faster.
    virtual bool FastPanelSwitchingMode() const { return true; }
    virtual bool IsAutoConfirm() const { return false; }
    virtual void ToggleAutoConfirm(bool on) {}

    /// Sets the speed of animations: 0 is slow, 1 medium, 2 fast, and 3 is for ranked games with short turns. -1
    /// returns to the speed that the user has chosen.
    virtual void SetSpeed(int speed) {}
    /// Whether nearly all animations are skipped, whatever the other options say. For testers.
    virtual bool SuperFastPlayMode() const { return false; }
    virtual void SetSuperFastPlayMode(bool on) {}
    virtual void ToggleMusic(bool on) {}
    virtual void ToggleSoundFX(bool on) {}
    /// Leaves full screen for a small window. It is for a user who can't see the options.
    virtual void ResetResolution() {}
    virtual void SendBugReport() {}
    /// Marks the button for bug reports, because an error has happened, until the user has pressed it.
    virtual void PointAtBugReport() {}
};

/// A question that only an adult can answer.
class ParentalGateManager : public Port<ParentalGateManager> {
public:
    /// Runs `pass` at once: this edition asks nothing before it opens a web page or signs in.
    static void ShowIfNecessary(const std::function<void()>& pass) { pass(); }
    virtual void RevokePermission() {}
};

class AccountManagementManager : public Port<AccountManagementManager> {
public:
    virtual void Show() {}
};

/// A lock before pages that children should not open alone.
class ParentalLockManager : public Port<ParentalLockManager> {
public:
    /// Runs `pass` behind the lock if this edition has one and it is on; otherwise at once.
    static void InitIfOn(const std::function<void()>& pass) {
        const bool isOn = ParameterHolder::UseParentalLock && ParameterHolder::ParentalLockOn;
        isOn ? Instance().Init(pass) : pass();
    }
    virtual void Init(const std::function<void()>& pass) { pass(); }
};

}  // namespace ulvar::ports
