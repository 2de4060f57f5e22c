#pragma once

#include <QByteArray>
#include <QString>
#include <memory>
#include <span>

struct OggOpusFile;

namespace ulvar {

/// A recorded sound that is read from its beginning to its end.
class SoundFile {
public:
    static constexpr int FramesPerSecond = 48000;
    /// The number of channels: left and right.
    static constexpr int Channels = 2;

    /// Opens the file. Throws when it is missing or unreadable.
    explicit SoundFile(const QString& path);

    double Seconds() const;
    /// Reads the next samples, left and right in turn, and returns how many there were. Fewer than asked for means that
    /// the sound has ended.
    std::size_t Read(std::span<float> samples);
    void Rewind();

private:
    QByteArray bytes_;
    std::unique_ptr<OggOpusFile, void (*)(OggOpusFile*)> file_;
};

}  // namespace ulvar
