#include "rules/protocol/GameSummary.h"
#include "server/BackendGameLogicController.h"

namespace ulvar {

std::shared_ptr<IGameStatistics> BackendGameLogicController::CreateEmptyStatistics() {
    return std::make_shared<Statistics>();
}

CompactGameState BackendGameLogicController::CreateCompactGameState(const Game& game) { return SummarizeState(game); }

CompactGame BackendGameLogicController::CreateCompactGame(const Game& game) { return Summarize(game); }

}  // namespace ulvar
