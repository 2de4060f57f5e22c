#pragma once

#include "client/core/Manager.h"
#include "rules/base/Guid.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Two switches that say how the brainstone is used. They answer both questions of the rules about it.
class BrainstoneSwitches : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool spends MEMBER Spends NOTIFY changed)
    Q_PROPERTY(bool burns MEMBER Burns NOTIFY changed)

public:
    bool Spends = false;
    bool Burns = false;

    void DoSpendBrainstone(const Guid& playerId) const;
    void DoUseBrainstoneAsTokenLost(const Guid& playerId) const;

Q_SIGNALS:
    void changed();
};

}  // namespace ulvar
