#pragma once

#include "ai/GameRunner.h"
#include "ai/moves/Moves.h"

namespace ulvar {

/// A game of these factions, in seat order, whose set-up was played at random: the first player's first turn is due.
struct FirstTurn {
    Game game;
    FederationCaches caches;
    Player& player;
    Player& opponent;

    explicit FirstTurn(std::vector<Faction> factions);

    /// The player's answers to a question of this kind.
    std::vector<AIActionHolder> Moves(QuestionKind kind, MoveListing listing = {});
    std::vector<AIActionHolder> Moves(Question question, MoveListing listing = {});
    /// The first of the player's turn moves of this kind; null when there is none.
    std::optional<AIActionHolder> TurnMove(MoveKind kind, MoveListing listing = {});
};

}  // namespace ulvar
