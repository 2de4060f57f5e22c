/*
 * Draws a listed move, or the numbers of a bid, from the game's own generator. An exchange before
 * buying is answered with an empty list.
 */
#include "ai/RandomPlayer.h"

namespace ulvar {
namespace {

AIActionHolder BidAtRandom(Game& game) {
    AIActionHolder bids{MoveKind::RequestCompleteIntegerList};
    for (std::size_t i = 0; i < game.FactionsForAuction.size(); ++i)
        bids.Arguments.push_back(game.RandGenerator.Next(10));
    return bids;
}

}  // namespace

AIActionHolder RandomPlayer::Decide(Game& game, const Question& question) {
    if (question.Kind == QuestionKind::FactionBid) return BidAtRandom(game);
    if (question.Kind == QuestionKind::ExchangeBeforeBuying) return {MoveKind::RequestCompleteEnumList};
    const Guid previousGame = std::exchange(game_, game.Id);
    // What was cached for one game must not serve another. Before the first game there is nothing
    // to clear.
    if (previousGame != game.Id && !previousGame.IsEmpty()) caches_.Clear();
    ListMoves(game, question, {}, caches_, moves_);
    const int drawn = game.RandGenerator.Next(static_cast<int>(moves_.size()));
    return moves_[static_cast<std::size_t>(drawn)];
}

}  // namespace ulvar
