#pragma once

#include "client/ports/Port.h"

#include <QString>

namespace ulvar::ports {

/// All music and sounds, by name. A name that nobody knows is logged and stays silent.
class SoundManager : public Port<SoundManager> {
public:
    virtual void Play(const QString& name) {}
    /// Unless it plays already.
    virtual void PlayIfDone(const QString& name) {}
    /// Fades it out.
    virtual void Stop(const QString& name) {}
    virtual void StopAllSounds() {}
    /// Of everything together, from 0 to 1.
    virtual void SetMasterVolume(double volume) {}

    /// The track plays now, and `next` when it has ended. The one that played before fades out, or goes on quietly in
    /// the background.
    virtual void StartPlayingGameMusic(const QString& name, const QString& next, bool continueInBackground) {}
    /// What fits the game on screen: the home planet of whoever watches.
    virtual void StartPlayingGameMusic() {}
    virtual void StopPlayingGameMusic() {}
    /// The credits have music of their own.
    virtual void ToggleCreditsSound(bool on) {}

    /// What the user has switched on.
    virtual bool PlayMusic() const { return true; }
    virtual void TogglePlayMusic(bool on) {}
    virtual bool PlaySoundFX() const { return true; }
    virtual void TogglePlaySoundFX(bool on) {}
};

}  // namespace ulvar::ports
