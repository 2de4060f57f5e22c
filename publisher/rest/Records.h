#pragma once

#include "publisher/core/Lists.h"
#include "rules/base/DateTime.h"
#include "rules/model/Json.h"

#include <optional>
#include <string>
#include <vector>

/// What the publisher's service sends and takes, under its own names.
namespace ulvar::rest {

using Text = std::optional<std::string>;

/// What an empty text stands for, where the service sends a word or a time. Anything else that cannot be understood
/// makes the whole reply unreadable.
enum class Blank { IsNothing, IsUnreadable };

/// A value that the service names, such as "soon".
template <NamedEnum E, Blank blank = Blank::IsNothing>
struct Named : std::optional<E> {
    using std::optional<E>::optional;
    bool operator==(const Named&) const = default;
};

/// The same, whatever the case of its letters: "ACTIVE" is Active.
template <NamedEnum E>
struct NamedInAnyCase : std::optional<E> {
    using std::optional<E>::optional;
    bool operator==(const NamedInAnyCase&) const = default;
};

template <Blank blank = Blank::IsNothing>
struct Moment : std::optional<DateTime> {
    using std::optional<DateTime>::optional;
    bool operator==(const Moment&) const = default;
};

/// One that says nothing when it cannot be understood.
struct MomentIfAny : std::optional<DateTime> {
    using std::optional<DateTime>::optional;
    bool operator==(const MomentIfAny&) const = default;
};

/// ISO 8601, also with a blank for its T, and a date alone.
std::optional<DateTime> ReadMoment(std::string_view text);

/// Whole addresses of the neighbouring pages of a list. One that does not exist is missing.
struct Links {
    Text first;
    Text last;
    Text next;
    Text prev;
    ULVAR_RECORD(Links, first, last, next, prev)
};

/// A list that equals another when both hold the same, order and repeats aside.
template <class T>
struct Unordered : std::vector<T> {
    using std::vector<T>::vector;
    bool operator==(const Unordered& other) const { return Diff<T>(*this, other).empty(); }
};

}  // namespace ulvar::rest
