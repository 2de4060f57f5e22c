#pragma once

#include "rules/model/UlvarMap.h"

/// Lets coordinates be the keys of unordered maps.
template <>
struct std::hash<ulvar::Coordinate> {
    std::size_t operator()(ulvar::Coordinate coordinate) const {
        return static_cast<std::uint32_t>(coordinate.Y) - 1521134295u * static_cast<std::uint32_t>(coordinate.X) -
               393098621u;
    }
};
