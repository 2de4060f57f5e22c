/*
 * Fetches the steps of an online game, plays them again and resolves the promise with the rebuilt
 * game. A failed call, an answer without steps and an error while rebuilding all end in a
 * rejection.
 */
#include "client/menu/games/GameDownloads.h"

#include "client/commands/core/GameHolder.h"
#include "client/foundation/PlatformTime.h"
#include "client/ports/game/Planning.h"
#include "client/ports/online/Calls.h"
#include "rules/engine/RecordedGame.h"

namespace ulvar {

Promise<GamePtr> GameDownloads::GetGame(const Guid& gameId) {
    const Deferred<GamePtr> game;
    ports::Platform::Instance()
        .Call(GameCalls::GameAsTurnSteps, GuidSignal::OfGame(gameId))
        .Fail(this, [game] { game.Reject(); })
        .Done(this, [=, askedAt = FrameLoop::Instance().Now()](const GameAsTurnStepsReplySignal& reply) {
            GamePtr rebuilt;
            try {
                // value() throws if the reply has no steps, which leads to the same catch as a
                // failed rebuild.
                rebuilt = std::make_shared<Game>(RebuildGame(reply.GameAsTurnSteps.value(), PlatformNow));
                ports::PlanningModeManager::Instance().RestorePlan(*rebuilt, askedAt);
                // The game on screen stays as it is until it is loaded anew, because the player is playing it.
                if (GameHolder::Instance().CurrentGameGuid() != gameId) GameHolder::Instance().SetGame(rebuilt);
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
