#pragma once

#include "rules/actions/ActionRecords.h"

/// The actions that lead a game from player to player and from phase to phase.
namespace ulvar::ActionController {

inline ActionPtr ToPlayer(const Guid& player) {
    auto change = std::make_shared<ChangePlayerAction>();
    change->NewId = player;
    return change;
}

inline ActionPtr ToPhase(GamePhase phase) {
    auto change = std::make_shared<ChangeGamePhaseAction>();
    change->NewPhase = phase;
    return change;
}

} // namespace ulvar::ActionController
