#pragma once

#include "client/foundation/media/SoundFile.h"
#include "client/foundation/media/SoundOutput.h"

#include <atomic>
#include <mutex>
#include <vector>

namespace ulvar {

/// Mixes all sounds into one stream, which another thread reads.
class Mixer final : public SoundOutput {
public:
    void Start(const Sound& sound, double volume) override;
    void Stop(const QString& name) override;
    void SetVolume(const QString& name, double volume) override;
    void SetMasterVolume(double volume) override;
    void SetPaused(bool paused) override;

    /// Fills `samples` with the next part of the stream, left and right in turn.
    void Read(std::span<float> samples);
    /// How often the stream has been read. The number stands still when the speakers have stopped reading.
    int BlocksRead() const { return blocksRead_; }

private:
    /// A sound that is playing. Its volume changes slowly over the length of a block, because sudden changes crackle.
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
