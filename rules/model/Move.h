#pragma once

#include "rules/model/Vocabulary.h"

namespace ulvar {

/// The request that performs a decision; stored and sent by name.
ULVAR_ENUM(MoveKind, None, RequestCompleteInteger, RequestCompleteBoolean, RequestCompleteIntegerList,
           RequestCompleteEnumList, RequestEnumList, RequestActionList, RequestBuildMine, RequestBuildTradingStation,
           RequestBuildResearchLab, RequestBuildPlanetaryInstitute, RequestBuildAcademy, RequestAdvanceResearch,
           RequestStartVessaProject, RequestFormFederation, RequestBurnPower, RequestPass, RequestEndTurn,
           RequestPowerAction, RequestQICAction, RequestExchangeAction, RequestAdditionalAction)

/// One decision that can be performed: what computer players choose from and what players enter ahead of their turn.
struct AIActionHolder {
    MoveKind ActionIdentifier = MoveKind::None;
    /// What the decision is worth to a computer player.
    double Value = 0;
    /// The answer's numbers, hexes or choices; a truth value is 0 or 1.
    std::vector<int> Arguments;

    /// The same decision, whatever it is worth.
    bool IsEqual(const AIActionHolder& other) const {
        return ActionIdentifier == other.ActionIdentifier && Arguments == other.Arguments;
    }
    ULVAR_RECORD(AIActionHolder, ActionIdentifier, Value, Arguments)
};

} // namespace ulvar
