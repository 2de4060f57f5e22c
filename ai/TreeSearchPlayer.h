#pragma once

#include "ai/ComputerPlayer.h"
#include "ai/search/ExampleLog.h"
#include "ai/search/PickMove.h"
#include "ai/search/Simulator.h"
#include "ai/search/StopRule.h"

namespace ulvar {

ULVAR_ENUM(DifficultyLevel, Easy, Medium, Hard, Cheater)

/// Thinks ahead: it plays the game to its end many times over on a copy, makes promising moves more often, and in the
/// end picks the move that it made most often.
///
/// The game that it decides in stays as it is, its random numbers included. Only what an auction's factions are worth
/// is noted there, in every player's factionAuctionEvaluation, so that it is worked out once for all computer players;
/// who lets it think on a copy carries that over.
class TreeSearchPlayer final : public ComputerPlayer {
public:
    TreeSearchPlayer(DifficultyLevel level, StopWatch stopWatch);
    /// A player that takes its favourite faction whenever it is on offer.
    TreeSearchPlayer(ThinkingBudget budget, StopWatch stopWatch, Faction favourite = Faction::None);

    /// What the level Cheater gets with each income. It is part of the game from then on and given only once.
    static void GiveHandicap(Player& player, ResourceList resources = {{Resource::Credits, 3}, {Resource::Ore, 2}});

    // Switches for developers. The game leaves all of them off.

    /// The network is asked which moves are worth a try.
    void SetNetwork(std::shared_ptr<const PositionNetwork> network) { simulator_.SetNetwork(std::move(network)); }
    /// The log notes what the player thinks about, for networks to learn from.
    void SetLog(std::shared_ptr<ExampleLog> log) { log_ = std::move(log); }
    void SetTrials(std::vector<SearchTrial> trials) { simulator_.SetTrials(std::move(trials)); }
    void SetTaste(MoveTaste taste) { taste_ = taste; }
    /// Hears of every search that has ended, with what it was about and what kinds of moves have brought.
    using Listener = std::function<void(const Game&, const Question&, const SearchNode& root, const Experience&)>;
    void SetListener(Listener listener) { listener_ = std::move(listener); }

    AIActionHolder Decide(Game& game, const Question& question) override;

    int NumSimulations() const { return numSimulations_; }
    /// Simulations that an error ended. They are left out, and the search goes on without them.
    int NumFailures() const { return numFailures_; }
    const std::string& LastFailure() const { return lastFailure_; }

private:
    std::optional<AIActionHolder> AnswerWithoutSearch(const Game& game, const Question& question);
    ThinkingBudget BudgetFor(const Game& game, const Question& question) const;
    void PrepareTree(const Question& question, int seat);
    void Search(const Question& question, ThinkingBudget budget);
    AIActionHolder Conclude(std::size_t move, int seat);
    void KeepTree(std::size_t son, int seat);

    ThinkingBudget budget_;
    StopWatch stopWatch_;
    Faction favourite_ = Faction::None;
    bool chasesPerson_ = false;

    std::shared_ptr<ExampleLog> log_;
    Listener listener_;
    MoveTaste taste_ = MoveTaste::Favourite;

    Guid game_;
    Simulator simulator_;
    /// What was found out about the decision that comes next, if it is this seat's again.
    std::unique_ptr<SearchNode> tree_;
    /// The results of the present search, for each seat.
    SeatScores averages_{};

    int numSimulations_ = 0;
    int numFailures_ = 0;
    std::string lastFailure_;
};

}  // namespace ulvar
