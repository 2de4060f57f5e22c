#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/media/PictureCache.h"
#include "publisher/rest/Showcase.h"

namespace ulvar {

/// Files about the publisher's games that are kept on this device. After a day they are downloaded again.
class GameFiles : public Singleton<GameFiles> {
public:
    explicit GameFiles(const QString& folder = Folder()) : folder_(folder), pictures_(folder + "/Pictures") {}

    /// The picture at this address. Rejected when it can't be loaded, or is neither PNG nor JPEG.
    Promise<QImage> GetPicture(const QString& address);

    void Save(const std::vector<rest::ShowcaseProduct>& products);
    void SaveBanner(const rest::ShowcaseProduct& product);

    static QString Folder();

private:
    struct Pictures : PictureCache {
        explicit Pictures(const QString& folder) : PictureCache(folder, {}) {}
        QString PathOf(const QString& address) const override;
        QString AddressOf(const QString& address) const override;
        bool IsFresh(const QString& path) const override;
    };
    void Write(std::vector<std::pair<QString, std::string>> files);

    QString folder_;
    Pictures pictures_;
};

}  // namespace ulvar
