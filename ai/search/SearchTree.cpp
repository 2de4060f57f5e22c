/*
 * Grows a search tree whose nodes hold the moves of one player and the mean of the results seen
 * through them. Descend picks a move by weighing past results against curiosity and creates a son
 * if the move is new; AddResult then records how it went. Tried moves stand at the front of
 * moves_, in the order of sons_, so one index serves moves, classes, priors and sons.
 */
#include "ai/search/SearchTree.h"

#include <cmath>

namespace ulvar {
namespace {

/// How much better untried moves are taken for than they may be.
float Urgency(bool atRoot) { return atRoot ? 2.0f : 0.0f; }

/// How much untried and rarely tried moves are preferred to good ones. Early rounds are explored more widely.
float Curiosity(const Game& game, bool atRoot) {
    // At the root this falls from 18 in round 0 to 6 in round 5.
    return 10 * (atRoot ? 1.2f : 0.95f) * (1.5f - 0.2f * static_cast<float>(game.CurrentRoundIndex));
}

}  // namespace

SearchNode::SearchNode(SearchNode* father, std::size_t moveInFather) : father_(father), moveInFather_(moveInFather) {
    if (!father) return;
    const MoveKind move = MoveToHere().ActionIdentifier;
    // Stays set through the following moves until the turn ends.
    hasBurntPower_ = move == MoveKind::RequestBurnPower || (father->hasBurntPower_ && move != MoveKind::RequestEndTurn);
}

void SearchNode::Centre() {
    // There is no mean of nothing, and the division below needs a count above 0.
    if (moves_.empty()) return;
    float sum = 0;
    for (const AIActionHolder& move : moves_) sum += static_cast<float>(move.Value);
    const float mean = sum / static_cast<float>(moves_.size());
    for (AIActionHolder& move : moves_) move.Value -= mean;
}

void SearchNode::Open(int seat, std::vector<AIActionHolder> moves, std::vector<int> classes) {
    seat_ = seat;
    moves_ = std::move(moves);
    classes_ = std::move(classes);
    Centre();
}

// Gives the father's move the value of the best move that follows it. The best is found before
// Open, which takes the moves and shifts their values. If the father has -2, -1 and 3 and the
// first becomes 4, centring again gives 2, -3 and 1.
void SearchNode::OpenAsSecondHalf(int seat, std::vector<AIActionHolder> moves, std::vector<int> classes) {
    double best = -9'999'999;
    for (const AIActionHolder& move : moves) best = std::max(best, move.Value);
    father_->moves_[moveInFather_].Value = best;
    Open(seat, std::move(moves), std::move(classes));
    father_->Centre();
}

std::size_t SearchNode::MostPromising(const Game& game, const Experience& experience) const {
    // After so many visits the results of the very move weigh as much as those of its class.
    constexpr float patience = 50;
    const float curiosity = Curiosity(game, IsRoot());
    const auto spread = [&](int visits) {
        const auto count = static_cast<double>(visits);
        return IsRoot() ? std::sqrt(count) : std::log(count);
    };
    // The estimate made beforehand counts 0.4 at first and 0.2 after 55 visits, as results take
    // over.
    const float weightOfValue = 22 / static_cast<float>(visits_ + 55);

    float best = -1'000'000;
    std::size_t chosen = moves_.size();
    const auto consider = [&](std::size_t i, float promise) {
        promise += static_cast<float>(moves_[i].Value) * weightOfValue;
        if (promise <= best) return;
        best = promise;
        chosen = i;
    };

    const double spreadOfSons = spread(visits_);
    for (std::size_t i = 0; i < sons_.size(); ++i) {
        const SearchNode& son = *sons_[i];
        const auto visits = static_cast<float>(son.visits_);
        // Falls from 1 without visits to 0.5 after 50, since 50 / (150 + 50) is a quarter.
        const float ofClass = std::sqrt(patience / (3 * visits + patience));
        // Visits are a divisor here, so a son needs a result before its father chooses again.
        consider(i, experience.Expect(game, seat_, classes_[i]) * ofClass + (1 - ofClass) * son.average_ +
                        static_cast<float>(std::sqrt(spreadOfSons / son.visits_)) * curiosity);
    }
    // The added 1 keeps the logarithm away from 0 visits.
    const float newness = Urgency(IsRoot()) + curiosity * static_cast<float>(std::sqrt(spread(visits_ + 1)));
    for (std::size_t i = sons_.size(); i < moves_.size(); ++i)
        consider(i, experience.Expect(game, seat_, classes_[i]) + newness);
    return chosen;
}

std::size_t SearchNode::MostPromisingByPriors(const Game& game) const {
    float results = 0;
    int numResults = 0;
    for (const auto& son : sons_) {
        results += son->average_ * static_cast<float>(son->visits_);
        numResults += son->visits_;
    }
    // What the player who moves here usually gets.
    const float usual = results / static_cast<float>(std::max(1, numResults));
    const float curiosity = Curiosity(game, IsRoot()) * std::sqrt(static_cast<float>(visits_));

    float best = -1'000'000;
    std::size_t chosen = moves_.size();
    for (std::size_t i = 0; i < moves_.size(); ++i) {
        const bool isTried = i < sons_.size();
        const float result = isTried ? sons_[i]->average_ : usual + Urgency(IsRoot());
        const float promise = result + curiosity * priors_[i] / static_cast<float>(isTried ? sons_[i]->visits_ + 1 : 1);
        if (promise <= best) continue;
        best = promise;
        chosen = i;
    }
    return chosen;
}

SearchNode& SearchNode::Descend(const Game& game, const Experience& experience) {
    const std::size_t chosen = priors_.empty() ? MostPromising(game, experience) : MostPromisingByPriors(game);
    if (chosen == moves_.size()) throw RulesError("Couldn't find valid move");
    if (chosen < sons_.size()) return *sons_[chosen];
    const std::size_t next = sons_.size();
    // Moves the choice to the end of the tried ones. Only untried moves change places, so the
    // indices that older sons keep stay right. The new son looks up its move when constructed, so
    // this must come first.
    std::swap(moves_[chosen], moves_[next]);
    std::swap(classes_[chosen], classes_[next]);
    if (!priors_.empty()) std::swap(priors_[chosen], priors_[next]);
    return *sons_.emplace_back(std::make_unique<SearchNode>(this, next));
}

// Keeps a running mean: 4 after 3 visits and a result of 8 make 5. Results must be those of the
// player who chooses in the father, where the averages are compared.
void SearchNode::AddResult(float result) {
    average_ = (average_ * static_cast<float>(visits_) + result) / static_cast<float>(visits_ + 1);
    ++visits_;
}

// Hands over a subtree that can outlive this node, hence the cleared father. An empty pointer
// stays behind in sons_, so don't search this node afterwards.
std::unique_ptr<SearchNode> SearchNode::TakeSon(std::size_t index) {
    std::unique_ptr<SearchNode> son = std::move(sons_.at(index));
    son->father_ = nullptr;
    return son;
}

}  // namespace ulvar
