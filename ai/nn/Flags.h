#pragma once

#include <cstdint>
#include <span>
#include <vector>

/// Inputs that are only yes or no, packed into few numbers to be kept: flag i is bit i % 64 of block i / 64.
namespace ulvar::nn {

std::vector<std::uint64_t> Pack(const std::vector<bool>& flags);

/// The first `count` flags as inputs of a net: 1 for yes and 0 for no.
std::vector<float> Unpack(std::span<const std::uint64_t> blocks, int count);

}  // namespace ulvar::nn
