#pragma once

#include "rules/base/Guid.h"
#include "rules/model/Vocabulary.h"

namespace ulvar {

/// Explains a kind of action when its button is pressed, until the player has read it.
void ShowHelp(const Guid& playerId, InGameHelpType type);
/// Whoever has decided, or goes on to something else, needs no help with it any more.
void CloseHelp();
/// The move that it is about can still be taken back.
bool IsWarningOpen();

}  // namespace ulvar
