/*
 * Reorders numbers in place with the caller's generator, so the same generator state gives the
 * same order.
 */
#include "rules/content/GameComponentController.h"

namespace ulvar::GameComponentController {

void ShuffleList(std::vector<int>& numbers, SubtractiveRandom& rand) {
    for (int& number : numbers)
        std::swap(numbers[static_cast<std::size_t>(rand.Next(static_cast<int>(numbers.size())))], number);
}

}  // namespace ulvar::GameComponentController
