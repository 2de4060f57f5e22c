#pragma once

#include "rules/model/Game.h"

namespace ulvar::GameLogicController {

/// The first half of a reply entry point: checks, stores and records the answer without completing the decision.
/// False when the game is over and the answer is dropped.
bool AcceptBoolean(Game& game, const Guid& playerId, bool boolean);
bool AcceptInteger(Game& game, const Guid& playerId, int integer);
bool AcceptIntegerList(Game& game, const Guid& playerId, const std::vector<int>& integerList);
bool AcceptEnumList(Game& game, const Guid& playerId, const std::vector<Enumerated>& enumeratedActions);

/// Refuses a list that is longer than any answer: one that names every hex. Answers are kept, and sent to everybody.
void CheckLength(std::size_t length);

}  // namespace ulvar::GameLogicController
