#pragma once

#include "client/foundation/media/Mixer.h"

#include <future>
#include <thread>

namespace ulvar {

/// The device's speakers. They are open while there is something to hear, and for ten seconds after it. Without
/// speakers nothing is heard. If they come later, or disappear and come back, for example when the sound server
/// restarts, music goes on where it was.
///
/// A sound server can take its time with every call, or hang. So only a thread of its own talks to it.
class Speakers final : public SoundOutput {
public:
    Speakers();
    ~Speakers() override;

    void Start(const Sound& sound, double volume) override { mixer_->Start(sound, volume); }
    void Stop(const QString& name) override { mixer_->Stop(name); }
    void SetVolume(const QString& name, double volume) override { mixer_->SetVolume(name, volume); }
    void SetMasterVolume(double volume) override { mixer_->SetMasterVolume(volume); }
    void SetPaused(bool paused) override { mixer_->SetPaused(paused); }

private:
    /// Shared with the thread, which is left behind if the sound server hangs at the end of the program.
    std::shared_ptr<Mixer> mixer_ = std::make_shared<Mixer>();
    std::jthread thread_;
    std::future<void> closed_;
};

}  // namespace ulvar
