#include "client/foundation/media/PictureCache.h"

#include "client/core/Db.h"
#include "client/core/WholeFile.h"
#include "client/ports/online/ContentServer.h"
#include "client/ports/online/Web.h"
#include "client/stage/Workers.h"

#include <QBuffer>
#include <QDir>
#include <QFileInfo>
#include <QImageReader>
#include <QUrl>

namespace ulvar {

namespace {

/// Whether the file lies within the cache. Names can come from other people's profiles, so they could lead elsewhere.
bool IsInsideCache(const QString& file) {
    const QStringList parts = file.split('/');
    return !file.contains('\\') && !file.contains(':') && !parts.contains("") && !parts.contains(".") &&
           !parts.contains("..");
}

/// Reads a PNG or JPEG picture. Other kinds are refused: an SVG file, for example, could open files and web addresses.
QImage ReadPicture(QIODevice& device) {
    QImageReader reader(&device);
    const QByteArray kind = reader.format();
    return kind == "png" || kind == "jpeg" ? reader.read() : QImage();
}

/// Writes a downloaded file to the cache if it is a picture. A hotel's sign-in page, too, counts as a download.
QImage StorePicture(const QString& path, QByteArray bytes) {
    QBuffer buffer(&bytes);
    buffer.open(QBuffer::ReadOnly);
    QImage image = ReadPicture(buffer);
    if (!image.isNull() && !PictureCache::WriteFile(path, bytes)) Db::LogWarning("Cannot write " + path);
    return image;
}

}  // namespace

QString PictureCache::Url() const { return ports::ContentServer::Instance().BaseUrl() + path_; }

QString PictureCache::PathOf(const QString& file) const {
    return IsInsideCache(file) ? folder_ + '/' + file.toLower() : QString();
}

QString PictureCache::AddressOf(const QString& file) const {
    QUrl url(Url() + '/');
    url.setPath(url.path() + file.toLower());
    return url.toString(QUrl::FullyEncoded);
}

bool PictureCache::IsFresh(const QString& path) const { return QFile::exists(path); }

bool PictureCache::WriteFile(const QString& path, const QByteArray& bytes) {
    QDir().mkpath(QFileInfo(path).path());
    QSaveFile file(path);
    return file.open(QFile::WriteOnly) && ReplaceBy(bytes, file);
}

Promise<QImage> PictureCache::Get(const QString& file) {
    if (const auto loaded = loaded_.find(file); loaded != loaded_.end()) return Resolved(loaded->second);
    const QString path = PathOf(file);
    if (path.isEmpty()) return Rejected(QImage());

    Deferred<QImage> picture;
    IsFresh(path) ? Read(file, picture) : Download(file, picture);
    return picture;
}

void PictureCache::Read(const QString& file, const Deferred<QImage>& picture) {
    Workers::Instance().Run(
        this,
        [path = PathOf(file)](std::stop_token) {
            QFile stored(path);
            return stored.open(QFile::ReadOnly) ? ReadPicture(stored) : QImage();
        },
        [=, this](const QImage& image) { image.isNull() ? Download(file, picture) : Keep(file, image, picture); });
}

void PictureCache::Download(const QString& file, const Deferred<QImage>& picture) {
    ports::Web::Instance()
        .Send({.Url = AddressOf(file)})
        .Fail(this, [picture] { picture.Reject(); })
        .Done(this, [=, this](const WebReply& reply) {
            Workers::Instance().Run(
                this, [path = PathOf(file), bytes = reply.Body](std::stop_token) { return StorePicture(path, bytes); },
                [=, this](const QImage& image) { Keep(file, image, picture); });
        });
}

void PictureCache::Keep(const QString& file, const QImage& image, const Deferred<QImage>& picture) {
    if (image.isNull()) {
        picture.Reject();
    } else {
        // If the same picture has arrived for another caller meanwhile, both get that one.
        picture.Resolve(loaded_.try_emplace(file, image).first->second);
    }
}

void PictureCache::Unload(const QString& file) {
    if (const auto loaded = loaded_.find(file); loaded != loaded_.end()) Unload(QImage(loaded->second));
}

void PictureCache::Unload(const QImage& picture) {
    if (picture.isNull()) return;
    std::erase_if(loaded_, [&](const auto& entry) { return entry.second.cacheKey() == picture.cacheKey(); });
}

}  // namespace ulvar
