#pragma once

#include "client/menu/lobby/LobbyRoomManager.h"

#include <QVariantList>

namespace ulvar {

/// The game settings of the open lobby. Its host changes them; from others a change is a request in the chat.
class LobbySettingsManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(QVariantList rows READ Rows NOTIFY changed)

public:
    explicit LobbySettingsManager(LobbyRoomManager& room) : room_(room) {
        connect(&room, &LobbyRoomManager::changed, this, &LobbySettingsManager::changed);
    }

    /// For a SettingList.
    QVariantList Rows() const { return {}; }

    Q_INVOKABLE void change(const QString& name, int value) {}

Q_SIGNALS:
    void changed();

private:
    LobbyRoomManager& room_;
};

}  // namespace ulvar
