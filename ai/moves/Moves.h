#pragma once

#include "ai/Question.h"
#include "rules/board/FederationCache.h"
#include "rules/model/Game.h"

namespace ulvar {

/// What a computer player tells about itself when it asks for its moves.
struct MoveListing {
    /// It plays a simulated game on: estimates and short lists do.
    bool simulationPhase = false;
    /// The value of the move that led to this question, 0 for none.
    float fatherValue = 0;
    /// It has burnt power in this turn, so it shouldn't pass.
    bool hasBurntPower = false;
    /// One of the moves will be drawn, so their values may be anything.
    bool withoutValues = false;
    /// Look for the Rurud's cheapest federations only.
    bool variant = false;
    /// Tell mines by what they cost and special actions by the round, not all alike.
    bool finerValues = false;
};

/// Lists every legal answer to a question with what it is worth in points. The order is fixed, and players rely on it.
/// The game stays as it is, but for the numbers that sector rotations and random factions draw. "No legal actions" is
/// an error. Ending a turn, bidding and exchanging before a payment are not chosen from a list.
///
/// The list is replaced. Handing in the same one again saves memory allocations.
void ListMoves(Game& game, const Question& question, const MoveListing& listing, FederationCaches& caches,
               std::vector<AIActionHolder>& moves);

/// The exchanges that make resources of so many charged tokens, before a price takes them away.
std::vector<int> ExchangesOfChargedTokens(const Player& player, int tokens);

}  // namespace ulvar
