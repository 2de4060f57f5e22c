/*
 * Picks one value in a JSON tree at random, overwrites it, and puts it back when the object dies.
 * The constructor keeps a copy of the old value before it changes anything, and the destructor
 * moves that copy back, so one tree can serve case after case. The object holds a pointer into the
 * tree, which must therefore outlive it and keep its shape meanwhile.
 */
#include "tests/fuzz/Damage.h"

#include <climits>

namespace ulvar::fuzz {
namespace {

/// Any value below this one. Those that lie deep are no less likely than their neighbours.
Tree& Somewhere(Tree& tree, Random& random) {
    Tree* place = &tree;
    // The first step down is certain unless the tree is empty or a plain value; each further one
    // is taken nine times in ten.
    while (place->is_structured() && !place->empty() && (place == &tree || UpTo(9, random) > 0))
        place = &*std::next(place->begin(), UpTo(static_cast<int>(place->size()) - 1, random));
    return *place;
}

Tree OtherNumber(const Tree& number, Random& random) {
    // A fraction counts as 0 here, so its neighbours are 1 and -1.
    const auto before = number.is_number_integer() ? number.get<std::int64_t>() : 0;
    const std::int64_t others[] = {0,       1,       -1,      before + 1,        before - 1, -before,
                                   1 << 30, INT_MAX, INT_MIN, UpTo(100, random), INT64_MAX,  UpTo(100'000, random)};
    return OneOf(others, random);
}

void Change(Tree& value, Tree& elsewhere, Random& random) {
    const int way = UpTo(9, random);
    if (way == 0) {
        value = elsewhere;
    } else if (way == 1) {
        value = nullptr;
    } else if (value.is_boolean()) {
        value = !value.get<bool>();
    } else if (value.is_number()) {
        value = OtherNumber(value, random);
    } else if (value.is_string()) {
        // Ways 0 and 1 are used up above, so 2 to 4 empty the string and 5 to 9 put digits in it.
        value = way < 5 ? "" : std::to_string(random());
    } else if (value.is_array() && !value.empty()) {
        const auto item = value.begin() + UpTo(static_cast<int>(value.size()) - 1, random);
        if (way < 4)
            value.erase(item);
        else if (way < 6)
            value.clear();
        else
            value.push_back(Tree(*item));
    } else if (value.is_object()) {
        value.clear();
    } else {
        // Null and empty arrays end up here and become a number.
        value = UpTo(100, random);
    }
}

}  // namespace

// The order of the members in the class matters: before_ copies from place_, which must be set
// first.
Damage::Damage(Tree& tree, Random& random) : place_(&Somewhere(tree, random)), before_(*place_) {
    // A copy, because the other value may contain the place that is changed, or lie inside it.
    Tree elsewhere = Somewhere(tree, random);
    Change(*place_, elsewhere, random);
}

}  // namespace ulvar::fuzz
