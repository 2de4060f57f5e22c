#pragma once

#include "rules/base/Collections.h"
#include "rules/base/DateTime.h"
#include "rules/base/Guid.h"
#include "rules/base/TypeNamed.h"
#include "rules/model/Bitboard.h"
#include "rules/model/Json.h"
#include "rules/model/Move.h"

#include <nlohmann/json.hpp>

#include <memory>
#include <ranges>
#include <typeindex>

namespace ulvar {
struct Game;
struct HalvexMessageBase;
struct PreconditionBase;
struct UlvarActionBase;
}  // namespace ulvar

/// Makes ToJson and FromJson for the types, at the end of a source file. This header takes long to compile, so no other
/// header includes it.
#define ULVAR_JSON(...) ULVAR_EXPAND(ULVAR_JSON_FIRST(__VA_ARGS__))
#define ULVAR_JSON_FIRST(Type, ...)                 \
    template std::string ToJson(const Type&);       \
    template std::string ToJsonPretty(const Type&); \
    template Type FromJson(std::string_view);       \
    __VA_OPT__(ULVAR_JSON_NEXT ULVAR_PARENS(__VA_ARGS__))
#define ULVAR_JSON_NEXT() ULVAR_JSON_FIRST

namespace ulvar::json {

using Tree = nlohmann::ordered_json;

/// Knows which member is being read, for errors and against texts that nest without end.
class Reader {
public:
    [[noreturn]] void Fail(std::string_view problem) const;

    /// Whether values without a name are refused. Messages may carry them: a newer platform has words that we don't
    /// know yet.
    bool OnlyNamedValues = false;
    /// Whole numbers further from 0 are refused.
    std::int64_t LargestNumber = std::int64_t{1} << 31;

    class Place {
    public:
        Place(Reader& reader, std::string_view member) : path_(reader.path_) {
            if (path_.size() == MaxDepth) reader.Fail("nested too deeply");
            path_.push_back(member);
        }
        ~Place() { path_.pop_back(); }
        Place(const Place&) = delete;
        Place& operator=(const Place&) = delete;

