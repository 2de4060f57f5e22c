#pragma once

#include <QString>

namespace ulvar {

/// Brings an online game on screen, from the menu or from another game. The user has opened news of the game outside of
/// the program, or named the game at the program's start. An empty or wrong id leads to the list of running games.
void OpenGameFromOutside(const QString& gameId);

}  // namespace ulvar
