#pragma once

#include "client/foundation/media/SoundFile.h"
#include "client/foundation/media/SoundOutput.h"

#include <atomic>
#include <mutex>
#include <vector>

namespace ulvar {

/// Puts all sounds into one stream. The stream is read on a thread of its own.
class Mixer final : public SoundOutput {
public:
    void Start(const Sound& sound, double volume) override;
    void Stop(const QString& name) override;
    void SetVolume(const QString& name, double volume) override;
    void SetMasterVolume(double volume) override;
    void SetPaused(bool paused) override;

    /// The next frames of the stream, left and right in turn.
    void Read(std::span<float> samples);
    /// So often somebody has read. It stands still when nobody listens any more.
    int BlocksRead() const { return blocksRead_; }

private:
    /// Volumes change over the length of a block, or they would crackle.
    struct Voice {
        QString name;
        SoundFile file;
        float volume;
        float nextVolume;
        bool loops;
        bool ends = false;
        bool paused = false;
    };

    void End(const QString& name);
    void Add(Voice& voice, std::span<float> samples);

    std::mutex mutex_;
    std::vector<Voice> voices_;
    float masterVolume_ = 1;
    float nextMasterVolume_ = 1;
    std::vector<float> block_;
    std::atomic<int> blocksRead_ = 0;
};

}  // namespace ulvar
