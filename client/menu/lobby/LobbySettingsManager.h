#pragma once

#include "client/menu/lobby/LobbyGameSettings.h"
#include "client/menu/lobby/LobbyRoomManager.h"

namespace ulvar {

/// The open lobby's game settings. Its host changes them; when others change a setting, the chat asks the host for it.
class LobbySettingsManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(QList<ulvar::SettingRow> rows READ Rows NOTIFY changed)

public:
    explicit LobbySettingsManager(LobbyRoomManager& room);

    /// The rows for a SettingList. Empty while no lobby is open, and for a lobby of another game.
    QList<SettingRow> Rows() const;

    Q_INVOKABLE void change(const QString& name, int value);
    Q_INVOKABLE void explain(const QString& name);

private:
    struct Wish {
        Guid Lobby;
        std::shared_ptr<UlvarAdditionalData> Settings;
    };

    std::shared_ptr<UlvarAdditionalData> Current() const;
    void Send();
    void Request(const SettingRow& row, int value);

    LobbyRoomManager& room_;
    /// The host's settings until the platform has answered. Only one change is sent at a time; the newest follows it.
    std::optional<Wish> wish_;
    bool isSending_ = false;
};

}  // namespace ulvar
