#pragma once

#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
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

/// Whether the tiles lie there. They come with the order of the players, before the first phase.
inline bool IsLaidOut(const Game& game) { return !game.CurrentPlayerOrder.empty(); }

/// The game waits for a turn of somebody, and not only for an answer.
inline bool IsWaitingForTurn(const Game& game) {
    return game.GamePhase < GamePhase::IncomePhase || game.GamePhase == GamePhase::ActionPhase;
}

/// What the button says that leads the player to what the game waits for: "To your turn"
inline QString WayBackTo(const Game& game) {
    return Translate(IsWaitingForTurn(game) ? "Game/ToYourTurn" : "Game/ToYourQuestion");
}

}  // namespace ulvar
