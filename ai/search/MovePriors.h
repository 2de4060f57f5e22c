#pragma once

#include <cstddef>

namespace ulvar {

/// What a class of moves tends to be worth beyond the average move, before a search has learnt much about it.
float PriorOf(int moveClass, std::size_t round);

}  // namespace ulvar
