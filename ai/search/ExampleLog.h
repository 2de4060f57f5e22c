#pragma once

#include "ai/search/PositionNetwork.h"
#include "ai/search/SearchTree.h"

namespace ulvar {

/// Keeps what the players of one game think about, until it turns out who was right.
class ExampleLog {
public:
    /// Notes positions as this network wants to see them.
    explicit ExampleLog(std::shared_ptr<const PositionNetwork> network);

    /// To be called when a search has ended, with the index of the move that was picked.
    void Note(const Game& game, const Question& question, const SearchNode& root, std::size_t picked);

    /// The examples, with the results of the game.
    std::vector<PositionExample> Finish(const Game& endedGame);

private:
    bool IsWorthNoting(const Game& game, const Question& question);

    std::shared_ptr<const PositionNetwork> network_;
    std::unique_ptr<PositionNetwork::Memory> memory_;
    SubtractiveRandom random_{1};
    std::vector<PositionExample> examples_;
};

}  // namespace ulvar
