#pragma once

#include "client/foundation/media/PictureCache.h"
#include "client/ports/identity/People.h"
#include "rules/protocol/AccountSignals.h"

namespace ulvar {

/// Pictures have names such as "ulvar_3": the family, and which of it.
class ProfilePicsRepo : public QObject, public ports::ProfilePicsRepo {
public:
    /// The cache is a folder in this one.
    explicit ProfilePicsRepo(const QString& dataFolder = DataFolder());

    Promise<QImage> GetProfilePic(const QString& id) override;
    Promise<std::vector<ports::ProfilePic>> GetAvailableProfilePics() override;
    bool IsTextureLoaded(const QString& name) const override;
    void UnloadTexture2D(const QString& name) override;
    void UnloadTexture2D(const QImage& picture) override { files_.Unload(picture); }

    /// The one name of a picture that people and platform write in several ways.
    static QString NormalNameOf(QString id);

private:
    static QString DataFolder();
    Promise<std::vector<ports::ProfilePic>> GetAll();

    PictureCache files_;
    /// What the account may choose from; nothing until the platform has said so.
    std::optional<AvailableProfilePicsSignal> available_;
};

}  // namespace ulvar
