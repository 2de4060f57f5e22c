/*
 * Decodes an Opus sound from memory into stereo samples. Read moves on through the sound, and
 * Rewind goes back to its start.
 */
#include "client/foundation/media/SoundFile.h"

#include "client/core/BuiltInFile.h"

#include <opusfile.h>
#include <stdexcept>

namespace ulvar {

// The decoder reads from bytes_ without copying them, so bytes_ has to be declared before file_:
// it is filled first and destroyed last.
SoundFile::SoundFile(const QString& path)
    : bytes_(ReadBuiltIn(path)),
      file_(op_open_memory(reinterpret_cast<const unsigned char*>(bytes_.constData()),
                           static_cast<std::size_t>(bytes_.size()), nullptr),
            op_free) {
    if (!file_) throw std::runtime_error("Cannot read the sound " + path.toStdString());
}

double SoundFile::Seconds() const { return static_cast<double>(op_pcm_total(file_.get(), -1)) / FramesPerSecond; }

std::size_t SoundFile::Read(std::span<float> samples) {
    std::size_t read = 0;
    while (read < samples.size()) {
        const std::span<float> rest = samples.subspan(read);
        // One call may return less than asked for, hence the loop. It counts frames: 960 of them
        // are 1920 samples.
        const int frames = op_read_float_stereo(file_.get(), rest.data(), static_cast<int>(rest.size()));
        if (frames <= 0) break;
        read += static_cast<std::size_t>(frames) * Channels;
    }
    return read;
}

void SoundFile::Rewind() { op_pcm_seek(file_.get(), 0); }

}  // namespace ulvar
