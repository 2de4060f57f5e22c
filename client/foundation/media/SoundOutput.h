#pragma once

#include "client/foundation/media/Sound.h"

namespace ulvar {

/// The place where sounds are played: the speakers, or a test that checks them.
class SoundOutput {
public:
    virtual ~SoundOutput() = default;

    /// Plays a sound from its beginning. If it is playing already, it starts again.
    virtual void Start(const Sound& sound, double volume) = 0;
    virtual void Stop(const QString& name) = 0;
    virtual void SetVolume(const QString& name, double volume) = 0;
    virtual void SetMasterVolume(double volume) = 0;
    virtual void SetPaused(bool paused) = 0;
};

}  // namespace ulvar
