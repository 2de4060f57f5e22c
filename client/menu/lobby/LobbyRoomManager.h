#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/lobby/LobbyChat.h"
#include "client/menu/lobby/LobbyCounts.h"
#include "client/menu/people/PlayersManager.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// The open lobby: its seats, invitations, settings and chat. The lobby itself lives on the platform, which tells of
/// changes as long as this page is open.
class LobbyRoomManager : public Manager, public ports::MenuPage, public ports::LobbysManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(ulvar::ChatManager* chat READ Chat CONSTANT)
    Q_PROPERTY(ulvar::PlayersManager* players READ Players CONSTANT)
    Q_PROPERTY(QString name READ Name NOTIFY changed)
    Q_PROPERTY(QString kind READ Kind NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)

public:
    LobbyRoomManager(LobbyCounts& counts, PlayersManager& players);

    /// Shows what the list knows while it loads the rest.
    void Enter(const CompactLobby& summary);
    /// One that the user has just opened.
    void Enter(const Lobby& lobby, const std::vector<LobbyPlayer>& players);
    /// None while it loads, and when the page is closed.
    const std::optional<Lobby>& Current() const { return lobby_; }

    Tweener* Page() override { return &tweener_; }
    void Leave() override;
    ChatManager* Chat() { return &chat_; }
    PlayersManager* Players() { return &players_; }
    QString Name() const { return QString::fromStdString(summary_.Name.value_or("")).simplified(); }
    QString Kind() const;
    bool IsLoading() const { return !lobby_; }

    void UpdateLobbysInfo() override { counts_.Load(); }
    void LobbyGameSettingsUpdated(const NotifyLobbyGameSettingsUpdatedMessage& message) override;
    void LobbyInviteUpdated(const NotifyLobbyInviteUpdatedMessage& message) override;

    Q_INVOKABLE void back();

Q_SIGNALS:
    void changed();

private:
    void Load();
    void Quit();

    LobbyCounts& counts_;
    PlayersManager& players_;
    LobbyChat chat_{ChatTargetType::Lobby};
    Tweener tweener_;
    /// Without an id, no lobby is open.
    CompactLobby summary_;
    std::optional<Lobby> lobby_;
    std::vector<LobbyPlayer> people_;
    /// A late answer about an earlier lobby is dropped.
    int load_ = 0;
};

}  // namespace ulvar
