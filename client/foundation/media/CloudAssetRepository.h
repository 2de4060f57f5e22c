#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/media/PictureCache.h"

namespace ulvar {

/// Pictures from the content server, by name: "products/ulvar/badge". They come from memory, from a cache on the disk,
/// or from the server. "avatars/ID" is a person's profile picture.
class CloudAssetRepository : public QObject, public Singleton<CloudAssetRepository> {
public:
    /// Makes the repository. Its cache is a folder within `dataFolder`.
    explicit CloudAssetRepository(const QString& dataFolder = DataFolder());

    /// The picture with this name. `compressed` asks for its JPEG file, which large pictures without transparent parts
    /// have. Resolves at once when the picture is in memory; rejected when it can't be loaded.
    Promise<QImage> GetTexture2D(const QString& name, bool compressed);
    bool IsTextureLoaded(const QString& name, bool compressed) const;
    void UnloadTexture2D(const QString& name, bool compressed);
    void UnloadTexture2D(const QImage& picture);

    /// Asks the platform which files of the cache are out of date, and deletes them. Pictures in memory stay.
    void ValidateCache();

private:
    static QString DataFolder();

    PictureCache files_;
};

}  // namespace ulvar
