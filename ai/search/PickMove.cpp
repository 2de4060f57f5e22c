/*
 * Chooses a move from a finished search by the given taste. The index of a son is returned as the
 * index of its move.
 */
#include "ai/search/PickMove.h"

namespace ulvar {
namespace {

std::size_t IndexOfSon(const SearchNode& root, auto rank) {
    // On a tie the first son wins.
    return static_cast<std::size_t>(std::ranges::max_element(root.Sons(), {}, rank) - root.Sons().begin());
}

std::size_t MostValuableMove(const SearchNode& root) {
    return static_cast<std::size_t>(std::ranges::max_element(root.Moves(), {}, &AIActionHolder::Value) -
                                    root.Moves().begin());
}

/// Most visits, then the better average.
std::size_t FavouriteSon(const SearchNode& root) {
    return IndexOfSon(root, [](const auto& son) { return std::pair(son->Visits(), son->Average()); });
}

/// The best average, but what was hardly tried is not sure at all.
std::size_t SurestSon(const SearchNode& root) {
    // A tenth of the favourite's visits, rounded down: 57 visits ask for 5. The favourite itself
    // always passes.
    const int enough = root.Sons()[FavouriteSon(root)]->Visits() / 10;
    return IndexOfSon(root, [&](const auto& son) { return std::pair(son->Visits() >= enough, son->Average()); });
}

}  // namespace

std::size_t PickMove(const SearchNode& root, MoveTaste taste, const std::function<std::size_t(std::size_t)>& draw) {
    if (taste == MoveTaste::Any) return draw(root.Moves().size());
    // Without sons there are no visits to compare, so the values of the moves decide.
    if (root.Sons().empty()) return MostValuableMove(root);
    if (taste == MoveTaste::Surest) return SurestSon(root);
    if (taste == MoveTaste::Favourite) return FavouriteSon(root);

    std::size_t visits = 0;
    for (const auto& son : root.Sons()) visits += static_cast<std::size_t>(son->Visits());
    if (visits == 0) return FavouriteSon(root);
    // With visits 3, 0 and 5, a draw of 3 skips the first two sons and picks the third. The draw
    // must be below the sum, or at() throws.
    std::size_t drawn = draw(visits);
    for (std::size_t i = 0;; ++i) {
        const auto ofSon = static_cast<std::size_t>(root.Sons().at(i)->Visits());
        if (drawn < ofSon) return i;
        drawn -= ofSon;
    }
}

}  // namespace ulvar
