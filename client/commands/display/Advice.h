#pragma once

#include "rules/base/Guid.h"
#include "rules/model/Vocabulary.h"

namespace ulvar {

/// Shows the help about a kind of action, unless the player has read it.
void ShowHelp(const Guid& playerId, InGameHelpType type);
/// Closes the help, because the player has decided, or because something else opens in its place.
void CloseHelp();
/// Closes the help on phones, where it would cover what the player opens next.
void MakeRoomForNext();
/// Whether a warning about the last move is open. The player can still take the move back.
bool IsWarningOpen();

}  // namespace ulvar
