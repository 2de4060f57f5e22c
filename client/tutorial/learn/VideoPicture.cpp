#include "client/tutorial/learn/VideoPicture.h"

#include "client/core/BuiltInFile.h"
#include "client/core/Db.h"
#include "client/core/Preferences.h"
#include "client/ports/online/Web.h"

#include <QAudioDevice>
#include <QAudioOutput>
#include <QBuffer>
#include <QMediaDevices>
#include <QMediaPlayer>
#include <QVideoFrame>
#include <QVideoSink>

namespace ulvar {

namespace {

/// On a slow connection a video takes much longer than other downloads.
constexpr double MostSecondsToFetch = 600;

}  // namespace

void VideoPicture::componentComplete() {
    PictureItem::componentComplete();
    if (url_.startsWith(':')) return Play(ReadBuiltIn(url_));
    // The video is downloaded before it plays, because Qt's player would stop the whole program until the answer.
    ports::Web::Instance()
        .Send({.Url = url_, .Seconds = MostSecondsToFetch})
        .Done(this, [this](const WebReply& reply) { Play(reply.Body); })
        .Fail(this, [this](const WebReply& reply) { Fail(reply.Error); });
}

void VideoPicture::Fail(const QString& why) {
    Db::LogError("No video: " + why, this);
    hasFailed_ = true;
    Q_EMIT failed();
}

void VideoPicture::Play(const QByteArray& video) {
    // FFmpeg plays every kind of file. The backend that Qt prefers needs a package for each kind.
    if (!qEnvironmentVariableIsSet("QT_MEDIA_BACKEND")) qputenv("QT_MEDIA_BACKEND", "ffmpeg");

    auto* player = new QMediaPlayer(this);
    // Qt crashes if a player gets an audio output on a machine without speakers.
    if (!QMediaDevices::defaultAudioOutput().isNull()) {
        auto* sound = new QAudioOutput(player);
        sound->setVolume(Prefs().GetFloat(pref::Volume, 1));
        player->setAudioOutput(sound);
    }
    auto* pictures = new QVideoSink(player);
    player->setVideoSink(pictures);
    connect(pictures, &QVideoSink::videoFrameChanged, this, [this](const QVideoFrame& frame) {
        if (const QImage image = frame.toImage(); !image.isNull()) SetImage(image);
    });
    connect(player, &QMediaPlayer::errorOccurred, this,
            [this](QMediaPlayer::Error, const QString& error) { Fail(error); });
    connect(player, &QMediaPlayer::mediaStatusChanged, this, [this, player](QMediaPlayer::MediaStatus status) {
        if (status == QMediaPlayer::EndOfMedia && loops_) player->play();
    });
    auto* source = new QBuffer(this);
    source->setData(video);
    source->open(QBuffer::ReadOnly);
    player->setSourceDevice(source);
    player->play();
}

}  // namespace ulvar
