#pragma once

#include "client/core/ParameterHolder.h"
#include "client/ports/Port.h"

#include <functional>

namespace ulvar::ports {

class OptionsManager : public Port<OptionsManager> {
public:
    /// The length of animations: 1.5, 1, 0.6667, 0.5 or 0.01.
    virtual double CurrentAnimationSpeedMultiplier() const { return 1; }
    /// Hidden panels stay in memory, so that they open faster.
    virtual bool FastPanelSwitchingMode() const { return true; }
    virtual bool IsAutoConfirm() const { return false; }
    virtual void ToggleAutoConfirm(bool on) {}
    virtual bool IsHD() const { return false; }

    /// -1 goes back to what the user has chosen; 0 to 2 are slow, medium and fast; 3 is for ranked games with short
    /// turns.
    virtual void SetSpeed(int speed) {}
    /// For testers: hardly anything that moves takes time, whatever else is set.
    virtual bool SuperFastPlayMode() const { return false; }
    virtual void SetSuperFastPlayMode(bool on) {}
    virtual void ToggleMusic(bool on) {}
    virtual void ToggleSoundFX(bool on) {}
    /// Leaves full screen for a small window, when nothing else helps.
    virtual void ResetResolution() {}
    virtual void SendBugReport() {}
    /// Something went wrong: the button for it stands out until people have used it.
    virtual void PointAtBugReport() {}
};

/// Asks for a grown-up.
class ParentalGateManager : public Port<ParentalGateManager> {
public:
    /// For what leaves the program or signs in. This edition doesn't ask before it.
    static void ShowIfNecessary(const std::function<void()>& pass) { pass(); }
    virtual void Show(const std::function<void()>& pass) { pass(); }
    virtual void RevokePermission() {}
};

/// What people can do with their account.
class AccountManagementManager : public Port<AccountManagementManager> {
public:
    virtual void Show() {}
};

/// Stands before what children should not open alone.
class ParentalLockManager : public Port<ParentalLockManager> {
public:
    /// For what is locked in some editions only.
    static void InitIfOn(const std::function<void()>& pass) {
        const bool isOn = ParameterHolder::UseParentalLock && ParameterHolder::ParentalLockOn;
        isOn ? Instance().Init(pass) : pass();
    }
    virtual void Init(const std::function<void()>& pass) { pass(); }
};

}  // namespace ulvar::ports
