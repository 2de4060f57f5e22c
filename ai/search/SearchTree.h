#pragma once

#include "ai/search/Experience.h"

#include <memory>

namespace ulvar {

/// A decision in the tree of a search, with the moves that answer it and what came of them so far. The moves that were
/// tried stand first: the i-th son is where the i-th move leads.
class SearchNode {
public:
    explicit SearchNode(SearchNode* father = nullptr, std::size_t moveInFather = 0);

    bool IsRoot() const { return father_ == nullptr; }
    SearchNode* Father() const { return father_; }
    /// The move that led here. Its value can still change while the search goes on.
    const AIActionHolder& MoveToHere() const { return father_->moves_[moveInFather_]; }
    int ClassOfMoveToHere() const { return father_->classes_[moveInFather_]; }
    /// Whether a token was burnt on the way here in the same turn. A root that was taken out of a tree still knows.
    bool HasBurntPower() const { return hasBurntPower_; }

    /// Who decides here; -1 until the moves are known.
    int Seat() const { return seat_; }
    int Visits() const { return visits_; }
    /// What the mover who led here got on average.
    float Average() const { return average_; }
    const std::vector<AIActionHolder>& Moves() const { return moves_; }
    const std::vector<int>& Classes() const { return classes_; }
    const std::vector<std::unique_ptr<SearchNode>>& Sons() const { return sons_; }
    bool IsOpen() const { return seat_ >= 0; }

    /// Gives the node its moves with their classes. Their values are centred, as only differences count.
    void Open(int seat, std::vector<AIActionHolder> moves, std::vector<int> classes);
    /// For the second half of a main action, such as where to build: the first half becomes worth as much as the best
    /// way to complete it. To be called before the node's own values are centred.
    void OpenAsSecondHalf(int seat, std::vector<AIActionHolder> moves, std::vector<int> classes);

    /// Tells from outside how likely each move is a good one. From now on this counts in place of experience.
    void SetPriors(std::vector<float> priors) { priors_ = std::move(priors); }

    /// Follows the most promising move, which may be one that was not tried before; its node is new then.
    SearchNode& Descend(const Game& game, const Experience& experience);

    void AddResult(float result);

    /// Takes out the son behind the index as a root of its own.
    std::unique_ptr<SearchNode> TakeSon(std::size_t index);
    /// Forgets the son that was added last.
    void DropLastSon() { sons_.pop_back(); }

private:
    void Centre();
    std::size_t MostPromising(const Game& game, const Experience& experience) const;
    std::size_t MostPromisingByPriors(const Game& game) const;

    SearchNode* father_;
    std::size_t moveInFather_;
    bool hasBurntPower_ = false;
    int seat_ = -1;
    int visits_ = 0;
    float average_ = 0;
    std::vector<AIActionHolder> moves_;
    std::vector<int> classes_;
    /// One for each move, or none.
    std::vector<float> priors_;
    std::vector<std::unique_ptr<SearchNode>> sons_;
};

}  // namespace ulvar
