#pragma once

#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/ports/game/Players.h"

namespace ulvar {

/// The player from whose side the screen shows a game, or nullptr without seats. Good for the current call only.
inline const Player* WatchingPlayer(const Game& game) {
    const Player* focus = game.Players.Find(ports::PlayerInfoManager::Instance().FocusPlayer());
    if (focus || game.PlayerGuidsSorted.empty()) return focus;
    return game.Players.Find(game.PlayerGuidsSorted.front());
}

/// Whether this is the game as it stands, and not an earlier moment. Only then can anything be chosen.
inline bool IsPresent(const Game& shown) {
    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    return game && game->Data.get() == &shown;
}

/// Whether the tiles have been laid out. This happens together with the order of the players, before the first phase.
inline bool IsLaidOut(const Game& game) { return !game.CurrentPlayerOrder.empty(); }

/// Whether the game waits for a player's turn, and not only for an answer.
inline bool IsWaitingForTurn(const Game& game) {
    return game.GamePhase < GamePhase::IncomePhase || game.GamePhase == GamePhase::ActionPhase;
}

/// The text of the button that leads the player to what the game waits for, such as "To your turn".
inline QString WayBackTo(const Game& game) {
    return Translate(IsWaitingForTurn(game) ? "Game/ToYourTurn" : "Game/ToYourQuestion");
}

}  // namespace ulvar
