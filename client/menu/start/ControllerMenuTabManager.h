#pragma once

#include "client/core/Manager.h"
#include "client/foundation/input/Gamepad.h"
#include "client/menu/start/MenuScreenManager.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Switches between the pages of the main menu with a controller's bumpers and triggers. Those on the right lead to the
/// pages for playing, those on the left to the pages about players. A bumper leads to the first page and then from one
/// to the next; a trigger leads to the last page and then back.
class ControllerMenuTabManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(QStringList hints READ Hints NOTIFY changed)

public:
    /// Needs the InputTypeHelper, which has to be made before.
    explicit ControllerMenuTabManager(MenuScreenManager& menu);

    /// The tab to which a button leads from the current one; MenuTab::Count if there is none.
    static MenuTab LeadTo(const QList<MenuEntry>& entries, Gamepad::Button button);
    /// For each tab the button that leads there from the current one, such as "LB"; empty if no button does.
    QStringList Hints() const;

private:
    void Update();

    MenuScreenManager& menu_;
};

}  // namespace ulvar
