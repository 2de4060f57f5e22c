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
    Q_PROPERTY(bool playing READ IsPlaying NOTIFY changed)

public:
    /// Made after the InputTypeHelper.
    ControllerMenuTabManager();

    /// A tab of the group on the right is open. Hints beside the buttons follow it.
    bool IsPlaying() const { return isPlaying_; }

Q_SIGNALS:
    void changed();

private:
    void Update();

    bool isPlaying_ = true;
};

}  // namespace ulvar
