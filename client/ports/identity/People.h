#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"
#include "rules/protocol/AccountRecords.h"

#include <QImage>
#include <QString>

namespace ulvar::ports {

/// The signed-in account.
class HalvexIdentityManager : public Port<HalvexIdentityManager> {
public:
    virtual Guid HalvexId() const { return {}; }
    virtual QString GamePrefix() const { return QStringLiteral("ulvar"); }
    virtual void SetGamePrefix(const QString& prefix) {}
    /// Signs in with what is known of this device, and makes an account if there is none. Rejected without a platform.
    virtual Promise<> RegisterOrLogin() { return Rejected(); }
    virtual void Logout() {}
};

/// Moves another account into this one.
class AccountMerger : public Port<AccountMerger> {
public:
    virtual void Show() {}
};

class ProfileRepo : public Port<ProfileRepo> {
public:
    virtual Promise<HalvexAccountInfo> Profile(const Guid& id) { return Resolved(HalvexAccountInfo()); }
    /// Those who have been asked, too.
    virtual Promise<std::vector<FriendInfo>> Friends(const Guid& id) { return Rejected(std::vector<FriendInfo>()); }
};

/// Pictures of people: from memory, built in, from the cache or downloaded.
class ProfilePicsRepo : public Port<ProfilePicsRepo> {
public:
    /// Rejected when the picture cannot be read.
    virtual Promise<QImage> GetProfilePic(const QString& id) { return Resolved(QImage()); }
    virtual bool IsTextureLoaded(const QString& name) const { return false; }
    virtual void UnloadTexture2D(const QString& name) {}
    virtual void UnloadTexture2D(const QImage& picture) {}
};

}  // namespace ulvar::ports
