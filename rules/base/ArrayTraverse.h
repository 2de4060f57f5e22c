#pragma once

#include <algorithm>
#include <array>
#include <cstddef>

namespace ulvar {

/// Walks over all places of an array with N dimensions, the first dimension fastest.
template <std::size_t N>
class ArrayTraverse {
public:
    explicit ArrayTraverse(const std::array<int, N>& lengths) : lengths_(lengths) {}

    /// Goes to the next place; false when this was the last one.
    bool Step() {
        for (std::size_t i = 0; i < N; ++i) {
            if (Position[i] + 1 >= lengths_[i]) continue;
            ++Position[i];
            std::fill_n(Position.begin(), i, 0);
            return true;
        }
        return false;
    }

    std::array<int, N> Position{};

private:
    std::array<int, N> lengths_;
};

/// Hands on each place of an array with these lengths.
template <std::size_t N, class Action>
void ForEachPlace(const std::array<int, N>& lengths, Action action) {
    if (std::ranges::any_of(lengths, [](int length) { return length <= 0; })) return;
    ArrayTraverse<N> traverse(lengths);
    do action(traverse.Position);
    while (traverse.Step());
}

}  // namespace ulvar
