#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"
#include "rules/protocol/AccountRecords.h"

#include <QImage>
#include <QString>
#include <functional>

namespace ulvar::ports {

/// The reason with which a sign-in is rejected when the user has cancelled it. No message is shown for it.
inline const QString SignInCancelled = QStringLiteral("Cancel");

/// The signed-in account and its access token for the platform. To be used on the main thread only; other threads use
/// FrameLoop::Post.
///
///     ports::HalvexIdentityManager::Instance().AccessToken().Done(this, [this](const QString& token) { … });
class HalvexIdentityManager : public Port<HalvexIdentityManager> {
public:
    /// The id of the signed-in account; empty while nobody is signed in. The device stores it, so it is known from the
    /// start of the program, even if the platform can't be reached.
    virtual Guid HalvexId() const { return {}; }
    virtual void SetHalvexId(const Guid& id) {}

    /// Signs in with what this device has stored, or asks the user. Calls during a sign-in share its result. Resolves
    /// with "Success". A rejection's value is the reason, such as that there is no platform or the user has cancelled.
    virtual Promise<QString> RegisterOrLogin() { return Rejected(QString()); }
    /// Signs in like RegisterOrLogin, when the user hasn't asked for it. After the user has cancelled a sign-in, it no
    /// longer asks.
    virtual Promise<QString> RegisterOrLoginByItself() { return Rejected(QString()); }

    /// Tells that a call needs a sign-in. A user who has cancelled one is asked again if the call may come of something
    /// that the user has done since.
    virtual void AskAgainForCall() {}
    /// Acts as if the user had just cancelled a sign-in.
    virtual void StopAsking() {}
    /// The token for calls to the platform. Signs in first if necessary. A rejection's value is the reason.
    virtual Promise<QString> AccessToken() { return Rejected(QString()); }
    virtual bool CheckAccessTokenValid() const { return false; }
    /// Called when the platform has refused the token. The next call gets another one, for which the user may be asked.
    virtual void TokenRefused() {}
    /// Forgets the sign-in on this device. The next call asks the user.
    virtual void ForgetSignIn() {}
    /// Replaces the token by one that the platform will refuse. For developers.
    virtual void InvalidateAccessToken() {}

    /// Signs out, closes the connection to the platform and forgets the friends.
    virtual void Logout() {}
};

/// The games service of an Android device. Other devices have none.
class GamesService : public Port<GamesService> {
public:
    /// Prepares the service. False when there is none. With `withServerAuthCode`, GetServerAuthCode has a code by which
    /// the platform can ask the service who the user is.
    virtual bool Activate(bool withServerAuthCode) { return false; }
    /// Signs in to the service, which may ask the user. `done` gets "Success" or the name of the error.
    virtual void Authenticate(std::function<void(const QString& status)> done) { done("Failed"); }
    virtual QString GetServerAuthCode() { return {}; }
    virtual void SignOut() {}
    /// Gives the user an achievement, named as on the platform.
    virtual void Unlock(const std::string& achievement) {}
};

class AccountMerger : public Port<AccountMerger> {
public:
    virtual void Show() {}
};

/// Profiles of accounts, and the signed-in account's friends. Friends are kept for three minutes. All times are UTC.
class ProfileRepo : public Port<ProfileRepo> {
public:
    /// The profile of the signed-in account, always loaded from the platform. Its id becomes the HalvexId.
    virtual Promise<HalvexAccountInfo> MyProfile() { return Rejected(HalvexAccountInfo()); }
    virtual Promise<HalvexAccountInfo> Profile(const Guid& id) { return Resolved(HalvexAccountInfo()); }

    /// The friends of the signed-in account, and the people who have been asked to be one.
    virtual Promise<std::vector<FriendInfo>> MyFriends() { return Rejected(std::vector<FriendInfo>()); }
    virtual Promise<std::vector<FriendInfo>> Friends(const Guid& id) { return Rejected(std::vector<FriendInfo>()); }
    /// Loads the signed-in account's friends again, even if they are still kept. Resolves also when that has failed.
    virtual Promise<> LoadFriendsAnew() { return Resolved(); }

    /// Adds or removes a friend in memory only. The caller has already told the platform.
    virtual void AddFriend(const FriendInfo& info) {}
    virtual void RemoveFriend(const Guid& id) {}

    /// Friends as they are in memory, without a call to the platform.
    virtual bool IsFriend(const Guid& id) const { return false; }
    virtual std::vector<FriendInfo> GetFriends() const { return {}; }
    /// A friend, or somebody who has sent or received a friend request. Nothing for anybody else.
    virtual std::optional<FriendInfo> Find(const Guid& id) const { return {}; }

    /// Forgets all profiles and friends.
    virtual void Logout() {}
};

/// A profile picture and the platform's name for it.
struct ProfilePic {
    QString Name;
    QImage Picture;
};

/// Profile pictures. They come from memory, from the program itself, from the disk or from the platform.
class ProfilePicsRepo : public Port<ProfilePicsRepo> {
public:
    /// The picture with this name; an empty name gives the standard picture. Rejected when the picture can't be loaded.
    virtual Promise<QImage> GetProfilePic(const QString& id) { return Resolved(QImage()); }
    /// All pictures that the signed-in account may use, in the platform's order.
    virtual Promise<std::vector<ProfilePic>> GetAvailableProfilePics() { return Rejected(std::vector<ProfilePic>()); }
    virtual bool IsTextureLoaded(const QString& name) const { return false; }
    virtual void UnloadTexture2D(const QString& name) {}
    virtual void UnloadTexture2D(const QImage& picture) {}
};

}  // namespace ulvar::ports

namespace ulvar {

/// The id of the signed-in account; empty while nobody is signed in.
inline Guid OwnId() { return ports::HalvexIdentityManager::Instance().HalvexId(); }

}  // namespace ulvar
