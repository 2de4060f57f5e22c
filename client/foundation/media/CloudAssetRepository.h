#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/media/PictureCache.h"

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

    PictureCache files_;
};

}  // namespace ulvar
