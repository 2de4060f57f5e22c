#include "client/foundation/media/Speakers.h"

#include <cubeb/cubeb.h>
#include <condition_variable>
#include <string>

namespace ulvar {

namespace {

/// The length of the buffer is a tenth of a second: too short to be heard as a delay, and enough for a busy machine.
constexpr unsigned BufferedFrames = SoundFile::FramesPerSecond / 10;

long Fill(cubeb_stream*, void* mixer, const void*, void* samples, long frames) {
    const auto count = static_cast<std::size_t>(frames) * SoundFile::Channels;
    static_cast<Mixer*>(mixer)->Read({static_cast<float*>(samples), count});
    return frames;
}

void Ignore(cubeb_stream*, void*, cubeb_state) {}

/// Where no sound server is, a stream that is destroyed while it plays ends the whole program.
void Close(cubeb_stream* stream) {
    cubeb_stream_stop(stream);
    cubeb_stream_destroy(stream);
}

/// An open connection to the speakers, or an attempt at one. It is closed in the reverse order.
struct OpenSpeakers {
    std::unique_ptr<cubeb, void (*)(cubeb*)> Device{nullptr, cubeb_destroy};
    std::unique_ptr<cubeb_stream, void (*)(cubeb_stream*)> Stream{nullptr, Close};
};

OpenSpeakers Open(Mixer& mixer, std::string& backend) {
    OpenSpeakers speakers;
    cubeb* device = nullptr;
    if (cubeb_init(&device, "Ulvar", backend.empty() ? nullptr : backend.c_str()) != CUBEB_OK) return speakers;
    speakers.Device.reset(device);
    // Only the first kind of output that worked is used again. While a sound server restarts, another kind might be
    // found, and would keep the server from the speakers.
    if (!backend.empty() && backend != cubeb_get_backend_id(device)) return speakers;

    cubeb_stream_params form{.format = CUBEB_SAMPLE_FLOAT32NE,
                             .rate = SoundFile::FramesPerSecond,
                             .channels = SoundFile::Channels,
                             .layout = CUBEB_LAYOUT_STEREO,
                             .prefs = CUBEB_STREAM_PREF_NONE};
    cubeb_stream* stream = nullptr;
    if (cubeb_stream_init(device, &stream, "Ulvar", nullptr, nullptr, nullptr, &form, BufferedFrames, Fill, Ignore,
                          &mixer) != CUBEB_OK) {
        return speakers;
    }
    speakers.Stream.reset(stream);
    cubeb_stream_start(stream);
    backend = cubeb_get_backend_id(device);
    return speakers;
}

/// Opens the speakers while there is something to hear, and opens them again whenever they aren't reading the stream.
void KeepOpen(const std::stop_token& stop, Mixer& mixer) {
    std::string backend;
    std::mutex mutex;
    std::unique_lock lock(mutex);
    std::condition_variable_any pause;
    while (mixer.WaitForSound(stop)) {
        const OpenSpeakers speakers = Open(mixer, backend);
        do {
            pause.wait_for(lock, stop, std::chrono::seconds(3), [] { return false; });
        } while (!stop.stop_requested() && mixer.IsRead() && !mixer.IsSilent());
    }
}

}  // namespace

Speakers::Speakers() {
    std::packaged_task<void(std::stop_token)> task(
        [mixer = mixer_](const std::stop_token& stop) { KeepOpen(stop, *mixer); });
    closed_ = task.get_future();
    thread_ = std::jthread(std::move(task));
}

Speakers::~Speakers() {
    thread_.request_stop();
    if (closed_.wait_for(std::chrono::seconds(1)) == std::future_status::timeout) thread_.detach();
}

}  // namespace ulvar
