#pragma once

#include "client/core/Promise.h"
#include "client/core/Singleton.h"

#include <QImage>
#include <QNetworkAccessManager>
#include <map>

namespace ulvar {

/// Pictures that lie on the content server, by name: "products/ulvar/badge". They come from memory, else from the cache
/// on disk, else they are downloaded into it. "avatars/ID" is the picture of a person.
class CloudAssetRepository : public QObject, public Singleton<CloudAssetRepository> {
public:
    /// The cache is a folder in this one.
    explicit CloudAssetRepository(const QString& dataFolder = DataFolder());

    /// Large pictures without see-through parts are stored compressed, as another file. Resolves at once when the
    /// picture is in memory; rejected when it cannot be had.
    Promise<QImage> GetTexture2D(const QString& name, bool compressed);
    bool IsTextureLoaded(const QString& name, bool compressed) const;
    void UnloadTexture2D(const QString& name, bool compressed);
    void UnloadTexture2D(const QImage& picture);

    /// Lets the platform say which files of the cache are out of date, and deletes them. Pictures in memory stay.
    void ValidateCache();

private:
    static QString DataFolder();
    static QString AssetsUrl();

    QString PathOf(const QString& file) const;
    void Read(const QString& file, const Deferred<QImage>& picture);
    void Download(const QString& file, const Deferred<QImage>& picture);
    void Keep(const QString& file, const QImage& image, const Deferred<QImage>& picture);

    QString cache_;
    QNetworkAccessManager network_;
    std::map<QString, QImage> loaded_;
};

}  // namespace ulvar
