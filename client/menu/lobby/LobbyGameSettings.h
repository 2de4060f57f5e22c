#pragma once

#include "client/menu/newgame/GameSettings.h"

/// The game settings that lobbies offer: fewer than local games have.
namespace ulvar::LobbyGameSettings {

/// The rows for a SettingList. A value that lobbies don't offer is shown as empty. The rules fix the number of sectors
/// for two players, so with two seats it can't be changed.
QList<SettingRow> RowsOf(const UlvarAdditionalData& settings, int seats = 0);
void Change(UlvarAdditionalData& settings, const QString& name, int value);
/// The settings that the user has chosen last: in a lobby, for a search or for a local game.
UlvarAdditionalData LastChosen();

}  // namespace ulvar::LobbyGameSettings
