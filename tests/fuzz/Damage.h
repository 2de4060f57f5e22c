#pragma once

#include "tests/fuzz/Subjects.h"

#include <nlohmann/json.hpp>

namespace ulvar::fuzz {

using Tree = nlohmann::ordered_json;

/// Changes one value somewhere in the tree for as long as it lives.
class Damage {
public:
    Damage(Tree& tree, Random& random);
    ~Damage() { *place_ = std::move(before_); }
    Damage(const Damage&) = delete;
    Damage& operator=(const Damage&) = delete;

private:
    Tree* place_;
    Tree before_;
};

}  // namespace ulvar::fuzz
