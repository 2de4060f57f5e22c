#pragma once

#include "rules/base/Guid.h"
#include "rules/model/Vocabulary.h"

namespace ulvar {

/// Explains a kind of action when its button is pressed, until the player has read it.
void ShowHelp(const Guid& playerId, InGameHelpType type);
/// Whoever has decided needs no help with it any more.
void CloseHelp();
/// People go on to something else. Only on phones the help would lie over it.
void MakeRoomForNext();
/// The move that it is about can still be taken back.
bool IsWarningOpen();

}  // namespace ulvar
