#pragma once

#include "client/core/Manager.h"
#include "rules/base/Guid.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// With two switches a player says how the brainstone is used, and both questions about it can be answered from them.
class BrainstoneSwitches : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool spends MEMBER Spends NOTIFY changed)
    Q_PROPERTY(bool burns MEMBER Burns NOTIFY changed)

public:
    bool Spends = false;
    bool Burns = false;

    /// Whether it pays.
    void DoSpendBrainstone(const Guid& playerId) const;
    /// Whether it goes in place of a power token.
    void DoUseBrainstoneAsTokenLost(const Guid& playerId) const;

Q_SIGNALS:
    void changed();
};

}  // namespace ulvar