    private:
        std::vector<std::string_view>& path_;
    };

private:
    static constexpr std::size_t MaxDepth = 100;
    std::vector<std::string_view> path_;
};

// Values with a form of their own

void Write(std::string& out, bool value);
void Write(std::string& out, std::int32_t value);
void Write(std::string& out, std::int64_t value);
/// As text, because readers keep only 53 bits of a number.
void Write(std::string& out, std::uint64_t value);
void Write(std::string& out, float value);
void Write(std::string& out, double value);
void Write(std::string& out, const std::string& value);
void Write(std::string& out, const Guid& value);
void Write(std::string& out, const DateTime& value);
void Write(std::string& out, const TimeSpan& value);
void Write(std::string& out, const AIActionHolder& value);
void Write(std::string& out, const TypeNamed<Game>& value);
/// Bytes, as Base64.
void Write(std::string& out, const std::vector<std::uint8_t>& value);

void Read(Reader& reader, const Tree& tree, bool& value);
void Read(Reader& reader, const Tree& tree, std::int32_t& value);
void Read(Reader& reader, const Tree& tree, std::int64_t& value);
void Read(Reader& reader, const Tree& tree, std::uint64_t& value);
void Read(Reader& reader, const Tree& tree, float& value);
void Read(Reader& reader, const Tree& tree, double& value);
void Read(Reader& reader, const Tree& tree, std::string& value);
void Read(Reader& reader, const Tree& tree, Guid& value);
void Read(Reader& reader, const Tree& tree, DateTime& value);
void Read(Reader& reader, const Tree& tree, TimeSpan& value);
void Read(Reader& reader, const Tree& tree, AIActionHolder& value);
void Read(Reader& reader, const Tree& tree, Bitboard& value);
void Read(Reader& reader, const Tree& tree, TypeNamed<Game>& value);
void Read(Reader& reader, const Tree& tree, std::vector<std::uint8_t>& value);

template <class T>
void Write(std::string& out, const T& value);
template <class T>
void Read(Reader& reader, const Tree& tree, T& value);

// The parts of an object or list

/// A comma, unless the object or list has only just begun.
void WriteSeparator(std::string& out);
void WriteName(std::string& out, std::string_view name);

const Tree::object_t& ObjectOf(const Reader& reader, const Tree& tree);
const Tree::array_t& ListOf(const Reader& reader, const Tree& tree);

/// Finds members fastest in the order in which they stand.
class MemberFinder {
public:
    explicit MemberFinder(const Tree::object_t& object) : object_(object) {}
    const Tree* Find(std::string_view name);

private:
    const Tree::object_t& object_;
    std::size_t next_ = 0;
};

// Records

/// The member of its base records that a record names again, if any. The two share one key, which holds the derived
/// record's.
template <class T>
consteval std::string_view HiddenMember() {
    std::string_view hidden;
    if constexpr (!std::is_void_v<typename T::RecordBase>)
        T::ForEachOwnMember([&](std::string_view own, auto) {
            ForEachMember<typename T::RecordBase>([&](std::string_view name, auto) {
                if (name == own) hidden = hidden.empty() ? own : throw "Only one member can be named again";
            });
        });
    return hidden;
}

template <class T>
void WriteStoredMembers(std::string& out, const T& record, std::string_view hidden = {}) {
    if constexpr (!std::is_void_v<typename T::RecordBase>)
        WriteStoredMembers<typename T::RecordBase>(out, record, hidden.empty() ? HiddenMember<T>() : hidden);
    T::ForEachOwnMember([&](std::string_view name, auto member) {
        if (name == hidden) return;
        WriteName(out, name);
        Write(out, record.*member);
    });
}

template <class T>
void WriteMembers(std::string& out, const T& record) {
    WriteStoredMembers(out, record);
    if constexpr (requires { &T::template ForEachComputedMember<int>; })
        T::ForEachComputedMember([&](std::string_view name, auto member) {
            WriteName(out, name);
            Write(out, (record.*member)());
        });
}

template <class T>
void ReadStoredMembers(Reader& reader, MemberFinder& members, T& record, std::string_view hidden = {}) {
    if constexpr (!std::is_void_v<typename T::RecordBase>)
        ReadStoredMembers<typename T::RecordBase>(reader, members, record, hidden.empty() ? HiddenMember<T>() : hidden);
    T::ForEachOwnMember([&](std::string_view name, auto member) {
        if (name == hidden) return;
        if (const Tree* value = members.Find(name)) {
            const Reader::Place place(reader, name);
            Read(reader, *value, record.*member);
        }
    });
}

template <class T>
bool HoldsNull(const T&) {
    return false;
}
template <class T>
bool HoldsNull(const std::shared_ptr<T>& record) {
    return !record;
}
template <class T>
bool HoldsNull(const std::vector<std::shared_ptr<T>>& records) {
    return Contains(records, nullptr);
}

template <class T>
bool HoldsNull(const std::optional<T>& records) {
    return records && HoldsNull(*records);
}

template <class T>
void ReadMembers(Reader& reader, const Tree& tree, T& record) {
    MemberFinder members(ObjectOf(reader, tree));
    ReadStoredMembers(reader, members, record);
    // Others take an action for what its Type says it is, and run the records that it holds.
    if constexpr (requires { T::OwnType; })
        if (record.Type != T::OwnType) reader.Fail("the type name and the Type contradict each other");
    if constexpr (
        requires { T::OwnType; } || requires { T::LacksNoRecord; })
        ForEachMember<T>([&](std::string_view name, auto member) {
            if (HoldsNull(record.*member)) reader.Fail(std::string(name) + " lacks a record");
        });
}

// Records whose kind only shows when the game runs

template <class T>
concept Polymorphic = requires(const T* record) {
    DerivedRecords(record);
};

template <class T>
struct RootOf : RootOf<typename T::RecordBase> {};
template <class T>
requires std::is_void_v<typename T::RecordBase>
struct RootOf<T> {
    using type = T;
};

/// The full name of a record's type. Records elsewhere than the game's own say where they and those derived from them
/// are.
template <class T>
std::string TypeName() {
    std::string nameSpace = "Halvex.Logic.Ulvar.Model";
    std::string library = "Halvex.Logic.Ulvar";
    if constexpr (requires { T::TypeNamespace; }) nameSpace = T::TypeNamespace;
    if constexpr (requires { T::TypeLibrary; }) library = T::TypeLibrary;
    return nameSpace + "." + std::string(T::RecordName) + ", " + library;
}

template <class Root>
struct Kind {
    std::type_index type;
    std::string typeName;
    std::shared_ptr<Root> (*make)();
    void (*writeMembers)(std::string& out, const Root& record);
    void (*readMembers)(Reader& reader, const Tree& tree, Root& record);
};

template <class Root, class... Types>
std::vector<Kind<Root>> MakeKinds(TypeList<Types...>) {
    return {{typeid(Types), TypeName<Types>(), []() -> std::shared_ptr<Root> { return std::make_shared<Types>(); },
             [](std::string& out, const Root& record) { WriteMembers(out, static_cast<const Types&>(record)); },
             [](Reader& reader, const Tree& tree, Root& record) {
                 ReadMembers(reader, tree, static_cast<Types&>(record));
             }}...};
}

/// The only records that a member of this base type may hold.
template <class Root>
const std::vector<Kind<Root>>& KindsOf() {
    static const auto kinds = MakeKinds<Root>(decltype(DerivedRecords(static_cast<const Root*>(nullptr)))());
    return kinds;
}
/// The messages are many and have source files of their own.
template <>
const std::vector<Kind<HalvexMessageBase>>& KindsOf<HalvexMessageBase>();

template <class Root, class Value>
const Kind<Root>* FindKind(Value Kind<Root>::*member, const Value& wanted) {
    for (const Kind<Root>& kind : KindsOf<Root>())
        if (kind.*member == wanted) return &kind;
    return nullptr;
}

template <Polymorphic T>
void WritePointer(std::string& out, const T& record) {
    using Root = typename RootOf<T>::type;
    const std::type_index type = typeid(record);
    const Kind<Root>* kind = FindKind(&Kind<Root>::type, type);
    if (!kind) throw std::logic_error("This kind of record cannot be stored");
    out += '{';
    if (type != typeid(T)) {
        WriteName(out, "$type");
        Write(out, kind->typeName);
    }
    kind->writeMembers(out, record);
    out += '}';
}

/// The rules calculate with the numbers of actions and their conditions.
template <class Root>
constexpr std::int64_t LargestNumberOf = INT64_MAX;
template <>
inline constexpr std::int64_t LargestNumberOf<UlvarActionBase> = 1'000'000;
template <>
inline constexpr std::int64_t LargestNumberOf<PreconditionBase> = 1'000'000;

template <Polymorphic T>
std::shared_ptr<T> ReadPointer(Reader& reader, const Tree& tree) {
    using Root = typename RootOf<T>::type;
    std::string typeName = TypeName<T>();
    if (const Tree* given = MemberFinder(ObjectOf(reader, tree)).Find("$type")) Read(reader, *given, typeName);
    const Kind<Root>* kind = FindKind(&Kind<Root>::typeName, typeName);
    if (!kind) reader.Fail("unknown type " + typeName);
    const std::shared_ptr<T> record = std::dynamic_pointer_cast<T>(kind->make());
    if (!record) reader.Fail("a " + typeName + " has no place here");
    const std::int64_t around = reader.LargestNumber;
    reader.LargestNumber = std::min(around, LargestNumberOf<Root>);
    kind->readMembers(reader, tree, *record);
    reader.LargestNumber = around;
    return record;
}

template <class T>
void WriteTypeNamed(std::string& out, const TypeNamed<T>& record) {
    if (!record) {
        out += "null";
        return;
    }
    out += '{';
    WriteName(out, "$type");
    Write(out, TypeName<T>());
    WriteMembers(out, *record);
    out += '}';
}

template <class T>
void ReadTypeNamed(Reader& reader, const Tree& tree, TypeNamed<T>& record) {
    std::string typeName = TypeName<T>();
    if (const Tree* given = MemberFinder(ObjectOf(reader, tree)).Find("$type")) Read(reader, *given, typeName);
    if (typeName != TypeName<T>()) reader.Fail("unknown type " + typeName);
    record = std::make_shared<T>();
    ReadMembers(reader, tree, *record);
}

// Everything else

template <class T>
constexpr bool IsDictionary = false;
template <class Key, class Value>
constexpr bool IsDictionary<Dictionary<Key, Value>> = true;

template <class T>
constexpr bool IsOptional = false;
template <class T>
constexpr bool IsOptional<std::optional<T>> = true;

template <class T>
constexpr bool IsPointer = false;
template <class T>
constexpr bool IsPointer<std::shared_ptr<T>> = true;

template <class T>
constexpr bool IsTypeNamed = false;
template <class T>
constexpr bool IsTypeNamed<TypeNamed<T>> = true;

template <class T>
constexpr bool HoldsAnyKind = false;
template <Polymorphic T>
constexpr bool HoldsAnyKind<std::shared_ptr<T>> = true;

inline std::string KeyText(const Guid& key) { return key.ToString(); }
inline std::string KeyText(const std::string& key) { return key; }
template <NamedEnum E>
std::string KeyText(E key) {
    return NameOf(key);
}

bool ReadKey(std::string_view text, Guid& key);
bool ReadKey(std::string_view text, std::string& key);
bool ReadKey(std::string_view text, int& key);
template <NamedEnum E>
bool ReadKey(std::string_view text, E& key) {
    int number = 0;
    if (const auto named = FromName<E>(text))
        key = *named;
    else if (ReadKey(text, number))
        key = static_cast<E>(number);
    else
        return false;
    return true;
}

template <class T>
void CheckName(const Reader& reader, const T& value) {
    if constexpr (NamedEnum<T>)
        if (reader.OnlyNamedValues && !Contains(NamesOf<T>() | std::views::values, +value))
            reader.Fail("unknown value " + NameOf(value));
}

template <class T>
void Write(std::string& out, const T& value) {
    if constexpr (std::is_enum_v<T>) {
        Write(out, static_cast<std::int32_t>(value));
    } else if constexpr (IsTypeNamed<T>) {
        WriteTypeNamed(out, value);
    } else if constexpr (IsOptional<T> || IsPointer<T>) {
        if (!value)
            out += "null";
        else if constexpr (HoldsAnyKind<T>)
            WritePointer(out, *value);
        else
            Write(out, *value);
    } else if constexpr (IsDictionary<T>) {
        out += '{';
        for (const auto& [key, entry] : value) {
            WriteName(out, KeyText(key));
            Write(out, entry);
        }
        out += '}';
    } else if constexpr (Record<T>) {
        out += '{';
        WriteMembers(out, value);
        out += '}';
    } else {
        out += '[';
        for (const auto& item : value) {
            WriteSeparator(out);
            Write(out, item);
        }
        out += ']';
    }
}

/// Lists that grow, up to their greatest size.
template <class List>
void ReadList(Reader& reader, const Tree::array_t& items, List& list) {
    if (items.size() > list.max_size()) reader.Fail("too many entries");
    list.clear();
    for (const Tree& item : items) {
        typename List::value_type value{};
        Read(reader, item, value);
        list.push_back(std::move(value));
    }
}

template <class List>
void ReadFixedList(Reader& reader, const Tree::array_t& items, List& list) {
    const std::size_t size = std::size(list);
    // A new seat's resources are stored with one entry more, which stays 0.
    const bool longer = std::is_same_v<List, EnumArray<Resource, int, +Resource::COUNT>> && items.size() == size + 1;
    if (items.size() != size && !longer) reader.Fail("expected " + std::to_string(size) + " entries");
    for (std::size_t i = 0; i < size; ++i) Read(reader, items[i], *(list.begin() + i));
}

template <class T>
void Read(Reader& reader, const Tree& tree, T& value) {
    if constexpr (std::is_enum_v<T>) {
        std::int32_t number = 0;
        Read(reader, tree, number);
        value = static_cast<T>(number);
        CheckName(reader, value);
    } else if (tree.is_null()) {
        if constexpr (IsOptional<T>) value.reset();
    } else if constexpr (IsTypeNamed<T>) {
        ReadTypeNamed(reader, tree, value);
    } else if constexpr (IsOptional<T>) {
        Read(reader, tree, value.emplace());
    } else if constexpr (HoldsAnyKind<T>) {
        value = ReadPointer<typename T::element_type>(reader, tree);
    } else if constexpr (IsPointer<T>) {
        value = std::make_shared<typename T::element_type>();
        Read(reader, tree, *value);
    } else if constexpr (IsDictionary<T>) {
        value.clear();
        for (const auto& [name, entry] : ObjectOf(reader, tree)) {
            const Reader::Place place(reader, name);
            auto key = typename T::Entry().first;
            if (!ReadKey(name, key)) reader.Fail("no such key");
            CheckName(reader, key);
            Read(reader, entry, value.Set(key, {}));
        }
    } else if constexpr (Record<T>) {
        ReadMembers(reader, tree, value);
    } else if constexpr (requires { value.Records(); }) {
        ReadList(reader, ListOf(reader, tree), value.Records());
    } else if constexpr (requires { value.clear(); }) {
        ReadList(reader, ListOf(reader, tree), value);
    } else {
        ReadFixedList(reader, ListOf(reader, tree), value);
    }
}

/// No text may be longer, packed or not.
constexpr std::size_t MaxTextSize = 64 << 20;

/// Whatever comes from outside is parsed here. Throws a JsonError for what is no JSON, and for what is too large.
Tree Parse(std::string_view text);
std::string Indent(const std::string& json);

}  // namespace ulvar::json

namespace ulvar {

template <class T>
std::string ToJson(const T& value) {
    std::string out;
    json::Write(out, value);
    return out;
}

template <class T>
std::string ToJsonPretty(const T& value) {
    return json::Indent(ToJson(value));
}

template <class T>
T FromJson(std::string_view text) {
    const json::Tree tree = json::Parse(text);
    json::Reader reader;
    T value{};
    json::Read(reader, tree, value);
    return value;
}

}  // namespace ulvar
