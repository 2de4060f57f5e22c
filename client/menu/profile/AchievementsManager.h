#pragma once

#include "client/menu/profile/Achievements.h"
#include "client/menu/profile/ProfileManager.h"

namespace ulvar {

/// Announces what the user has earned, and knows what whoever's profile is shown has.
class AchievementsManager : public Manager, public ports::AchievementsManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(QList<ulvar::Achievement> achievements READ All CONSTANT)
    Q_PROPERTY(QList<int> counts READ Counts NOTIFY changed)
    Q_PROPERTY(int earned READ Earned NOTIFY changed)
    /// Nobody knows whether there are any.
    Q_PROPERTY(bool failed MEMBER hasFailed_ NOTIFY changed)

public:
    explicit AchievementsManager(ProfileManager& profile);

    void UnlockAchievement(const Guid& userId, const std::string& name, bool checkGame) override;
    Promise<> LoadOwn() override;
    void UnlockQueuedAchievements() override;

    static QList<Achievement> All() { return {Achievements().begin(), Achievements().end()}; }
    /// How often whoever's profile is shown has earned each of them.
    QList<int> Counts() const;
    int Earned() const;

    Q_INVOKABLE void open(int index);

Q_SIGNALS:
    void changed();

private:
    using Known = Dictionary<std::string, AchievementTuple>;

    void LoadShown();
    void Announce();

    ProfileManager& profile_;
    Known shown_;
    bool hasFailed_ = false;

    /// What the user had when the platform was asked, and what has been announced since.
    std::optional<Known> own_;
    std::optional<Promise<>> loading_;
    /// What waits until a game is left and the platform can be asked.
    std::vector<std::string> queue_;
};

}  // namespace ulvar
