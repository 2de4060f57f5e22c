#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace ulvar {

/// Identity of a player, game, lobby or account. The empty one means nobody.
struct Guid {
    /// The 32 hexadecimal places of the text form, read from left to right.
    std::uint64_t high = 0;
    std::uint64_t low = 0;

    static const Guid Empty;

    /// A fresh random one.
    static Guid NewGuid();
    /// Reads the 36-character form with hyphens; nothing for any other text.
    static std::optional<Guid> Parse(std::string_view text);

    /// Lower-case, with hyphens: 00000000-0000-0000-0000-000000000000.
    std::string ToString() const;
    constexpr bool IsEmpty() const { return high == 0 && low == 0; }
    constexpr auto operator<=>(const Guid&) const = default;
};

inline constexpr Guid Guid::Empty{};

}  // namespace ulvar

template <>
struct std::hash<ulvar::Guid> {
    std::size_t operator()(const ulvar::Guid& id) const { return id.high ^ (id.low * 0x9E3779B97F4A7C15u); }
};
