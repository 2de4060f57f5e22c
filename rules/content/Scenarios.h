#pragma once

#include "rules/base/Collections.h"
#include "rules/model/Vocabulary.h"

namespace ulvar {

/// The fixed choices with which a scenario is set up.
struct ScenarioPreset {
    ChallengeType Challenge;
    int RandomSeed;
    /// In seat order.
    InlineList<Faction, 4> Factions;
    /// One flag per sector location, where the scenario has a board of its own shape.
    std::optional<std::array<bool, 13>> SpecificSectors;
};

/// Throws for a free game and for scenarios that cannot be played.
const ScenarioPreset& PresetOf(ChallengeType challenge);

}  // namespace ulvar
