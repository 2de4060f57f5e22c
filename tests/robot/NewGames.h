#pragma once

#include "client/commands/core/Lifecycle.h"

namespace ulvar {

/// What somebody wants of a game. The seed decides about everything that is left open.
struct GameWishes {
    int Seed = 1;
    int Seats = 0;
    ulvar::Faction Faction = ulvar::Faction::None;
    /// Has its own seats and factions. The seed decides about the level.
    ChallengeType Scenario = ChallengeType::NONE;
};

/// A local game of one person and computer players. Over many seeds there are all rules, all ways to get a faction and
/// boards of every size.
Lifecycle::NewGame GameAsWished(const GameWishes& wishes);

}  // namespace ulvar
