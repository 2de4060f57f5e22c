#pragma once

#include "client/core/Manager.h"
#include "client/ports/menu/Start.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Gives QML access to the main menu: MainMenu.leave().
class QmlMainMenu : public Manager {
    Q_OBJECT
    QML_NAMED_ELEMENT(MainMenu)
    QML_SINGLETON

public:
    /// Leads from any page to the first one. On the first page it asks whether to end the program.
    Q_INVOKABLE void leave() {
        auto& menu = ports::MenuScreenManager::Instance();
        menu.Tab() == MenuTab::NewGame1 ? menu.Quit() : menu.PlayClicked();
    }
};

}  // namespace ulvar
