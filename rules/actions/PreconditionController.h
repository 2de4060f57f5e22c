#pragma once

#include "rules/model/Game.h"

/// May a player take an action now? Asking never changes the game.
namespace ulvar::PreconditionController {

/// `justchecking` asks quietly; otherwise an unmet condition that is not marked Unblocked is an error, because the
/// rules run only actions whose conditions they expect to hold.
bool CheckAllPreconditions(const UlvarActionBase& action, const Game& game, const Player& player, bool justchecking);
bool EvaluatePrecondition(const PreconditionBase& precondition, const Game& game, const Player& activePlayer,
                          bool justchecking);

// Tests that other rules ask directly
bool EvaluateHasMinResourcesPrecondition(const HasMinResourcesPrecondition& precondition, const Player& activePlayer);
bool EvaluateHasGreenFederationPrecondition(const Player& activePlayer);
bool EvaluateHasTechTileToCoverPrecondition(const Player& activePlayer);
bool EvaluateCanAdvanceInSpecificResearchPrecondition(ResearchArea area, const Game& game, const Player& activePlayer);

// Tests of the board
bool EvaluateCanPlaceSpecificMinePrecondition(const CanPlaceSpecificMinePrecondition& precondition, const Game& game,
                                              const Player& activePlayer);
bool EvaluateCanPlaceAnyMinePrecondition(const CanPlaceAnyMinePrecondition& precondition, const Game& game,
                                         const Player& activePlayer);
bool EvaluateCanUpgradeSpecificBuildingPrecondition(const CanUpgradeSpecificBuildingPrecondition& precondition,
                                                    const Game& game, const Player& activePlayer);
bool EvaluateCanStartVessaProjectPrecondition(const CanStartVessaProjectPrecondition& precondition, const Game& game,
                                              const Player& activePlayer);
bool EvaluateCanStartSpecificVessaProjectPrecondition(const CanStartSpecificVessaProjectPrecondition& precondition,
                                                      const Game& game, const Player& activePlayer);
bool EvaluateCanFormFederationPrecondition(const CanFormFederationPrecondition& precondition, const Game& game,
                                           const Player& activePlayer);

}  // namespace ulvar::PreconditionController
