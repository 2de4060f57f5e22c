#pragma once

#include "client/foundation/media/PictureCache.h"
#include "client/ports/identity/People.h"
#include "rules/protocol/AccountSignals.h"

namespace ulvar {

/// Loads the players' profile pictures. A picture's name, such as "ulvar_3", is its family and its number there.
class ProfilePicsRepo : public QObject, public ports::ProfilePicsRepo {
public:
    /// Keeps the cache of pictures in a subfolder of `dataFolder`.
    explicit ProfilePicsRepo(const QString& dataFolder = DataFolder());

    Promise<QImage> GetProfilePic(const QString& id) override;
    Promise<std::vector<ports::ProfilePic>> GetAvailableProfilePics() override;
    bool IsTextureLoaded(const QString& name) const override;
    void UnloadTexture2D(const QString& name) override;
    void UnloadTexture2D(const QImage& picture) override { files_.Unload(picture); }

    /// The one name of a picture that profiles write in several ways.
    static QString NormalNameOf(QString id);

private:
    static QString DataFolder();
    Promise<std::vector<ports::ProfilePic>> GetAll();

    PictureCache files_;
    /// The pictures that the account may choose from; nothing until the platform has told them.
    std::optional<AvailableProfilePicsSignal> available_;
};

}  // namespace ulvar
