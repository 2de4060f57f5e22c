/*
 * Splits a length of time into units from weeks down to seconds and joins those that aren't zero.
 */
#pragma once

#include "rules/base/DateTime.h"

#include <QStringList>

namespace ulvar {

/// A length of time in words: "2 weeks 1 day". Empty below one second.
inline QString TimeInWords(TimeSpan span) {
    constexpr std::int64_t TicksPerMillisecond = TimeSpan::TicksPerSecond / 1000;
    // Rounds to milliseconds, then cuts to seconds: 59.9996 s becomes 60000 ms and "1 minute", but
    // 59.999 s stays "59 seconds".
    std::int64_t seconds = (span.Ticks + TicksPerMillisecond / 2) / TicksPerMillisecond / 1000;
    constexpr std::pair<const char*, int> units[]{
        {"week", 7 * 24 * 3600}, {"day", 24 * 3600}, {"hour", 3600}, {"minute", 60}, {"second", 1}};
    QStringList words;
    for (const auto& [name, length] : units) {
        const std::int64_t count = seconds / length;
        seconds %= length;
        if (count > 0) words += QString::number(count) + ' ' + name + (count > 1 ? "s" : "");
    }
    return words.join(' ');
}

}  // namespace ulvar
