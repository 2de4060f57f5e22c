#pragma once

#include "client/menu/profile/ProfileManager.h"

namespace ulvar {

/// Announces what the user has earned, and knows what whoever's profile is shown has.
class AchievementsManager : public Manager, public ports::AchievementsManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(int earned READ Earned NOTIFY changed)

public:
    explicit AchievementsManager(ProfileManager& profile);

    void UnlockAchievement(const Guid& userId, const std::string& name, bool checkGame) override;
    void UnlockQueuedAchievements() override;

    /// By whoever's profile is shown.
    bool IsEarned(const std::string& name) const;
    int Earned() const;

Q_SIGNALS:
    void changed();

private:
    using Known = Dictionary<std::string, AchievementTuple>;

    void Load();
    void Announce(Known known);

    ProfileManager& profile_;
    Known shown_;
    /// What waits until a game is left and the platform can be asked.
    std::vector<std::string> queue_;
};

}  // namespace ulvar
