#include "client/menu/games/GameDownloads.h"

#include "client/commands/core/GameHolder.h"
#include "client/ports/game/Planning.h"
#include "client/ports/online/Calls.h"
#include "client/stage/FrameLoop.h"
#include "rules/engine/RecordedGame.h"

namespace ulvar {

Promise<GamePtr> GameDownloads::GetGame(const Guid& gameId) {
    const Deferred<GamePtr> game;
    const auto isOnScreen = [gameId] { return GameHolder::Instance().CurrentGameGuid() == gameId; };
    ports::Platform::Instance()
        .Call(GameCalls::GameAsTurnSteps, GuidSignal::OfGame(gameId))
        .Fail(this, [game] { game.Reject(); })
        .Done(this, [=, wasOnScreen = isOnScreen(),
                     askedAt = FrameLoop::Instance().Now()](const GameAsTurnStepsReplySignal& reply) {
            GamePtr rebuilt;
            try {
                rebuilt = std::make_shared<Game>(RebuildGame(reply.GameAsTurnSteps.value(), FrameLoop::UtcNow));
                ports::PlanningModeManager::Instance().RestorePlan(*rebuilt, askedAt);
                // A game that has been opened during the download stays as it is, because the player is playing it.
                if (wasOnScreen || !isOnScreen()) GameHolder::Instance().SetGame(rebuilt);
            } catch (...) {
                Db::LogException("An online game cannot be rebuilt", std::current_exception());
                game.Reject();
                return;
            }
            game.Resolve(rebuilt);
        });
    return game;
}

}  // namespace ulvar
