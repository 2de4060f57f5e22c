#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace ulvar {

std::string ToBase64(std::span<const std::uint8_t> bytes);
/// Nothing for any text that is no Base64 with its padding.
std::optional<std::vector<std::uint8_t>> FromBase64(std::string_view text);

}  // namespace ulvar
