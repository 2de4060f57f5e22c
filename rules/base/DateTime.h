#pragma once

#include "rules/base/Record.h"

#include <compare>
#include <cstdint>

namespace ulvar {

/// A length of time in ticks of 100 ns.
struct TimeSpan {
    std::int64_t Ticks = 0;

    static constexpr std::int64_t TicksPerSecond = 10'000'000;
    static constexpr TimeSpan FromSeconds(std::int64_t seconds) { return {seconds * TicksPerSecond}; }
    static constexpr TimeSpan FromMinutes(std::int64_t minutes) { return FromSeconds(minutes * 60); }

    constexpr TimeSpan operator+(TimeSpan other) const { return {Ticks + other.Ticks}; }
    constexpr auto operator<=>(const TimeSpan&) const = default;

    /// [-][days.]hours:minutes:seconds[.fraction]
    std::string ToString() const;
    static std::optional<TimeSpan> Parse(std::string_view text);
};

ULVAR_ENUM(DateTimeKind, Unspecified, Utc, Local)

/// A moment in ticks of 100 ns since the start of year 1, with the mark of the clock it was read from.
struct DateTime {
    std::int64_t Ticks = 0;
    DateTimeKind Kind = DateTimeKind::Unspecified;

    constexpr TimeSpan operator-(DateTime other) const { return {Ticks - other.Ticks}; }
    constexpr DateTime operator+(TimeSpan span) const { return {Ticks + span.Ticks, Kind}; }
    constexpr bool operator==(const DateTime&) const = default;

    /// ISO 8601: universal time ends in Z, local time in its distance from it, a time without a mark in neither.
    std::string ToString() const;
    static std::optional<DateTime> Parse(std::string_view text);
};

/// Tells the current universal time. Whoever runs a game hands one in; the rules have no clock of their own.
using Clock = DateTime (*)();

}  // namespace ulvar
