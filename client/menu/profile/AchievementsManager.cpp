#include "client/menu/profile/AchievementsManager.h"

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/Calls.h"

#include <algorithm>

namespace ulvar {

namespace {

Dictionary<std::string, AchievementTuple> KnownFrom(const AchievementsInfoSignal& reply) {
    if (!reply.AchievementInfo) return {};
    return reply.AchievementInfo->TriggeredAchievements.value_or(Dictionary<std::string, AchievementTuple>());
}

}  // namespace

AchievementsManager::AchievementsManager(ProfileManager& profile) : profile_(profile) {
    connect(&profile, &ProfileManager::shown, this, &AchievementsManager::Load);
}

// Of the user

void AchievementsManager::UnlockAchievement(const Guid&, const std::string& name, bool) {
    if (!Contains(queue_, name)) queue_.push_back(name);
}

void AchievementsManager::UnlockQueuedAchievements() {
    if (queue_.empty()) return;
    ports::Platform::Instance()
        .Call(GameCalls::MyAchievementsForGame)
        .Done(this, [this](const AchievementsInfoSignal& reply) { Announce(KnownFrom(reply)); });
}

void AchievementsManager::Announce(Known known) {
    for (const std::string& name : std::exchange(queue_, {})) {
        const AchievementTuple* achievement = known.Find(name);
        if (achievement && achievement->Unlocked) continue;
        ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/NotificationAchievement"));
    }
}

// Of whoever is shown

void AchievementsManager::Load() {
    shown_ = {};
    Q_EMIT changed();
    ports::Platform::Instance()
        .Call(GameCalls::Achievements, GuidSignal(profile_.Profile().HalvexId))
        .Done(this, [this, showing = profile_.Showing()](const AchievementsInfoSignal& reply) {
            if (showing != profile_.Showing()) return;
            shown_ = KnownFrom(reply);
            Q_EMIT changed();
        });
}

bool AchievementsManager::IsEarned(const std::string& name) const {
    const AchievementTuple* achievement = shown_.Find(name);
    return achievement && achievement->Unlocked;
}

int AchievementsManager::Earned() const {
    return static_cast<int>(std::ranges::count_if(shown_, [](const auto& entry) { return entry.second.Unlocked; }));
}

}  // namespace ulvar
