#pragma once

#include <QString>

namespace ulvar {

/// Brings an online game on screen, wherever people are: they have opened news of it outside of this program, or named
/// it when they started it. Without a game, or with something that is none, it leads to the list of running games.
void OpenGameFromOutside(const QString& gameId);

}  // namespace ulvar
