#pragma once

#include "client/ports/identity/People.h"

#include <QObject>

namespace ulvar {

class ProfileRepo : public QObject, public ports::ProfileRepo {
public:
    /// Listens to the platform's news of friends.
    ProfileRepo();

    Promise<HalvexAccountInfo> MyProfile() override;
    Promise<HalvexAccountInfo> Profile(const Guid& id) override;
    Promise<std::vector<FriendInfo>> MyFriends() override;
    Promise<std::vector<FriendInfo>> Friends(const Guid& id) override;
    Promise<> LoadFriendsAnew() override;
    void AddFriend(const FriendInfo& info) override;
    void RemoveFriend(const Guid& id) override;
    bool IsFriend(const Guid& id) const override;
    std::vector<FriendInfo> GetFriends() const override;
    std::optional<FriendInfo> Find(const Guid& id) const override;
    void Logout() override;

private:
    Promise<std::vector<FriendInfo>> Fetch(const Guid& id);
    std::vector<FriendInfo> All() const;

    Dictionary<Guid, FriendInfo> friends_;
    /// When the platform has last told the list of friends, on the frame loop's clock.
    std::optional<double> lastReply_;
    std::optional<Deferred<std::vector<FriendInfo>>> pending_;
};

}  // namespace ulvar
