/*
 * Answers a question by simulating games from it and picking a move from the search tree that they
 * fill. Decide first tries the answers that need no search, then prepares the tree, runs Search
 * within a budget and picks. The tree and the simulator's experience outlast a call: Conclude
 * keeps the branch of the chosen move if the same seat decides next. A new game drops the tree,
 * and the simulator meets the game and the position before it lists moves or runs.
 */
#include "ai/TreeSearchPlayer.h"

#include "ai/search/QuickAnswers.h"

namespace ulvar {
namespace {

/// When the board is still not valid after so many rotations, only chance is sure to find a way out.
constexpr int mostSectorRotations = 14;

ThinkingBudget BudgetOf(DifficultyLevel level) {
    switch (level) {
    case DifficultyLevel::Easy: return {.Simulations = 2};
    case DifficultyLevel::Medium: return {.Simulations = 55};
    case DifficultyLevel::Hard:
    case DifficultyLevel::Cheater: return {.Seconds = 4};
    }
    throw std::invalid_argument("No such level");
}

/// The seat of the only person in the game, -1 if there are none or several.
int SeatOfOnlyPerson(const Game& game) {
    int seat = -1;
    for (int i = 0; const auto& [id, player] : game.Players) {
        if (!player.IsAI && seat >= 0) return -1;
        if (!player.IsAI) seat = i;
        ++i;
    }
    return seat;
}

/// Whether the moves of a node are those of a list, in any order and whatever they are worth.
bool HasMoves(const SearchNode& node, const std::vector<AIActionHolder>& moves) {
    // The sizes are compared because the search runs one way: without that, a list holding just
    // some of the node's moves would pass.
    return node.Moves().size() == moves.size() && std::ranges::all_of(moves, [&](const AIActionHolder& move) {
               return std::ranges::any_of(node.Moves(),
                                          [&](const AIActionHolder& known) { return known.IsEqual(move); });
           });
}

}  // namespace

TreeSearchPlayer::TreeSearchPlayer(DifficultyLevel level, StopWatch stopWatch)
    : TreeSearchPlayer(BudgetOf(level), std::move(stopWatch)) {
    chasesPerson_ = level == DifficultyLevel::Cheater;
}

TreeSearchPlayer::TreeSearchPlayer(ThinkingBudget budget, StopWatch stopWatch, Faction favourite)
    : budget_(budget), stopWatch_(std::move(stopWatch)), favourite_(favourite) {}

void TreeSearchPlayer::GiveHandicap(Player& player, ResourceList resources) {
    const auto isHandicap = [](const auto& income) { return income->Source == Source::Handicap; };
    // The source marks the handicap, so a second call changes nothing, even with other resources.
    if (std::ranges::any_of(player.AdditionalIncomeActions, isHandicap)) return;
    auto income = std::make_shared<GainResourceAction>();
    income->Source = Source::Handicap;
    income->ResourcesAndAmounts = std::move(resources);
    player.AdditionalIncomeActions.push_back(std::move(income));
}

AIActionHolder TreeSearchPlayer::Decide(Game& game, const Question& question) {
    const int seat = IndexOf(game.PlayerGuidsSorted, question.PlayerId);
    if (game_ != game.Id) {
        game_ = game.Id;
        tree_.reset();
        simulator_.MeetGame(game, seat);
    }
    if (const auto answer = AnswerWithoutSearch(game, question)) return *answer;

    const bool isAuction = question.Kind == QuestionKind::FactionBid;
    simulator_.MeetPosition(game, seat, isAuction, chasesPerson_ ? SeatOfOnlyPerson(game) : -1);
    PrepareTree(question, seat);
    // A single move needs no search, but an auction goes on, since its bids come from the averages
    // that Search leaves behind.
    if (tree_->Moves().size() == 1 && !isAuction) return Conclude(0, seat);
    if (question.Kind == QuestionKind::RotateSector && game.SectorRotationsCount > mostSectorRotations)
        return Conclude(simulator_.Draw(tree_->Moves().size()), seat);

    Search(question, BudgetFor(game, question));
    if (isAuction) {
        tree_.reset();
        simulator_.FadeExperience();
        const std::vector<int> bids = BidsFor(averages_, game.Players.size());
        // The bids are stored with every player, so AnswerWithoutSearch can answer the next
        // bidding question of this game at once.
        for (auto& [id, player] : game.Players) player.factionAuctionEvaluation = bids;
        return {MoveKind::RequestCompleteIntegerList, 0, bids};
    }
    const std::size_t picked = PickMove(*tree_, taste_, [&](std::size_t count) { return simulator_.Draw(count); });
    // Log and listener come before Conclude, which replaces or drops the tree they read.
    if (log_) log_->Note(game, question, *tree_, picked);
    if (listener_) listener_(game, question, *tree_, simulator_.Learnt());
    return Conclude(picked, seat);
}

std::optional<AIActionHolder> TreeSearchPlayer::AnswerWithoutSearch(const Game& game, const Question& question) {
    if (question.Kind == QuestionKind::SelectFaction)
        if (const int index = IndexOf(game.AvailableFactions, favourite_); index >= 0)
            return AIActionHolder{MoveKind::RequestCompleteInteger, 0, {index}};
    if (question.Kind == QuestionKind::FactionBid)
        if (const auto& bids = game.Players[question.PlayerId].factionAuctionEvaluation) {
            tree_.reset();
            return AIActionHolder{MoveKind::RequestCompleteIntegerList, 0, *bids};
        }
    return AnswerAtOnce(game, question);
}

/// Decisions that shape the whole game get more thought.
ThinkingBudget TreeSearchPlayer::BudgetFor(const Game& game, const Question& question) const {
    constexpr double secondsForAuction = 30;
    ThinkingBudget budget = budget_;
    switch (question.Kind) {
    case QuestionKind::RotateSector:
        // Medium goes from 55 to 165 simulations, Hard from 4 to 12 seconds.
        budget.Simulations *= 3;
        if (budget.Seconds) *budget.Seconds *= 3;
        return budget;
    case QuestionKind::FactionBid: budget.Seconds = secondsForAuction; return budget;
    case QuestionKind::SelectFaction:
        if (game.OptionalRules[OptionalRuleOptions::FactionAuction]) return budget;
        // Easy rises from 2 simulations to 14 while Medium stays at 55; a limit of 4 seconds
        // becomes 8.
        budget.Simulations = std::max(14, budget.Simulations);
        if (budget.Seconds) budget.Seconds = std::max(0.2, 2 * *budget.Seconds);
        return budget;
    default: return budget;
    }
}

/// The tree of the last search goes on only where the game went on as expected.
void TreeSearchPlayer::PrepareTree(const Question& question, int seat) {
    const bool goesOn = tree_ && tree_->Seat() == seat;
    std::vector<AIActionHolder> moves = simulator_.ListMoves(question, goesOn && tree_->HasBurntPower());
    // A difference in the moves means that the game took a course the tree doesn't know, so a new
    // root is opened.
    if (goesOn && HasMoves(*tree_, moves)) return;
    tree_ = std::make_unique<SearchNode>();
    simulator_.OpenRoot(*tree_, question, std::move(moves));
}

void TreeSearchPlayer::Search(const Question& question, ThinkingBudget budget) {
    constexpr int mostFailures = 10;
    averages_ = {};
    StopRule stop(stopWatch_, budget, *tree_);
    int finished = 0;
    // Failures add up over the whole search, not just in a row. A failed run skips the stop rule,
    // so this limit is what ends a search in which nothing succeeds; the averages then stay as
    // they were reset.
    for (int failures = 0; failures < mostFailures;) {
        ++numSimulations_;
        try {
            const SeatScores scores = simulator_.Run(*tree_, question);
            // A running mean over the finished runs: after one run with 10, a score of 20 gives
            // (10 * 1 + 20) / 2 = 15. The count goes up after the loop, so that the seats share
            // the same divisor.
            for (std::size_t seat = 0; seat < scores.size(); ++seat)
                averages_[seat] =
                    (averages_[seat] * static_cast<float>(finished) + scores[seat]) / static_cast<float>(finished + 1);
            ++finished;
        } catch (const std::exception& error) {
            ++failures;
            ++numFailures_;
            lastFailure_ = error.what();
            continue;
        }
        if (stop.IsTimeToStop()) return;
    }
}

AIActionHolder TreeSearchPlayer::Conclude(std::size_t move, int seat) {
    // Copied first, because KeepTree may destroy the node that holds the move.
    AIActionHolder chosen = tree_->Moves().at(move);
    KeepTree(move, seat);
    return chosen;
}

void TreeSearchPlayer::KeepTree(std::size_t son, int seat) {
    // A move without a son, or one after which another seat decides, leaves nothing for this seat
    // to go on from.
    const bool goesOn = son < tree_->Sons().size() && tree_->Sons()[son]->Seat() == seat;
    if (!goesOn) {
        tree_.reset();
        simulator_.FadeExperience();
        return;
    }
    tree_ = tree_->TakeSon(son);
    // Half a tree would hide the moves that were never tried.
    if (tree_->Sons().size() < tree_->Moves().size()) tree_.reset();
}

}  // namespace ulvar
