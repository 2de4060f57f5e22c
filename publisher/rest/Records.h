#pragma once

#include "publisher/core/Lists.h"
#include "rules/base/DateTime.h"
#include "rules/model/Json.h"

#include <optional>
#include <string>
#include <vector>

/// The records that the publisher's service sends and takes. Their members have the names that the service uses.
namespace ulvar::rest {

using Text = std::optional<std::string>;

/// What an empty text means where the service sends a word or a time: no value, or an unreadable reply. Any other text
/// that can't be understood makes the whole reply unreadable.
enum class Blank { IsNothing, IsUnreadable };

/// An enum value that the service writes as a word, such as "soon".
template <NamedEnum E, Blank blank = Blank::IsNothing>
struct Named : std::optional<E> {
    using std::optional<E>::optional;
    bool operator==(const Named&) const = default;
};

/// An enum value that the service may write in upper or lower case: "ACTIVE" is Active.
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

/// A time that is simply missing when its text can't be understood. The reply stays readable.
struct MomentIfAny : std::optional<DateTime> {
    using std::optional<DateTime>::optional;
    bool operator==(const MomentIfAny&) const = default;
};

/// Reads a time in ISO 8601. A space may stand in place of the T, and the time of day may be missing.
std::optional<DateTime> ReadMoment(std::string_view text);

/// The full addresses of other pages of a list. An address is missing if there is no such page.
struct Links {
    Text first;
    Text last;
    Text next;
    Text prev;
    ULVAR_RECORD(Links, first, last, next, prev)
};

/// A list that is compared without regard to order and repetitions.
template <class T>
struct Unordered : std::vector<T> {
    using std::vector<T>::vector;
    bool operator==(const Unordered& other) const { return Diff<T>(*this, other).empty(); }
};

}  // namespace ulvar::rest
