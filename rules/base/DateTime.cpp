/*
 * Turns lengths of time and moments into text and back. Parsing runs a Scanner over the text from
 * left to right; it remembers a failure instead of stopping, so the Parse functions read every
 * part and ask Done before they use the result. Local times are kept in ticks of this machine's
 * clock, which is why both directions need SecondsAheadOfUtc.
 */
#include "rules/base/DateTime.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdio>
#include <ctime>

namespace ulvar {

namespace {

constexpr std::int64_t TicksPerDay = TimeSpan::TicksPerSecond * 86'400;
/// From the start of year 1 to that of 1970.
constexpr std::int64_t UnixEpochDays = 719'162;
/// The end of year 9999.
constexpr std::int64_t LastTick = 3'652'059 * TicksPerDay - 1;

/// Reads fixed places of a text one after the other.
class Scanner {
public:
    explicit Scanner(std::string_view text) : rest_(text) {}

    // A missing character is no failure in itself, so optional parts can be tried; where it is
    // required, the caller wraps the call in Expect.
    bool Skip(char c) {
        if (rest_.empty() || rest_.front() != c) return false;
        rest_.remove_prefix(1);
        return true;
    }

    /// A number of so many digits, or as many as there are.
    int Number(std::size_t digits = 0) {
        int number = 0;
        std::size_t read = 0;
        // Without a fixed length it stops after 8 digits, which keeps the number within an int. A
        // ninth digit stays in the text and fails a later step.
        for (; !rest_.empty() && rest_.front() >= '0' && rest_.front() <= '9' && read < (digits ? digits : 8); ++read) {
            number = number * 10 + (rest_.front() - '0');
            rest_.remove_prefix(1);
        }
        good_ &= digits ? read == digits : read > 0;
        return number;
    }

    /// What follows a point, in ticks.
    int Fraction() {
        if (!Skip('.')) return 0;
        const std::size_t before = rest_.size();
        int ticks = Number();
        std::size_t places = before - rest_.size();
        // A tick is the seventh decimal place, so shorter fractions are filled up: .25 is read as
        // 25 with two places and becomes 2,500,000. Eight digits fail the check below.
        for (; places < 7; ++places) ticks *= 10;
        good_ &= places == 7;
        return ticks;
    }

