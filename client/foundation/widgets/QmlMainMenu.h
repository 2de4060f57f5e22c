#pragma once

#include "client/core/Manager.h"
#include "client/ports/menu/Start.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The main menu for its pages: MainMenu.quit().
class QmlMainMenu : public Manager {
    Q_OBJECT
    QML_NAMED_ELEMENT(MainMenu)
    QML_SINGLETON

public:
    Q_INVOKABLE void quit() { ports::MenuScreenManager::Instance().Quit(); }
};

}  // namespace ulvar
