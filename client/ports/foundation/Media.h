#pragma once

#include "client/ports/Port.h"

#include <QString>

namespace ulvar::ports {

/// All music and sounds, by name. An unknown name is logged, and nothing is heard.
class SoundManager : public Port<SoundManager> {
public:
    virtual void Play(const QString& name) {}
    /// Plays the sound, unless it is playing already.
    virtual void PlayIfDone(const QString& name) {}
    /// Fades the sound out.
    virtual void Stop(const QString& name) {}
    virtual void StopAllSounds() {}
    /// Sets the volume of all music and sounds together, from 0 to 1.
    virtual void SetMasterVolume(double volume) {}

    /// Plays a track, and after it the track `next`. The track that played before fades out or, with
    /// `continueInBackground`, goes on quietly.
    virtual void StartPlayingGameMusic(const QString& name, const QString& next, bool continueInBackground) {}
    /// Plays a track that fits the game on screen: that of the player's home planet.
    virtual void StartPlayingGameMusic() {}
    virtual void StopPlayingGameMusic() {}
    /// Starts or ends the music of the credits.
    virtual void ToggleCreditsSound(bool on) {}

    /// Music and sound effects, as the user has switched them on or off.
    virtual bool PlayMusic() const { return true; }
    virtual void TogglePlayMusic(bool on) {}
    virtual bool PlaySoundFX() const { return true; }
    virtual void TogglePlaySoundFX(bool on) {}
};

}  // namespace ulvar::ports
