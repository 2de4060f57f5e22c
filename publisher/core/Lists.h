#pragma once

#include "rules/base/Collections.h"

#include <vector>

namespace ulvar {

/// What only one of the two lists holds, each thing once: first what `second` lacks, then what `first` lacks.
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

}  // namespace ulvar
