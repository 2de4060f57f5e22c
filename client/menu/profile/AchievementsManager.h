#pragma once

#include "client/menu/profile/Achievements.h"
#include "client/menu/profile/ProfileManager.h"

namespace ulvar {

/// Announces the achievements that the user earns, and loads those of the player whose profile is shown.
class AchievementsManager : public Manager, public ports::AchievementsManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(QList<ulvar::Achievement> achievements READ All NOTIFY changed)
    Q_PROPERTY(QList<int> counts READ Counts NOTIFY changed)
    Q_PROPERTY(int earned READ Earned NOTIFY changed)
    /// Whether the shown player's achievements could not be loaded.
    Q_PROPERTY(bool failed MEMBER hasFailed_ NOTIFY changed)

public:
    explicit AchievementsManager(ProfileManager& profile);

    void UnlockAchievement(const std::string& name) override;
    Promise<> LoadOwn() override;
    void UnlockQueuedAchievements() override;

    static QList<Achievement> All() { return {Achievements().begin(), Achievements().end()}; }
    /// How often the shown player has earned each achievement, in the order of `achievements`.
    QList<int> Counts() const;
    int Earned() const;

    Q_INVOKABLE void open(int index);

private:
    using Known = Dictionary<std::string, AchievementTuple>;

    void LoadShown();
    void Announce();

    ProfileManager& profile_;
    Known shown_;
    bool hasFailed_ = false;

    /// The user's achievements: those that the platform knew when asked, and those that have been announced since.
    std::optional<Known> own_;
    std::optional<Promise<>> loading_;
    /// New achievements, announced when the user leaves the game and the platform can be asked for the earlier ones.
    std::vector<std::string> queue_;
};

}  // namespace ulvar
