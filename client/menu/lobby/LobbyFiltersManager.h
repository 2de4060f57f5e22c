#pragma once

#include "client/core/Manager.h"
#include "rules/protocol/LobbySignals.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// What people look for among the public lobbies, and how many of those they want to join at once. All of it is kept in
/// the preferences, where new lobbies find their settings too.
class LobbyFiltersManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")

public:
    /// Whether anything is looked for.
    bool AnyFilters() const { return false; }
    /// Everything but the order and whether full lobbies count, which the list adds.
    LobbyFilterSignal Search() const { return {}; }
    /// Of lobbies that are opened here: the settings that people have chosen last.
    std::shared_ptr<IAdditionalGameData> Settings() const;

Q_SIGNALS:
    void changed();
    /// People look for something else: the list loads anew.
    void searched();
};

}  // namespace ulvar
