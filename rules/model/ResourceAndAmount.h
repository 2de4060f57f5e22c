#pragma once

#include "rules/model/Vocabulary.h"

namespace ulvar {

/// One entry of a price, a gain or an income.
struct ResourceAndAmount {
    ulvar::Resource Resource{};
    int Amount = 0;

    bool operator==(const ResourceAndAmount&) const = default;
    ULVAR_RECORD(ResourceAndAmount, Resource, Amount)
};

/// A price, a gain or an income, read in list order.
using ResourceList = std::vector<ResourceAndAmount>;

}  // namespace ulvar
