#pragma once

#include "client/core/Promise.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/AccountRecords.h"
#include "rules/protocol/OnlineGames.h"

/// The ways that lead from the menu into a game.
namespace ulvar::GameStarts {

struct Seat {
    MenuPlayer Player;
    /// Who it is on the platform.
    FriendInfo Account;
    /// Counts where people have dealt the factions out.
    ulvar::Faction Faction = ulvar::Faction::None;
};

/// A game on this device, in the order of the seats unless people want them shuffled.
void StartLocal(std::vector<Seat> seats, bool fixedSeats = false);
void StartScenario(const std::vector<Seat>& seats, ChallengeType scenario, int stars);

/// Asks the platform for a game with friends, which then stands in the list of running games.
void StartCustom(std::vector<Seat> seats);
/// Resolves with the game's id. Rejected when no answer comes in time.
Promise<Guid> OrderCustomGame(std::vector<FriendInfo> players, const UlvarAdditionalData& settings);

// A running game is opened. If that fails people are told, and see the list again.
void ReopenLocal(const Guid& gameId, const QString& file);
void ReopenOnline(const Guid& gameId);

}  // namespace ulvar::GameStarts
