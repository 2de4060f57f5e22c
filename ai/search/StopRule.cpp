#include "ai/search/StopRule.h"

namespace ulvar {

StopRule::StopRule(const StopWatch& stopWatch, ThinkingBudget budget, const SearchNode& root)
    : stopWatch_(stopWatch), budget_(budget), root_(root), visitsBefore_(root.Visits()), start_(stopWatch()) {
    if (visitsBefore_ > 0) {
        budget_.Simulations /= 2;
        if (budget_.Seconds) *budget_.Seconds /= 2;
    }
    nextCheck_ = budget_.Seconds ? 30 : static_cast<int>(0.6 * budget_.Simulations) + 1;
}

/// With a time limit: as many as will have been made by then at the present speed.
int StopRule::SimulationsInAll(double elapsed) const {
    if (!budget_.Seconds) return budget_.Simulations;
    const double share = std::max(0.2, elapsed / *budget_.Seconds);
    return visitsBefore_ + static_cast<int>((root_.Visits() - visitsBefore_) / share);
}

bool StopRule::IsTimeToStop() {
    constexpr double usuallyEnough = 10;
    constexpr double alwaysEnough = 15;
    constexpr int mostVisits = 50'000;
    /// The lead, as a share of the simulations to come, at which the runner-up is given up.
    constexpr float decisiveLead = 0.4f;

    const double elapsed = stopWatch_() - start_;
    const int visits = root_.Visits();
    if (visits < nextCheck_ && elapsed <= usuallyEnough) return false;
    const int inAll = SimulationsInAll(elapsed);
    if (elapsed > alwaysEnough || visits >= std::min(mostVisits, inAll)) return true;

    int most = 0;
    int second = 0;
    for (const auto& son : root_.Sons()) {
        second = std::max(second, std::min(most, son->Visits()));
        most = std::max(most, son->Visits());
    }
    const auto remaining = static_cast<float>(inAll - visits);
    const float wait = (decisiveLead - static_cast<float>(most - second) / remaining) * 1.1f / (decisiveLead + 1);
    if (wait <= 0) return true;
    nextCheck_ = static_cast<int>(wait * remaining + static_cast<float>(visits) + 1);
    return false;
}

}  // namespace ulvar
