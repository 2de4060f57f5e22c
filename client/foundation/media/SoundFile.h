#pragma once

#include <QByteArray>
#include <QString>
#include <memory>
#include <span>

struct OggOpusFile;

namespace ulvar {

/// A recorded sound, read from its beginning to its end.
class SoundFile {
public:
    static constexpr int FramesPerSecond = 48000;
    /// Left and right.
    static constexpr int Channels = 2;

    /// Throws when it is missing or unreadable.
    explicit SoundFile(const QString& path);

    double Seconds() const;
    /// Fills the samples, a frame after the other, and returns how many it had. There are fewer at the end only.
    std::size_t Read(std::span<float> samples);
    void Rewind();

private:
    QByteArray bytes_;
    std::unique_ptr<OggOpusFile, void (*)(OggOpusFile*)> file_;
};

}  // namespace ulvar
