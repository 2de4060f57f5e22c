/*
 * Gathers positions from a game to learn from. Note stores a position with what the network
 * foresaw, if that is a Simple one, or else with what the search made of the moves. Finish puts
 * the final results into each example and hands them all over. IsWorthNoting comes first, so
 * positions it turns down cost no run of the network.
 */
#include "ai/search/ExampleLog.h"

namespace ulvar {
namespace {

/// How often the search made a move of each class.
void NoteMoves(const SearchNode& root, PositionExample& example) {
    float visits = 0;
    for (const auto& son : root.Sons()) visits += static_cast<float>(son->Visits());
    // If three moves had 30, 10 and 60 visits, and the first and last are of one class, the shares
    // are 0.9 and 0.1. Moves without a son are still listed, and add nothing to the share of their
    // class.
    for (std::size_t i = 0; i < root.Moves().size(); ++i) {
        const auto known = std::ranges::find(example.Moves, root.Classes()[i]);
        // Kept as an index, since push_back may invalidate known. For a new class it is the index
        // that push_back fills.
        const auto place = static_cast<std::size_t>(known - example.Moves.begin());
        if (known == example.Moves.end()) {
            example.Moves.push_back(root.Classes()[i]);
            example.MoveShares.push_back(0);
        }
        if (i < root.Sons().size())
            example.MoveShares[place] += static_cast<float>(root.Sons()[i]->Visits()) / std::max(1.0f, visits);
    }
}

}  // namespace

ExampleLog::ExampleLog(std::shared_ptr<const PositionNetwork> network)
    : network_(std::move(network)), memory_(network_->CreateMemory()) {}

bool ExampleLog::IsWorthNoting(const Game& game, const Question& question) {
    if (game.GamePhase <= GamePhase::FactionAuctionPhase) return false;
    if (network_->Type() != NetworkType::Simple) return true;
    // Turns are much alike to those who only count.
    constexpr double shareOfTurns = 0.2;
    // The draw comes last, so turns that fail the other tests use up no random number.
    return question.Kind == QuestionKind::PlayerTurn && !game.Players[question.PlayerId].TakenMainAction &&
           game.CurrentRoundIndex < Game::LastRound && random_.NextDouble() < shareOfTurns;
}

void ExampleLog::Note(const Game& game, const Question& question, const SearchNode& root, std::size_t picked) {
    if (!IsWorthNoting(game, question)) return;
    PositionExample example = PositionExample::Of(game, question.Kind, network_->Type());
    if (network_->Type() == NetworkType::Simple) {
        example.Foreseen = network_->ForeseePoints(*memory_, example);
    } else {
        NoteMoves(root, example);
        example.Mover = root.Seat();
        // Noted as a class, like the entries of example.Moves, so that LearnFromMoveMade can find
        // it there.
        example.MoveMade = root.Classes().at(picked);
    }
    examples_.push_back(std::move(example));
}

std::vector<PositionExample> ExampleLog::Finish(const Game& endedGame) {
    const std::vector<PlayerResult> results = PositionExample::ResultsOf(endedGame);
    for (PositionExample& example : examples_) example.Results = results;
    // Leaves the log empty, ready for another game.
    return std::exchange(examples_, {});
}

}  // namespace ulvar
