#pragma once

#include "client/core/Manager.h"
#include "rules/base/Guid.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Two switches with which the player says how the brainstone is used. They answer both questions of the rules about
/// it.
class BrainstoneSwitches : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool spends MEMBER Spends NOTIFY changed)
    Q_PROPERTY(bool burns MEMBER Burns NOTIFY changed)

public:
    bool Spends = false;
    bool Burns = false;

    /// Answers whether the brainstone is spent as power.
    void DoSpendBrainstone(const Guid& playerId) const;
    /// Answers whether the brainstone is given away in place of a power token.
    void DoUseBrainstoneAsTokenLost(const Guid& playerId) const;

Q_SIGNALS:
    void changed();
};

}  // namespace ulvar
