#pragma once

#include "client/foundation/media/Sound.h"

namespace ulvar {

/// Where sounds come out: the speakers, or a test that listens.
class SoundOutput {
public:
    virtual ~SoundOutput() = default;

    /// From its beginning, in place of itself if it sounds already.
    virtual void Start(const Sound& sound, double volume) = 0;
    virtual void Stop(const QString& name) = 0;
    virtual void SetVolume(const QString& name, double volume) = 0;
    /// Of everything together.
    virtual void SetMasterVolume(double volume) = 0;
    /// What sounds at this moment holds on, or goes on.
    virtual void SetPaused(bool paused) = 0;
};

}  // namespace ulvar