    void Expect(bool condition) { good_ &= condition; }
    bool Done() const { return good_ && rest_.empty(); }

private:
    std::string_view rest_;
    bool good_ = true;
};

// Starts at the colon after the hours. The caller has read those already, since in a TimeSpan the
// first number may turn out to be days.
std::int64_t TimeOfDay(Scanner& text, int hours) {
    text.Expect(text.Skip(':'));
    const int minutes = text.Number(2);
    text.Expect(text.Skip(':'));
    const int seconds = text.Number(2);
    text.Expect(hours < 24 && minutes < 60 && seconds < 60);
    return (std::int64_t{hours} * 3600 + minutes * 60 + seconds) * TimeSpan::TicksPerSecond + text.Fraction();
}

template <class... Arguments>
std::string Format(const char* format, Arguments... arguments) {
    // Longer results would be cut off at 63 characters; the formats in this file stay well below
    // that.
    std::array<char, 64> text;
    std::snprintf(text.data(), text.size(), format, arguments...);
    return text.data();
}

// Expects less than a day and drops what is below a second; both ToString functions add the
// fraction themselves.
std::string TimeOfDayText(std::int64_t ticks) {
    const auto seconds = static_cast<int>(ticks / TimeSpan::TicksPerSecond);
    return Format("%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

/// How far this machine's time is ahead of universal time at a moment of the latter.
int SecondsAheadOfUtc(std::int64_t utcTicks) {
    const std::time_t seconds = utcTicks / TimeSpan::TicksPerSecond - UnixEpochDays * 86'400;
    std::tm local{};
    localtime_r(&seconds, &local);
    return static_cast<int>(local.tm_gmtoff);
}

}  // namespace

std::string TimeSpan::ToString() const {
    // Unsigned, because the lowest 64-bit number has no positive counterpart.
    const std::uint64_t length = Ticks < 0 ? -static_cast<std::uint64_t>(Ticks) : static_cast<std::uint64_t>(Ticks);
    std::string text = Ticks < 0 ? "-" : "";
    if (length >= TicksPerDay) text += std::to_string(length / TicksPerDay) + ".";
    text += TimeOfDayText(static_cast<std::int64_t>(length % TicksPerDay));
    if (length % TicksPerSecond) text += Format(".%07d", static_cast<int>(length % TicksPerSecond));
    return text;
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text) {
    Scanner scanner(text);
    const bool negative = scanner.Skip('-');
    int days = 0;
    int hours = scanner.Number();
    // A point shows that the first number was days: 1.02:03:04 is one day, 2 hours, 3 minutes and
    // 4 seconds.
    if (scanner.Skip('.')) {
        days = hours;
        hours = scanner.Number(2);
    }
    const std::int64_t timeOfDay = TimeOfDay(scanner, hours);
    // The limit on days keeps the multiplication below from overflowing.
    if (!scanner.Done() || days > INT64_MAX / TicksPerDay) return std::nullopt;
    const std::uint64_t length = std::uint64_t{TicksPerDay} * static_cast<unsigned>(days) + timeOfDay;
    // A negative length may be one tick longer than a positive one, as the range of the signed
    // number is.
    if (length > std::uint64_t{INT64_MAX} + (negative ? 1 : 0)) return std::nullopt;
    return TimeSpan{static_cast<std::int64_t>(negative ? -length : length)};
}

std::string DateTime::ToString() const {
    const std::chrono::sys_days day{std::chrono::days(Ticks / TicksPerDay - UnixEpochDays)};
    const std::chrono::year_month_day date{day};
    std::string text = Format("%04d-%02u-%02uT", static_cast<int>(date.year()), static_cast<unsigned>(date.month()),
                              static_cast<unsigned>(date.day()));
    text += TimeOfDayText(Ticks % TicksPerDay);
    if (Ticks % TimeSpan::TicksPerSecond) {
        text += Format(".%07d", static_cast<int>(Ticks % TimeSpan::TicksPerSecond));
        // Half a second, .5000000, ends up as .5. The fraction isn't zero here, so a digit remains
        // after the point.
        text.erase(text.find_last_not_of('0') + 1);
    }
    if (Kind == DateTimeKind::Utc) return text + "Z";
    if (Kind == DateTimeKind::Unspecified) return text;
    // The offset is looked up by universal time, but Ticks are local. They serve as a first guess:
    // on a machine one hour ahead, 12:00 leads to 11:00, and the offset at that moment is written
    // as +01:00.
    const int ahead = SecondsAheadOfUtc(Ticks - SecondsAheadOfUtc(Ticks) * TimeSpan::TicksPerSecond) / 60;
    return text + Format("%c%02d:%02d", ahead < 0 ? '-' : '+', std::abs(ahead) / 60, std::abs(ahead) % 60);
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    Scanner scanner(text);
    const int year = scanner.Number(4);
    scanner.Expect(scanner.Skip('-'));
    const auto month = static_cast<unsigned>(scanner.Number(2));
    scanner.Expect(scanner.Skip('-'));
    const auto dayOfMonth = static_cast<unsigned>(scanner.Number(2));
    scanner.Expect(scanner.Skip('T'));
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month),
                                           std::chrono::day(dayOfMonth)};
    // The calendar types accept any numbers, so a date such as 30 February is caught here.
    scanner.Expect(year > 0 && date.ok());
    const int hours = scanner.Number(2);
    DateTime time{TimeOfDay(scanner, hours)};
    if (scanner.Skip('Z')) {
        time.Kind = DateTimeKind::Utc;
    } else if (const bool ahead = scanner.Skip('+'); ahead || scanner.Skip('-')) {
        const int offsetHours = scanner.Number(2);
        scanner.Expect(scanner.Skip(':'));
        const int seconds = (offsetHours * 60 + scanner.Number(2)) * 60;
        // Taking off the offset gives universal time: 12:00+02:00 becomes 10:00. Ticks hold only
        // the time of day so far and may drop below zero until the days are added.
        time.Ticks -= (ahead ? seconds : -seconds) * TimeSpan::TicksPerSecond;
        time.Kind = DateTimeKind::Local;
    }
    if (!scanner.Done()) return std::nullopt;
    time.Ticks += (std::chrono::sys_days(date).time_since_epoch().count() + UnixEpochDays) * TicksPerDay;
    // The offset in the text has served its purpose; the moment is now moved to this machine's
    // clock, so 10:00 universal time becomes 11:00 on one that is an hour ahead.
    if (time.Kind == DateTimeKind::Local) time.Ticks += SecondsAheadOfUtc(time.Ticks) * TimeSpan::TicksPerSecond;
    // Here it may be a day that the calendar doesn't have, while it was the first or the last one there.
    time.Ticks = std::clamp(time.Ticks, std::int64_t{0}, LastTick);
    return time;
}

}  // namespace ulvar
