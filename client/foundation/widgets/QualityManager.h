#pragma once

#include "client/core/Manager.h"
#include "client/core/Singleton.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Whether animations are shown that only decorate and cost power. The user's choice is stored. In QML: `Theme.hd`.
class QualityManager : public Manager, public Singleton<QualityManager> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool qualitySetting READ QualitySetting WRITE SetQualitySetting NOTIFY changed)

public:
    QualityManager();

    bool QualitySetting() const;
    void SetQualitySetting(bool high);

Q_SIGNALS:
    void changed();
};

}  // namespace ulvar
