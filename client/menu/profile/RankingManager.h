#pragma once

#include "client/menu/profile/ProfileManager.h"

namespace ulvar {

/// The best players, and those around whoever's profile is shown.
class RankingManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(int place READ Place NOTIFY changed)

public:
    explicit RankingManager(ProfileManager& profile);

    const RankingInfo& Ranking() const { return ranking_; }
    /// Among all players, from 1; 0 when nobody knows.
    int Place() const { return ranking_.MyRank; }

Q_SIGNALS:
    void changed();

private:
    void Load();

    ProfileManager& profile_;
    RankingInfo ranking_;
};

}  // namespace ulvar
