#pragma once

#include <algorithm>
#include <random>

namespace ulvar {

/// Chance that no game depends on: what a game draws comes from its own SubtractiveRandom.
namespace ThreadSafeRandom {

inline std::mt19937& ThisThreadsRandom() {
    thread_local std::mt19937 random(std::random_device{}());
    return random;
}

}  // namespace ThreadSafeRandom

namespace ShuffleExtension {

/// Shuffles any list in place; every order is equally likely.
template <class List>
void Shuffle(List& list) {
    std::ranges::shuffle(list, ThreadSafeRandom::ThisThreadsRandom());
}

}  // namespace ShuffleExtension
}  // namespace ulvar
