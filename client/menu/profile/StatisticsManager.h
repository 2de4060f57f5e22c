#pragma once

#include "client/menu/profile/ProfileManager.h"
#include "rules/model/PlatformRecords.h"

namespace ulvar {

/// How whoever's profile is shown has played this game on the platform.
class StatisticsManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(int rating READ Rating NOTIFY changed)

public:
    explicit StatisticsManager(ProfileManager& profile);

    /// Of all games that were played there; nothing until it has arrived.
    const std::shared_ptr<IGameStatistics>& Statistics() const { return statistics_; }
    /// 0 when there is none.
    int Rating() const { return statistics_ ? statistics_->CurrentELOScore : 0; }

Q_SIGNALS:
    void changed();

private:
    void Load();

    ProfileManager& profile_;
    std::shared_ptr<IGameStatistics> statistics_;
};

}  // namespace ulvar
