#pragma once

#include "rules/model/ActionRecords.h"

namespace ulvar {

/// A component's Id is its index in the game's full list of its kind. Tiles, tokens and scorings never change during
/// play and are shared by a game and its copies; boosters do change.

struct TechTile {
    int Id = 0;
    bool Advanced = false;
    ActionPtr ActionWhenTaken;
    ActionPtr ActionWhenCovered;
    ULVAR_RECORD(TechTile, Id, Advanced, ActionWhenTaken, ActionWhenCovered)
};

/// A federation token.
struct Federation {
    int Id = 0;
    bool StartsGreen = false;
    std::shared_ptr<GainResourceAction> BonusResources;
    ULVAR_RECORD(Federation, Id, StartsGreen, BonusResources)
};

struct RoundBooster {
    int Id = 0;
    std::shared_ptr<GainResourceAction> IncomeAction;
    /// The holder's special action, if the booster has one.
    ActionPtr AdditionalActions;
    ActionPtr WhenPassedAction;
    Guid Owner;
    ULVAR_RECORD(RoundBooster, Id, IncomeAction, AdditionalActions, WhenPassedAction, Owner)
};

struct RoundScoring {
    int Id = 0;
    int ScoreAmount = 0;
    std::vector<ActionType> TriggerActionTypes;
    Resource SpecificResourceForSpendResourceTrigger{};
    ULVAR_RECORD(RoundScoring, Id, ScoreAmount, TriggerActionTypes, SpecificResourceForSpendResourceTrigger)
};

struct EndScoring {
    int Id = 0;
    /// What the neutral competitor of a two-player game has.
    int NeutralAmount = 0;
    ULVAR_RECORD(EndScoring, Id, NeutralAmount)
};

}  // namespace ulvar
