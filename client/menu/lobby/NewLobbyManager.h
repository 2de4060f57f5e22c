#pragma once

#include "client/menu/lobby/LobbyFiltersManager.h"
#include "client/menu/lobby/LobbyRoomManager.h"

namespace ulvar {

/// Opens a new lobby: its name, kind and seats, and for whom it is.
class NewLobbyManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")

public:
    NewLobbyManager(LobbyCounts& counts, LobbyFiltersManager& filters, LobbyRoomManager& room)
        : counts_(counts), filters_(filters), room_(room) {}

    /// The form comes on screen.
    void Load() {}

Q_SIGNALS:
    void changed();

private:
    [[maybe_unused]] LobbyCounts& counts_;
    [[maybe_unused]] LobbyFiltersManager& filters_;
    [[maybe_unused]] LobbyRoomManager& room_;
};

}  // namespace ulvar
