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
    /// Of the Rurud's federations, look only for ever cheaper ones.
    bool onlyCheapestFederations = false;
    /// Tell mines by what they cost and special actions by the round, not all alike.
    bool finerValues = false;
};

/// The answers to a question. A list that is filled again keeps its memory.
class MoveList {
public:
    void clear() { size_ = 0; }
    void Add(MoveKind kind, double value, std::span<const int> arguments) {
        if (size_ == moves_.size()) moves_.emplace_back();
        AIActionHolder& move = moves_[size_++];
        move.ActionIdentifier = kind;
        move.Value = value;
        move.Arguments.clear();
        for (int argument : arguments) move.Arguments.push_back(argument);
    }

    bool empty() const { return size_ == 0; }
    std::size_t size() const { return size_; }
    const AIActionHolder& operator[](std::size_t index) const { return moves_[index]; }
    const AIActionHolder* begin() const { return moves_.data(); }
    const AIActionHolder* end() const { return moves_.data() + size_; }

    /// Leaves an empty list behind.
    std::vector<AIActionHolder> Take() {
        moves_.resize(std::exchange(size_, 0));
        return std::exchange(moves_, {});
    }

private:
    std::vector<AIActionHolder> moves_;
    std::size_t size_ = 0;
};

/// Lists every legal answer to a question with what it is worth in points. The order is fixed, and players rely on it.
/// The game stays as it is, but for the numbers that sector rotations and random factions draw. "No legal actions" is
/// an error. Ending a turn, bidding and exchanging before a payment are not chosen from a list.
void ListMoves(Game& game, const Question& question, const MoveListing& listing, FederationCaches& caches,
               MoveList& moves);

/// The exchanges that make resources of so many charged tokens, before a price takes them away.
std::vector<int> ExchangesOfChargedTokens(const Player& player, int tokens);

}  // namespace ulvar
