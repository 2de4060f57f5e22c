#pragma once

#include <random>
#include <stdexcept>

/// What strangers can hand in, with something wrong about it.
namespace ulvar::fuzz {

using Random = std::mt19937;

/// From 0 to `most`.
inline int UpTo(int most, Random& random) { return static_cast<int>(random() % (static_cast<unsigned>(most) + 1)); }

template <class List>
auto& OneOf(List& list, Random& random) {
    return *(std::begin(list) + UpTo(static_cast<int>(std::size(list)) - 1, random));
}

/// Something went wrong that was not refused.
struct Finding : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Each tries one case and throws a Finding. The same random numbers make the same case.
void TryStoredGame(Random& random);
void TryRecordedGame(Random& random);
void TryPackedMessages(Random& random);
void TryRecord(Random& random);
void TryAnswers(Random& random);

}  // namespace ulvar::fuzz
