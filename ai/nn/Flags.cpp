/*
 * Packs yes and no flags into blocks of 64 bits and unpacks them as floats.
 */
#include "ai/nn/Flags.h"

namespace ulvar::nn {

std::vector<std::uint64_t> Pack(const std::vector<bool>& flags) {
    // Rounds up: 65 flags take two blocks, and no flags take none.
    std::vector<std::uint64_t> blocks((flags.size() + 63) / 64);
    for (std::size_t i = 0; i < flags.size(); ++i)
        if (flags[i]) blocks[i / 64] |= std::uint64_t{1} << i % 64;
    return blocks;
}

std::vector<float> Unpack(std::span<const std::uint64_t> blocks, int count) {
    std::vector<float> inputs(static_cast<std::size_t>(count));
    // Flags beyond the last block stay 0.
    for (std::size_t i = 0; i < inputs.size() && i / 64 < blocks.size(); ++i)
        inputs[i] = static_cast<float>(blocks[i / 64] >> i % 64 & 1);
    return inputs;
}

}  // namespace ulvar::nn
