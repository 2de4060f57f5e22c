#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/media/PictureCache.h"
#include "publisher/rest/Showcase.h"

namespace ulvar {

/// What has been fetched about the publisher's games, on this device. After a day it is fetched anew.
class GameFiles : public Singleton<GameFiles> {
public:
    explicit GameFiles(const QString& folder = Folder()) : folder_(folder), pictures_(folder + "/Pictures") {}

    /// A picture by its address. Rejected when it cannot be had, and when it is neither PNG nor JPEG.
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
