#pragma once

#include "rules/actions/AcceptAnswer.h"
#include "rules/actions/FinalScoring.h"
#include "rules/content/NewGame.h"

/// The facade through which every caller drives a game: create it, start it, bring in the players' answers. Each call
/// runs the whole reaction of the rules before it returns. Refusals are thrown with their fixed texts.
namespace ulvar::GameLogicController {

/// Plays the game from its start to the first decision.
void StartGame(Game& game, IUlvarMessageManager& messageManager);

/// The reply entry points. What comes after the end of the game is dropped.
void RequestCompleteBoolean(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager, bool boolean);
void RequestCompleteInteger(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager, int integer);
void RequestCompleteIntegerList(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager,
                                const std::vector<int>& integerList);
void RequestCompleteEnumList(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager,
                             const std::vector<Enumerated>& enumeratedActions);
void RequestEndTurn(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager);

}  // namespace ulvar::GameLogicController
