#pragma once

#include "client/core/Manager.h"
#include "client/ports/menu/Start.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Switches between the tabs of the main menu with the controller's bumpers and triggers. Those on one side lead to the
/// next tab of the same group, those on the other side to the other group: playing on the right, people on the left.
class ControllerMenuTabManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QStringList hints READ Hints NOTIFY changed)

public:
    /// Made after the InputTypeHelper.
    ControllerMenuTabManager();

    /// By tab: the button that leads there now, such as "LB".
    QStringList Hints() const;

Q_SIGNALS:
    void changed();

private:
    void Update();

    MenuTab tab_ = MenuTab::Count;
};

}  // namespace ulvar
