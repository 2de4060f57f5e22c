#pragma once

#include "client/core/Manager.h"
#include "client/foundation/input/Gamepad.h"
#include "client/menu/start/MenuScreenManager.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Switches between the places of the main menu with the controller's bumpers and triggers, those on the right to play,
/// those on the left to people. A bumper leads to the first of them, then on from one to the next; a trigger to the
/// last, then back.
class ControllerMenuTabManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(QStringList hints READ Hints NOTIFY changed)

public:
    /// Made after the InputTypeHelper.
    explicit ControllerMenuTabManager(MenuScreenManager& menu);

    /// The tab to which a button leads from the current one; MenuTab::Count for none.
    static MenuTab LeadTo(const QList<MenuEntry>& entries, Gamepad::Button button);
    /// By tab: the button that leads there now, such as "LB".
    QStringList Hints() const;

Q_SIGNALS:
    void changed();

private:
    void Update();

    MenuScreenManager& menu_;
};

}  // namespace ulvar
