#pragma once

#include <QByteArray>
#include <QString>
#include <memory>
#include <span>

struct OggOpusFile;

namespace ulvar {

class SoundFile {
public:
    static constexpr int FramesPerSecond = 48000;
    static constexpr int Channels = 2;

    /// Opens the file. Throws when it is missing or unreadable.
    explicit SoundFile(const QString& path);

    double Seconds() const;
    /// Reads samples, left and right in turn, and returns their number: fewer than asked for at the sound's end.
    std::size_t Read(std::span<float> samples);
    void Rewind();

private:
    QByteArray bytes_;
    std::unique_ptr<OggOpusFile, void (*)(OggOpusFile*)> file_;
};

}  // namespace ulvar
