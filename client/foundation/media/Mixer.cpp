/*
 * Mixes voices into one stream that a reader pulls block by block. Callers only set targets under
 * the mutex, such as a voice's next volume or its end; Read moves towards them within the next
 * block and then removes the voices that have ended. WaitForSound sleeps while every voice is
 * paused or there is none, and IsRead decides whether a sound is kept for a reader that isn't
 * there yet.
 */
#include "client/foundation/media/Mixer.h"

#include <algorithm>
#include <cmath>

namespace ulvar {

void Mixer::Start(const Sound& sound, double volume) {
    // While nobody reads the stream, most effects are over before they could be heard. Music waits for the speakers.
    const bool waits = sound.Kind == SoundKind::Music || sound.Loops;
    if (!waits && !IsRead()) return;
    const auto loudness = static_cast<float>(volume);
    // The file is opened before the lock is taken, so Read doesn't have to wait for it. Both
    // volumes are equal, so the sound starts without a fade.
    Voice voice{sound.Name, SoundFile(sound.Path), loudness, loudness, sound.Loops, waits};
    const std::lock_guard lock(mutex_);
    // This must come before the new voice is added, or that would be ended too, as it has the same
    // name.
    End(sound.Name);
    // A piece that waits would have ended by now.
    if (!sound.Loops && !IsRead()) std::erase_if(voices_, [](const Voice& waiting) { return !waiting.loops; });
    voices_.push_back(std::move(voice));
    started_.notify_one();
}

void Mixer::Stop(const QString& name) {
    const std::lock_guard lock(mutex_);
    End(name);
}

void Mixer::End(const QString& name) {
    // Without a reader no block would fade the voice out and remove it, so it goes at once.
    if (!IsRead()) std::erase_if(voices_, [&](const Voice& voice) { return voice.name == name; });
    for (Voice& voice : voices_) {
        if (voice.name != name) continue;
        voice.nextVolume = 0;
        voice.ends = true;
    }
}

void Mixer::SetVolume(const QString& name, double volume) {
    const std::lock_guard lock(mutex_);
    for (Voice& voice : voices_) {
        // A voice that ends keeps its target of 0; otherwise it would be cut off at the new
        // volume.
        if (voice.name == name && !voice.ends) voice.nextVolume = static_cast<float>(volume);
    }
}

void Mixer::SetMasterVolume(double volume) {
    const std::lock_guard lock(mutex_);
    nextMasterVolume_ = static_cast<float>(volume);
}

void Mixer::SetPaused(bool paused) {
    const std::lock_guard lock(mutex_);
    for (Voice& voice : voices_) voice.paused = paused;
    started_.notify_one();
}

void Mixer::Read(std::span<float> samples) {
    lastRead_ = Clock::now();
    std::ranges::fill(samples, 0.0f);
    const std::lock_guard lock(mutex_);
    for (Voice& voice : voices_) {
        // A voice that was just paused is mixed for one more block, in which it fades to 0. After
        // that its file isn't read, so it goes on from there later.
        if (voice.paused && voice.volume == 0) continue;
        Add(voice, samples);
        lastHeard_ = Clock::now();
    }
    std::erase_if(voices_, &Voice::ends);
    for (std::size_t i = 0; i < samples.size(); i++) {
        // In a block of 960 samples, sample 480 has a way of 0.5: a master volume going from 1 to
        // 0 is 0.5 there.
        const float way = static_cast<float>(i) / static_cast<float>(samples.size());
        samples[i] = std::clamp(samples[i] * std::lerp(masterVolume_, nextMasterVolume_, way), -1.0f, 1.0f);
    }
    masterVolume_ = nextMasterVolume_;
}

bool Mixer::WaitForSound(const std::stop_token& stop) {
    std::unique_lock lock(mutex_);
    if (!IsRead()) std::erase_if(voices_, [](const Voice& voice) { return !voice.waits; });
    const auto hasSound = [this] { return !std::ranges::all_of(voices_, &Voice::paused); };
    if (!hasSound()) {
        // The time since then is negative, so IsRead is true, and a short effect that starts now
        // is kept and ends the wait.
        lastRead_ = Clock::time_point::max();  // Until then, nobody has to read the stream.
        started_.wait(lock, stop, hasSound);
        // Gives the speakers a second to open before the stream counts as unread.
        lastRead_ = Clock::now();
    }
    return !stop.stop_requested();
}

void Mixer::Add(Voice& voice, std::span<float> samples) {
    block_.resize(samples.size());
    std::size_t read = voice.file.Read(block_);
    while (voice.loops && read < block_.size()) {
        voice.file.Rewind();
        const std::size_t more = voice.file.Read(std::span(block_).subspan(read));
        // A file without samples would keep this loop running forever.
        if (more == 0) break;
        read += more;
    }
    const float nextVolume = voice.paused ? 0 : voice.nextVolume;
    for (std::size_t i = 0; i < read; i++) {
        const float way = static_cast<float>(i) / static_cast<float>(samples.size());
        samples[i] += block_[i] * std::lerp(voice.volume, nextVolume, way);
    }
    voice.volume = nextVolume;
    if (read < block_.size()) voice.ends = true;
}

}  // namespace ulvar
