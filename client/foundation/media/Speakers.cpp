#include "client/foundation/media/Speakers.h"

#include "client/stage/FrameLoop.h"

#include <cubeb/cubeb.h>

namespace ulvar {

namespace {

/// The length of the buffer is a tenth of a second: too short to be heard as a delay, and enough for a busy machine.
constexpr unsigned BufferedFrames = SoundFile::FramesPerSecond / 10;

constexpr double SecondsBetweenLooks = 3;

long Fill(cubeb_stream*, void* mixer, const void*, void* samples, long frames) {
    const auto count = static_cast<std::size_t>(frames) * SoundFile::Channels;
    static_cast<Mixer*>(mixer)->Read({static_cast<float*>(samples), count});
    return frames;
}

void Ignore(cubeb_stream*, void*, cubeb_state) {}

}  // namespace

void Speakers::Start(const Sound& sound, double volume) {
    if (!std::exchange(opened_, true)) {
        Open();
        if (stream_) Watch();
    }
    // Without an open stream, sounds would pile up in the mixer.
    if (stream_) mixer_.Start(sound, volume);
}

void Speakers::Watch() {
    FrameLoop::Instance().After(SecondsBetweenLooks, &owner_, [this, before = mixer_.BlocksRead()] {
        if (mixer_.BlocksRead() == before) {
            stream_.reset();
            device_.reset();
            Open();
        }
        Watch();
    });
}

void Speakers::Open() {
    cubeb* device = nullptr;
    if (cubeb_init(&device, "Ulvar", backend_.empty() ? nullptr : backend_.c_str()) != CUBEB_OK) return;
    device_ = {device, cubeb_destroy};
    // Only the first kind of output is used again. While a sound server restarts, another kind might be found, and
    // would keep the server from the speakers.
    if (backend_.empty()) backend_ = cubeb_get_backend_id(device);
    if (backend_ != cubeb_get_backend_id(device)) return device_.reset();

    cubeb_stream_params form{.format = CUBEB_SAMPLE_FLOAT32NE,
                             .rate = SoundFile::FramesPerSecond,
                             .channels = SoundFile::Channels,
                             .layout = CUBEB_LAYOUT_STEREO,
                             .prefs = CUBEB_STREAM_PREF_NONE};
    cubeb_stream* stream = nullptr;
    if (cubeb_stream_init(device, &stream, "Ulvar", nullptr, nullptr, nullptr, &form, BufferedFrames, Fill, Ignore,
                          &mixer_) != CUBEB_OK) {
        return;
    }
    stream_ = {stream, cubeb_stream_destroy};
    cubeb_stream_start(stream);
}

}  // namespace ulvar
