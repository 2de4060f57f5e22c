#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"
#include "rules/protocol/AccountRecords.h"

#include <QImage>
#include <QString>
#include <functional>

namespace ulvar::ports {

/// Why somebody is not signed in: they don't want to, and need not be told.
inline const QString SignInCancelled = QStringLiteral("Cancel");

/// The signed-in account, and the token that opens the platform to it. Used on the main thread alone; whoever is on
/// another posts to the frame loop.
///
///     ports::HalvexIdentityManager::Instance().AccessToken().Done(this, [this](const QString& token) { … });
class HalvexIdentityManager : public Port<HalvexIdentityManager> {
public:
    /// Nobody's while nobody is signed in. Calls that were made until then end with the sign-in.
    virtual Guid HalvexId() const { return {}; }
    virtual void SetHalvexId(const Guid& id) {}
    /// The same, but empty while nobody is signed in. Both are known as soon as the program starts, and while the
    /// platform is out of reach.
    virtual Guid DeviceOwner() const { return HalvexId(); }
    virtual QString GamePrefix() const { return QStringLiteral("ulvar"); }
    virtual void SetGamePrefix(const QString& prefix) {}

    /// Signs in with what is known of this device, or asks people who they are. Concurrent calls share one sign-in.
    /// Resolves with "Success"; the value of a rejection says why: there is no platform, or people have cancelled.
    virtual Promise<QString> RegisterOrLogin() { return Rejected(QString()); }
    /// The same when nobody has asked for it: once people have cancelled, it lets them be.
    virtual Promise<QString> RegisterOrLoginByItself() { return Rejected(QString()); }

    /// For every call of the platform: signs in by itself if that is necessary, and resolves with a token that is valid
    /// for some time. The value of a rejection says why.
    virtual Promise<QString> AccessToken() { return Rejected(QString()); }
    virtual bool CheckAccessTokenValid() const { return false; }
    /// The platform has refused the token: the next call signs in anew.
    virtual void TokenRefused() {}
    /// For developers: stores a token that the platform will refuse.
    virtual void InvalidateAccessToken() {}

    /// Closes the connection too, and forgets the friends.
    virtual void Logout() {}
};

/// The games service of an Android device. Only the program on such a device has one.
class GamesService : public Port<GamesService> {
public:
    /// Whether it is there. With a server auth code, the platform can ask the service who its user is.
    virtual bool Activate(bool withServerAuthCode) { return false; }
    /// May ask people. `done` hears "Success", or the name of what is wrong.
    virtual void Authenticate(std::function<void(const QString& status)> done) { done("Failed"); }
    virtual QString GetServerAuthCode() { return {}; }
    virtual void SignOut() {}
    /// The user has earned an achievement, by its name on the platform.
    virtual void Unlock(const std::string& achievement) {}
};

/// Moves another account into this one.
class AccountMerger : public Port<AccountMerger> {
public:
    virtual void Show() {}
};

/// Profiles, and the friends of the signed-in account, which are remembered for three minutes. All times are UTC.
class ProfileRepo : public Port<ProfileRepo> {
public:
    /// The signed-in account's own, always fresh. From then on HalvexId is the account.
    virtual Promise<HalvexAccountInfo> MyProfile() { return Rejected(HalvexAccountInfo()); }
    virtual Promise<HalvexAccountInfo> Profile(const Guid& id) { return Resolved(HalvexAccountInfo()); }

    /// Those who have been asked, too.
    virtual Promise<std::vector<FriendInfo>> MyFriends() { return Rejected(std::vector<FriendInfo>()); }
    virtual Promise<std::vector<FriendInfo>> Friends(const Guid& id) { return Rejected(std::vector<FriendInfo>()); }

    /// The platform has been told already; this changes what is remembered.
    virtual void AddFriend(const FriendInfo& info) {}
    virtual void RemoveFriend(const Guid& id) {}

    /// What is remembered; nobody asks the platform.
    virtual bool IsFriend(const Guid& id) const { return false; }
    virtual bool SentFriendRequestTo(const Guid& id) const { return false; }
    virtual bool GotFriendRequestFrom(const Guid& id) const { return false; }
    virtual std::vector<FriendInfo> GetFriends() const { return {}; }
    /// A friend, or somebody who has asked or been asked.
    virtual std::optional<FriendInfo> Find(const Guid& id) const { return {}; }

    /// Forgets it all.
    virtual void Logout() {}
};

/// A picture under the name by which the platform knows it.
struct ProfilePic {
    QString Name;
    QImage Picture;
};

/// Pictures of people: from memory, built in, from the cache or downloaded.
class ProfilePicsRepo : public Port<ProfilePicsRepo> {
public:
    /// Rejected when the picture cannot be had. An empty name stands for the game's standard picture.
    virtual Promise<QImage> GetProfilePic(const QString& id) { return Resolved(QImage()); }
    /// All that the signed-in account may choose from, in the platform's order.
    virtual Promise<std::vector<ProfilePic>> GetAvailableProfilePics() { return Rejected(std::vector<ProfilePic>()); }
    virtual bool IsTextureLoaded(const QString& name) const { return false; }
    virtual void UnloadTexture2D(const QString& name) {}
    virtual void UnloadTexture2D(const QImage& picture) {}
};

}  // namespace ulvar::ports

namespace ulvar {

/// The signed-in account's.
inline Guid OwnId() { return ports::HalvexIdentityManager::Instance().HalvexId(); }

}  // namespace ulvar
