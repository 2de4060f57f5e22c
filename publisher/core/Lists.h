#pragma once

#include "rules/base/Collections.h"

#include <vector>

namespace ulvar {

/// The items that only one of the two lists contains, each once: first those that are missing in `second`, then those
/// that are missing in `first`.
template <class T>
std::vector<T> Diff(const std::vector<T>& first, const std::vector<T>& second) {
    std::vector<T> difference;
    const auto add = [&](const std::vector<T>& list, const std::vector<T>& other) {
        for (const T& item : list)
            if (!Contains(other, item) && !Contains(difference, item)) difference.push_back(item);
    };
    add(first, second);
    add(second, first);
    return difference;
}

/// The largest number of the list, but never less than -1.
inline int Max(std::vector<int> numbers) {
    numbers.push_back(-1);
    return std::ranges::max(numbers);
}

}  // namespace ulvar
