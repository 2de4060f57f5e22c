#pragma once

#include "client/core/Promise.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/AccountRecords.h"
#include "rules/protocol/OnlineGames.h"

namespace ulvar::GameStarts {

struct Seat {
    MenuPlayer Player;
    /// The player's account, for games on the platform.
    FriendInfo Account;
    /// The player's faction. It counts only if the user chooses the factions.
    ulvar::Faction Faction = ulvar::Faction::None;
};

/// Starts a game on this device. The seats are shuffled if the user wants that, but never with `fixedSeats`.
void StartLocal(std::vector<Seat> seats, bool fixedSeats = false);
void StartScenario(const std::vector<Seat>& seats, ChallengeType scenario, int stars);

/// Asks the platform for a game with friends, and shows it in the list of running games. Rejected without an answer.
Promise<> StartCustom(std::vector<Seat> seats);
/// Asks the platform for a game with these players. Resolves with the game's id. Rejected when no answer comes in time.
Promise<Guid> OrderCustomGame(std::vector<FriendInfo> players, const UlvarAdditionalData& settings);

// Opens a running game. If that fails, a message says so over the list of running games.
void ReopenLocal(const Guid& gameId, const QString& file);
Promise<> ReopenOnline(const Guid& gameId);

}  // namespace ulvar::GameStarts
