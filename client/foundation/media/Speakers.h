#pragma once

#include "client/foundation/media/Mixer.h"

#include <QObject>
#include <string>

struct cubeb;
struct cubeb_stream;

namespace ulvar {

/// The device's speakers. They are opened when the first sound is played. Without speakers nothing is heard. If they
/// disappear and come back, for example when the sound server restarts, all sounds go on where they were.
class Speakers final : public SoundOutput {
public:
    void Start(const Sound& sound, double volume) override;
    void Stop(const QString& name) override { mixer_.Stop(name); }
    void SetVolume(const QString& name, double volume) override { mixer_.SetVolume(name, volume); }
    void SetMasterVolume(double volume) override { mixer_.SetMasterVolume(volume); }
    void SetPaused(bool paused) override { mixer_.SetPaused(paused); }

private:
    void Open();
    /// Opens the speakers again if they have stopped reading the stream.
    void Watch();

    Mixer mixer_;
    bool opened_ = false;
    std::string backend_;
    QObject owner_;
    std::unique_ptr<cubeb, void (*)(cubeb*)> device_{nullptr, nullptr};
    std::unique_ptr<cubeb_stream, void (*)(cubeb_stream*)> stream_{nullptr, nullptr};
};

}  // namespace ulvar
