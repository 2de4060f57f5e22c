/*
 * Answers two small requests of the host: default-constructed statistics, and the short form that
 * Summarize makes of a game.
 */
#include "rules/protocol/GameSummary.h"
#include "server/BackendGameLogicController.h"

namespace ulvar {

Statistics BackendGameLogicController::CreateEmptyStatistics() { return {}; }

CompactGame BackendGameLogicController::CreateCompactGame(const Game& game) { return Summarize(game); }

}  // namespace ulvar
