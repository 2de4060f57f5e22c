#pragma once

#include "client/foundation/media/SoundFile.h"
#include "client/foundation/media/SoundOutput.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <stop_token>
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
    /// Whether the speakers are reading the stream: they have done so within the last second, or there is no need to.
    bool IsRead() const { return Clock::now() - lastRead_.load() < std::chrono::seconds(1); }
    /// Whether the speakers can be closed: for ten seconds there was nothing to hear.
    bool IsSilent() const { return Clock::now() - lastHeard_.load() > std::chrono::seconds(10); }
    /// Returns when there is something to hear: true, or false if it was stopped.
    bool WaitForSound(const std::stop_token& stop);

private:
    using Clock = std::chrono::steady_clock;

    /// A sound that is playing. Its volume changes slowly over the length of a block, because sudden changes crackle.
    struct Voice {
        QString name;
        SoundFile file;
        float volume;
        float nextVolume;
        bool loops;
        /// Whether the sound is still heard when the speakers come late.
        bool waits;
        bool ends = false;
        bool paused = false;
    };

    void End(const QString& name);
    void Add(Voice& voice, std::span<float> samples);

    std::mutex mutex_;
    std::condition_variable_any started_;
    std::vector<Voice> voices_;
    float masterVolume_ = 1;
    float nextMasterVolume_ = 1;
    std::vector<float> block_;
    std::atomic<Clock::time_point> lastRead_ = Clock::now();
    std::atomic<Clock::time_point> lastHeard_ = Clock::now();
};

}  // namespace ulvar
