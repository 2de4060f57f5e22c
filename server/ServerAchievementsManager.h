#pragma once

#include "rules/model/PlatformRecords.h"
#include "rules/model/Player.h"

namespace ulvar {

/// Finds the achievements that players have earned on the platform. It remembers nothing: whoever asks twice gets them
/// twice.
class ServerAchievementsManager {
public:
    struct AchievementHolder {
        Guid UserId;
        std::string GamePrefix;
        std::string AchievementName;
    };
    std::vector<AchievementHolder> AchievementsToUnlock;
    /// One message for the player's devices with each of them.
    std::vector<std::shared_ptr<HalvexMessageBase>> MsgsToSend;

    void UnlockAchievement(const Guid& userid, const std::string& achievement);
    void CheckStatisticsAchievements(const Statistics& statistics, const Guid& userid);
    /// For winning against a much stronger player.
    void ExecuteEloQuentAchievement(const Guid& winnerid) { UnlockAchievement(winnerid, "DavidGoliath"); }
};

}  // namespace ulvar
