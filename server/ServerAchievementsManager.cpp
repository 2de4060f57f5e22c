/*
 * Collects unlocked achievements in two parallel lists, one entry to store and one message to send
 * for each. CheckStatisticsAchievements derives them from the totals alone and passes them to
 * UnlockAchievement.
 */
#include "server/ServerAchievementsManager.h"

#include "rules/protocol/ServiceMessages.h"

namespace ulvar {

void ServerAchievementsManager::UnlockAchievement(const Guid& userid, const std::string& achievement) {
    constexpr auto prefix = "ulvar";
    AchievementsToUnlock.push_back({userid, prefix, achievement});
    const auto message = std::make_shared<NotifyAchievementUnlocked>();
    message->AchievementType = achievement;
    message->GameUniqueIdentifier = prefix;
    message->UserId = userid;
    MsgsToSend.push_back(message);
}

void ServerAchievementsManager::CheckStatisticsAchievements(const Statistics& statistics, const Guid& userid) {
    // This one has no condition: having statistics checked is enough.
    UnlockAchievement(userid, "Noob");
    if (statistics.WonMatches >= 100) UnlockAchievement(userid, "Champion");
    // The faction's number is the index into the wins, and its name serves as the achievement's.
    for (int faction = 0; faction < +Faction::COUNT; ++faction)
        if (statistics.WonAsFaction[faction] >= 1) UnlockAchievement(userid, NameOf(static_cast<Faction>(faction)));
}

}  // namespace ulvar
