#pragma once

#include "client/core/Manager.h"
#include "client/ports/menu/Start.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The main menu for its pages: MainMenu.leave().
class QmlMainMenu : public Manager {
    Q_OBJECT
    QML_NAMED_ELEMENT(MainMenu)
    QML_SINGLETON

public:
    /// From any page to the first one, and from there out of the program.
    Q_INVOKABLE void leave() {
        auto& menu = ports::MenuScreenManager::Instance();
        menu.Tab() == MenuTab::NewGame1 ? menu.Quit() : menu.PlayClicked();
    }
};

}  // namespace ulvar
