#pragma once

#include "ai/search/SearchTree.h"

#include <functional>

namespace ulvar {

/// Seconds that pass evenly, whatever happens to the time of day.
using StopWatch = std::function<double()>;

/// How much thought a decision is worth.
struct ThinkingBudget {
    /// How many games are simulated.
    int Simulations = 500;
    /// Where this is set, time counts instead.
    std::optional<double> Seconds;
};

/// Ends a search when its budget is spent, or when no other move can catch up with the leading one.
class StopRule {
public:
    /// `root` may come from an earlier search: what it has seen counts, and half the budget will do.
    StopRule(const StopWatch& stopWatch, ThinkingBudget budget, const SearchNode& root);

    bool IsTimeToStop();

private:
    int SimulationsInAll(double elapsed) const;

    const StopWatch& stopWatch_;
    ThinkingBudget budget_;
    const SearchNode& root_;
    int visitsBefore_;
    int nextCheck_;
    double start_;
};

}  // namespace ulvar
