#pragma once

#include "client/foundation/media/Mixer.h"

#include <QObject>
#include <string>

struct cubeb;
struct cubeb_stream;

namespace ulvar {

/// The speakers of the device, which are looked for when the first sound is played. Without any, all is silent; when
/// they come back, as after a restart of the sound server, everything goes on where it was.
class Speakers final : public SoundOutput {
public:
    void Start(const Sound& sound, double volume) override;
    void Stop(const QString& name) override { mixer_.Stop(name); }
    void SetVolume(const QString& name, double volume) override { mixer_.SetVolume(name, volume); }
    void SetMasterVolume(double volume) override { mixer_.SetMasterVolume(volume); }
    void SetPaused(bool paused) override { mixer_.SetPaused(paused); }

private:
    void Open();
    /// Opens them again if nobody has read the stream since the last look.
    void Watch();

    Mixer mixer_;
    bool opened_ = false;
    std::string backend_;
    QObject owner_;
    std::unique_ptr<cubeb, void (*)(cubeb*)> device_{nullptr, nullptr};
    std::unique_ptr<cubeb_stream, void (*)(cubeb_stream*)> stream_{nullptr, nullptr};
};

}  // namespace ulvar
