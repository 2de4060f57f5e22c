#pragma once

#include "rules/content/ContentBuilder.h"

/// The actions that lead a game from player to player and from phase to phase.
namespace ulvar::ActionController {

using content::Do;

inline ActionPtr ToPlayer(const Guid& player) {
    return Do<ChangePlayerAction>().With(&ChangePlayerAction::NewId, player);
}

inline ActionPtr ToPhase(GamePhase phase) {
    return Do<ChangeGamePhaseAction>().With(&ChangeGamePhaseAction::NewPhase, phase);
}

}  // namespace ulvar::ActionController
