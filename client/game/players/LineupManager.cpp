/*
 * Presents the players before the game: fills the list in seat order, brings the panel in, holds
 * it for a pause and takes it out again. The promise of Show ends only after the way out, so a
 * caller can wait for the whole scene.
 */
#include "client/game/players/LineupManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/elements/AvatarKeys.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/transitions/Animations.h"
#include "client/stage/Pause.h"

namespace ulvar {

Promise<> LineupManager::Show() {
    // With animations skipped the old list stays and nobody has to wait.
    if (AreAnimationsSkipped()) return Resolved();
    const GameData& current = GameHolder::Instance().CurrentGame();
    players_.clear();
    for (const Guid& seat : current.Data->PlayerGuidsSorted) {
        const Player& player = current.Data->Players[seat];
        players_.push_back({.Name = NameOnScreen(*current.Data, player),
                            .AvatarElements = current.IsLocal ? AvatarKeys::OfLocalPlayer(player.AvatarElements)
                                                              : AvatarKeys::From(player.AvatarElements),
                            .AvatarRank = player.AvatarRank,
                            .Own = current.LocalPlayers == std::vector{seat}});
    }
    // The new list is announced before the panel starts to come in.
    Q_EMIT changed();

    const Deferred<> left;
    const auto leave = [this, left] { tweener_.Exit().Always([left] { left.Resolve(); }); };
    tweener_.Enter().Always(this, [this, leave] { Pause(AtChosenSpeed(1), this).Done(leave); });
    return left;
}

}  // namespace ulvar
