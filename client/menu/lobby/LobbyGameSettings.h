#pragma once

#include "client/menu/newgame/GameSettings.h"

/// The game settings that lobbies offer: fewer than local games have.
namespace ulvar::LobbyGameSettings {

/// For a SettingList. A choice that lobbies don't offer stays empty. Two players always have the same number of
/// sectors; with more seats nobody knows yet how many will play.
QList<SettingRow> RowsOf(const UlvarAdditionalData& settings, int seats = 0);
/// Changes what one of the rows shows.
void Change(UlvarAdditionalData& settings, const QString& name, int value);
/// What people have chosen last, in a lobby, for a search or for a local game.
UlvarAdditionalData LastChosen();

}  // namespace ulvar::LobbyGameSettings
