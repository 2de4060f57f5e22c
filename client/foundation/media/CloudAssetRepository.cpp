#include "client/foundation/media/CloudAssetRepository.h"

#include "client/core/DeviceClock.h"
#include "client/core/Guard.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/ContentServer.h"
#include "client/stage/Workers.h"
#include "rules/model/Json.h"

#include <QDirIterator>
#include <QFileInfo>
#include <QNetworkReply>
#include <QSaveFile>
#include <QStandardPaths>

namespace ulvar {

namespace {

constexpr int LongestSilenceInMilliseconds = 30'000;

const QString People = QStringLiteral("avatars/");

QString FileOf(const QString& name, bool compressed) { return name + (compressed ? ".jpg" : ".png"); }

/// Names come from other people's profiles too. None may lead out of the cache.
bool IsInsideCache(const QString& file) {
    const QStringList parts = file.split('/');
    return !file.contains('\\') && !file.contains(':') && !parts.contains("") && !parts.contains(".") &&
           !parts.contains("..");
}

bool WriteFile(const QString& path, const QByteArray& bytes) {
    QDir().mkpath(QFileInfo(path).path());
    QSaveFile file(path);
    return file.open(QFile::WriteOnly) && file.write(bytes) == bytes.size() && file.commit();
}

/// A page of a hotel's network is a successful download too. Only a picture is written.
QImage StorePicture(const QString& path, const QByteArray& bytes) {
    QImage image = QImage::fromData(bytes);
    if (!image.isNull() && !WriteFile(path, bytes)) Db::LogWarning("Cannot write " + path);
    return image;
}

}  // namespace

CloudAssetRepository::CloudAssetRepository(const QString& dataFolder) : cache_(dataFolder + "/CloudAssets") {}

QString CloudAssetRepository::DataFolder() { return QStandardPaths::writableLocation(QStandardPaths::AppDataLocation); }

QString CloudAssetRepository::AssetsUrl() { return ports::ContentServer::Instance().BaseUrl() + "assets"; }

QString CloudAssetRepository::PathOf(const QString& file) const { return cache_ + '/' + file.toLower(); }

Promise<QImage> CloudAssetRepository::GetTexture2D(const QString& name, bool compressed) {
    if (name.startsWith(People)) return ports::ProfilePicsRepo::Instance().GetProfilePic(name.mid(People.size()));

    const QString file = FileOf(name, compressed);
    if (const auto loaded = loaded_.find(file); loaded != loaded_.end()) return Resolved(loaded->second);
    if (!IsInsideCache(file)) return Rejected(QImage());

    Deferred<QImage> picture;
    QFile::exists(PathOf(file)) ? Read(file, picture) : Download(file, picture);
    return picture;
}

void CloudAssetRepository::Read(const QString& file, const Deferred<QImage>& picture) {
    Workers::Instance().Run(
        this, [path = PathOf(file)](std::stop_token) { return QImage(path); },
        [=, this](const QImage& image) { image.isNull() ? Download(file, picture) : Keep(file, image, picture); });
}

void CloudAssetRepository::Download(const QString& file, const Deferred<QImage>& picture) {
    QUrl url(AssetsUrl() + '/');
    url.setPath(url.path() + file.toLower());
    QNetworkRequest request(url);
    request.setTransferTimeout(LongestSilenceInMilliseconds);

    QNetworkReply* reply = network_.get(request);
    connect(reply, &QNetworkReply::finished, this, [=, this] {
        reply->deleteLater();
        Guard("a downloaded picture", [&] {
            const int status = reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
            if (reply->error() != QNetworkReply::NoError || status < 200 || status > 299) {
                picture.Reject();
                return;
            }
            Workers::Instance().Run(
                this,
                [path = PathOf(file), bytes = reply->readAll()](std::stop_token) { return StorePicture(path, bytes); },
                [=, this](const QImage& image) { Keep(file, image, picture); });
        });
    });
}

void CloudAssetRepository::Keep(const QString& file, const QImage& image, const Deferred<QImage>& picture) {
    if (image.isNull()) {
        picture.Reject();
    } else {
        // Somebody else may have got it meanwhile.
        picture.Resolve(loaded_.try_emplace(file, image).first->second);
    }
}

bool CloudAssetRepository::IsTextureLoaded(const QString& name, bool compressed) const {
    if (name.startsWith(People)) return ports::ProfilePicsRepo::Instance().IsTextureLoaded(name);
    return loaded_.contains(FileOf(name, compressed));
}

void CloudAssetRepository::UnloadTexture2D(const QString& name, bool compressed) {
    const QString file = FileOf(name, compressed);
    if (const auto loaded = loaded_.find(file); loaded != loaded_.end()) UnloadTexture2D(QImage(loaded->second));
    ports::ProfilePicsRepo::Instance().UnloadTexture2D(file);
}

void CloudAssetRepository::UnloadTexture2D(const QImage& picture) {
    if (picture.isNull()) return;
    std::erase_if(loaded_, [&](const auto& entry) { return entry.second.cacheKey() == picture.cacheKey(); });
    ports::ProfilePicsRepo::Instance().UnloadTexture2D(picture);
}

void CloudAssetRepository::ValidateCache() {
    std::vector<FileAndTime> files;
    std::map<std::string, QString> paths;
    for (QDirIterator entries(cache_, QDir::Files, QDirIterator::Subdirectories); entries.hasNext();) {
        const QString path = entries.next();
        const std::string address = (AssetsUrl() + path.mid(cache_.size())).toStdString();
        files.push_back({address, UtcTimeOf(entries.fileInfo().lastModified().toMSecsSinceEpoch())});
        paths[address] = path;
    }
    WriteFile(cache_ + "/timeStamps.json", QByteArray::fromStdString(ToJson(files)));

    ports::Platform::Instance()
        .Call(GameCalls::GetChangedFiles, ListSignal(files))
        .Done(this,
              [paths](const ListSignal<Text>& changed) {
                  for (const Text& address : changed.Values.value_or(std::vector<Text>())) {
                      if (const auto path = paths.find(address.value_or("")); path != paths.end())
                          QFile::remove(path->second);
                  }
              })
        .Fail(this, [] { Db::LogError("Cannot ask which pictures have changed"); });
}

}  // namespace ulvar
