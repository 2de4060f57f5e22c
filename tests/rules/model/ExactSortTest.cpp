/*
 * ExactSort must give one particular order even among equal keys, so these tests compare whole
 * permutations and not just sortedness. Longer lists are checked against the standard sort, and a
 * comparison without any consistent order must end in an exception.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>
#include <vector>

#include "rules/base/ExactSort.h"

namespace ulvar {
namespace {

TEST(ExactSort, OrdersEqualKeysTheSameWayEverywhere) {
    struct Case {
        const char* name;
        std::vector<int> keys;
        // For the keys {2, 2, 1} the order is {2, 1, 0}: the 1 from place 2 leads, and the equal
        // keys come out swapped. A stable sort would give {2, 0, 1} and fail.
        std::vector<int> order;  // the places from which the sorted entries come
    };
    const std::vector<Case> cases{
        {"threeEntries", {2, 2, 1}, {2, 1, 0}},
        {"tenEntries", {0, 1, 2, 0, 1, 2, 0, 1, 2, 0}, {0, 3, 6, 9, 1, 4, 7, 2, 5, 8}},
        {"fortyEntries",
         {0, 2, 4, 1, 3, 0, 2, 4, 1, 3, 0, 2, 4, 1, 3, 0, 2, 4, 1, 3,
          0, 2, 4, 1, 3, 0, 2, 4, 1, 3, 0, 2, 4, 1, 3, 0, 2, 4, 1, 3},
         {0,  20, 15, 30, 10, 25, 35, 5,  23, 8, 33, 28, 13, 3,  38, 18, 6,  21, 1, 36,
          16, 26, 11, 31, 34, 29, 19, 14, 9,  4, 24, 39, 27, 22, 17, 12, 32, 7,  2, 37}},
        {"worstCaseForMedianOfThree",
         {0, 24, 2, 22, 3, 23, 4, 22, 5, 21, 6,  21, 7,  20, 8,  20, 9,  19, 10, 19, 11, 18, 12, 1,
          1, 2,  3, 4,  5, 6,  7, 8,  9, 10, 11, 18, 17, 17, 16, 16, 15, 15, 14, 14, 13, 13, 12, 0},
         {0,  47, 24, 23, 25, 2,  26, 4,  27, 6,  28, 8,  29, 10, 30, 12, 31, 14, 32, 16, 33, 18, 34, 20,
          22, 46, 45, 44, 43, 42, 41, 40, 39, 38, 37, 36, 35, 21, 19, 17, 13, 15, 11, 9,  7,  3,  5,  1}},
    };
    for (const Case& c : cases) {
        std::vector<int> order(c.keys.size());
        std::iota(order.begin(), order.end(), 0);
        // The places are sorted, not the keys, which keeps equal keys distinguishable in the
        // result.
        ExactSort(order, [&](int a, int b) { return c.keys[a] - c.keys[b]; });
        EXPECT_EQ(order, c.order) << c.name;
    }
}

TEST(ExactSort, SortsLongLists) {
    for (int count : {0, 1, 2, 16, 17, 1000, 100000}) {
        std::vector<int> list(count);
        // The values lie between 0 and 1008, so the longest list is full of duplicates.
        for (int i = 0; i < count; ++i) list[i] = static_cast<int>(i * 7919LL % 1009);
        std::vector<int> sorted = list;
        std::ranges::sort(sorted);
        ExactSort(list, [](int a, int b) { return a <=> b; });
        EXPECT_EQ(list, sorted) << count << " entries";
    }
}

TEST(ExactSort, StaysInsideTheListWhenTheComparisonContradictsItself) {
    std::vector<int> list(40);
    // Each entry claims to come before every other and even before itself, so no comparison ever
    // marks an end.
    EXPECT_THROW(ExactSort(list, [](int, int) { return -1; }), std::logic_error);
}

}  // namespace
}  // namespace ulvar
