#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

/// One list of members per record, one list of names per enumeration. Stored games, messages, equality and default
/// replies all come out of these lists; nobody writes a second one.
///
///     struct MovePowerAction : ActionOf<ActionType::MovePower> {
///         Resource FromArea{};
///         int Amount = 0;
///         ULVAR_DERIVED_RECORD(MovePowerAction, UlvarActionBase, FromArea, Amount)
///     };
#define ULVAR_RECORD(Self, ...) \
    using RecordBase = void;    \
    ULVAR_RECORD_MEMBERS(Self, __VA_ARGS__)

#define ULVAR_DERIVED_RECORD(Self, Base, ...) \
    using RecordBase = Base;                  \
    ULVAR_RECORD_MEMBERS(Self, __VA_ARGS__)

#define ULVAR_RECORD_MEMBERS(Self, ...)                                        \
    using RecordType = Self;                                                   \
    static constexpr std::string_view RecordName = #Self;                      \
    template <class Visitor>                                                   \
    static constexpr void ForEachOwnMember([[maybe_unused]] Visitor&& visit) { \
        __VA_OPT__(ULVAR_EXPAND(ULVAR_VISIT_FIRST(Self, __VA_ARGS__)))         \
    }

#define ULVAR_PARENS ()
#ifdef Q_MOC_RUN
// Qt's moc reads all headers anew for each class, and has no use for members of records.
#define ULVAR_EXPAND(...)
#else
#define ULVAR_EXPAND(...) ULVAR_EXPAND3(ULVAR_EXPAND3(ULVAR_EXPAND3(ULVAR_EXPAND3(__VA_ARGS__))))
#endif
#define ULVAR_EXPAND3(...) ULVAR_EXPAND2(ULVAR_EXPAND2(ULVAR_EXPAND2(ULVAR_EXPAND2(__VA_ARGS__))))
#define ULVAR_EXPAND2(...) ULVAR_EXPAND1(ULVAR_EXPAND1(ULVAR_EXPAND1(ULVAR_EXPAND1(__VA_ARGS__))))
#define ULVAR_EXPAND1(...) __VA_ARGS__
#define ULVAR_VISIT_FIRST(Self, Member, ...) \
    visit(#Member, &Self::Member);           \
    __VA_OPT__(ULVAR_VISIT_NEXT ULVAR_PARENS(Self, __VA_ARGS__))
#define ULVAR_VISIT_NEXT() ULVAR_VISIT_FIRST

/// An enumeration whose members are known by name. Values count from 0 unless given as decimal numbers.
#define ULVAR_ENUM(Name, ...)                       \
    enum class Name : std::int32_t { __VA_ARGS__ }; \
    constexpr std::string_view EnumMemberList(Name) { return #__VA_ARGS__; }

namespace ulvar {

template <class T>
concept Record = requires {
    typename T::RecordBase;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    { EnumMemberList(e) } -> std::same_as<std::string_view>;
};

/// Visits the record's members, those of its base records first: visit("Name", &Record::Name).
template <Record T, class Visitor>
constexpr void ForEachMember(Visitor&& visit) {
    if constexpr (!std::is_void_v<typename T::RecordBase>) ForEachMember<typename T::RecordBase>(visit);
    T::ForEachOwnMember(visit);
}

/// The member's index or stored value: `+Resource::Ore` is 1.
template <NamedEnum E>
constexpr int operator+(E e) {
    return static_cast<int>(e);
}

/// The kinds of record that a member of a base type may hold: `TypeList<...> DerivedRecords(const Base*);` beside them.
template <class... Types>
struct TypeList {};

using EnumNames = std::vector<std::pair<std::string_view, int>>;
EnumNames ParseEnumMembers(std::string_view members);

template <NamedEnum E>
const EnumNames& NamesOf() {
    static const EnumNames names = ParseEnumMembers(EnumMemberList(E{}));
    return names;
}

/// How many members an enumeration has, to hold tables against it.
template <NamedEnum E>
constexpr std::size_t NumMembers() {
    return static_cast<std::size_t>(std::ranges::count(EnumMemberList(E{}), ',')) + 1;
}

/// The first name that has this value; the number itself where there is none.
template <NamedEnum E>
std::string NameOf(E e) {
    for (const auto& [name, value] : NamesOf<E>())
        if (value == +e) return std::string(name);
    return std::to_string(+e);
}

template <NamedEnum E>
std::optional<E> FromName(std::string_view wanted) {
    for (const auto& [name, value] : NamesOf<E>())
        if (name == wanted) return static_cast<E>(value);
    return std::nullopt;
}

/// Broken rules and impossible states, with the fixed text that players and logs know.
struct RulesError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

}  // namespace ulvar
