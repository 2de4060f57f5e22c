#pragma once

#include "client/commands/core/GameHolder.h"
#include "client/core/ParameterHolder.h"
#include "client/ports/game/Players.h"

namespace ulvar {

/// The player through whose eyes the screen shows a game; nobody without seats. Good for this call only.
inline const Player* WatchingPlayer(const Game& game) {
    const Player* focus = game.Players.Find(ports::PlayerInfoManager::Instance().FocusPlayer());
    if (focus || game.PlayerGuidsSorted.empty()) return focus;
    return game.Players.Find(game.PlayerGuidsSorted.front());
}

/// Whether the screen shows the game as it stands now, not an earlier moment: only then can anything be chosen.
inline bool IsPresent(const Game& shown) {
    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    return game && game->Data.get() == &shown;
}

/// The home planet by which a player is drawn, or -1 before a faction has been chosen.
inline int KindOf(const Player& player) { return player.HomePlanet < PlanetType::ALL ? +player.HomePlanet : -1; }

/// A player's name without the strength that those of computers have.
inline QString ShownName(const Player& player) {
    return ParameterHolder::TrimAIName(QString::fromStdString(player.Name));
}

}  // namespace ulvar
