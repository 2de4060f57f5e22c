#pragma once

#include "rules/base/Collections.h"
#include "rules/base/DateTime.h"
#include "rules/base/Guid.h"
#include "rules/base/IfReadable.h"
#include "rules/base/TypeNamed.h"
#include "rules/model/Json.h"
#include "rules/model/Vocabulary.h"

#include <nlohmann/json_fwd.hpp>

#include <memory>
#include <span>
#include <typeinfo>

/// Makes the forms of the types, at the end of a source file, so that ToJson and FromJson know these types everywhere.
/// No other header includes this one.
#define ULVAR_JSON(...) ULVAR_EXPAND(ULVAR_JSON_FIRST(__VA_ARGS__))
#define ULVAR_JSON_FIRST(Type, ...)                  \
    template const json::Form& json::FormOf<Type>(); \
    __VA_OPT__(ULVAR_JSON_NEXT ULVAR_PARENS(__VA_ARGS__))
#define ULVAR_JSON_NEXT() ULVAR_JSON_FIRST

namespace ulvar {
struct AIActionHolder;
class Bitboard;
struct Game;
struct HalvexMessageBase;
struct PreconditionBase;
struct UlvarActionBase;
}  // namespace ulvar

/// There are hundreds of records. So that they compile quickly, templates only say what each type looks like; the work
/// is done by code that takes values with their forms and knows no types.
namespace ulvar::json {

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
        Place(Reader& reader, std::string_view member);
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

/// A value in a parsed text.
struct Node {
    const nlohmann::ordered_json* tree;
};

struct Form;

/// Is shown the members of a record one by one, those of its base records first.
class MemberVisitor {
public:
    virtual void Visit(std::string_view name, const void* member, const Form& form) = 0;
    /// Whether it is also shown what the record computes, after all members.
    virtual bool SeesComputed() const { return false; }

protected:
    ~MemberVisitor() = default;
};

/// Shows a visitor the members of the record at the address.
using ShowMembers = void (*)(const void* record, MemberVisitor& visitor);

/// How the values of one type are written and read: a record by its members, anything else by functions of its own.
struct Form {
    ShowMembers showMembers = nullptr;
    /// Others rely on such a record to hold all records that it can hold.
    bool lacksNoRecord = false;

    void (*write)(std::string& out, const void* value) = nullptr;
    void (*read)(Reader& reader, Node node, void* value) = nullptr;
    /// Whether a record is missing among those that the value holds; null where it holds none.
    bool (*lacksRecord)(const void* value) = nullptr;

    void Write(std::string& out, const void* value) const;
    void Read(Reader& reader, Node node, void* value) const;
};

// Values with a form of their own

template <>
const Form& FormOf<bool>();
template <>
const Form& FormOf<std::int32_t>();
template <>
const Form& FormOf<std::int64_t>();
/// As text, because readers keep only 53 bits of a number.
template <>
const Form& FormOf<std::uint64_t>();
template <>
const Form& FormOf<float>();
template <>
const Form& FormOf<double>();
template <>
const Form& FormOf<std::string>();
template <>
const Form& FormOf<Guid>();
template <>
const Form& FormOf<DateTime>();
template <>
const Form& FormOf<TimeSpan>();
template <>
const Form& FormOf<Bitboard>();
template <>
const Form& FormOf<AIActionHolder>();
template <>
const Form& FormOf<TypeNamed<Game>>();
template <>
const Form& FormOf<std::vector<bool>>();
/// Bytes, as Base64.
template <>
const Form& FormOf<std::vector<std::uint8_t>>();

void ReadText(Reader& reader, std::string_view text, void* value, const Form& form);

// Numbers, lists and tables

bool IsNull(Node node);
/// Without names any number will do.
int ReadEnum(Reader& reader, Node node, const EnumNames* names);

void WriteOptional(std::string& out, const void* value, const Form& form);
void WriteItems(std::string& out, const void* first, std::size_t count, std::size_t itemSize, const Form& form);
std::size_t CountItems(const Reader& reader, Node list);
void ReadItems(Reader& reader, Node list, void* first, std::size_t count, std::size_t itemSize, const Form& form);

/// A comma, unless the object or list has only just begun.
void WriteSeparator(std::string& out);
void WriteName(std::string& out, std::string_view name);
std::vector<std::pair<std::string_view, Node>> EntriesOf(const Reader& reader, Node object);

inline std::string KeyText(const Guid& key) { return key.ToString(); }
inline std::string KeyText(const std::string& key) { return key; }
template <NamedEnum E>
std::string KeyText(E key) {
    return NameOf(key);
}

void ReadKey(const Reader& reader, std::string_view text, Guid& key);
void ReadKey(const Reader& reader, std::string_view text, std::string& key);
int ReadEnumKey(const Reader& reader, std::string_view text, const EnumNames& names);
template <NamedEnum E>
void ReadKey(const Reader& reader, std::string_view text, E& key) {
    key = static_cast<E>(ReadEnumKey(reader, text, NamesOf<E>()));
}

// Records

/// With the name of its type, if one is given.
void WriteRecord(std::string& out, const void* record, ShowMembers showMembers, std::string_view typeName = {});
void ReadRecord(Reader& reader, Node node, void* record, ShowMembers showMembers,
                std::int64_t largestNumber = INT64_MAX);
void RefuseMissingRecords(const Reader& reader, const void* record, ShowMembers showMembers);

/// The member of its base records that a record names again, if any. The two share one key, which holds the derived
/// record's.
template <class T>
consteval std::string_view HiddenMember() {
    std::string_view hidden;
    T::ForEachOwnMember([&](std::string_view own, auto) {
        ForEachMember<typename T::RecordBase>([&](std::string_view name, auto) {
            if (name == own) hidden = hidden.empty() ? own : throw "Only one member can be named again";
        });
    });
    return hidden;
}

/// Passes on all members but one.
class AllMembersBut final : public MemberVisitor {
public:
    AllMembersBut(std::string_view hidden, MemberVisitor& visitor) : hidden_(hidden), visitor_(visitor) {}
    void Visit(std::string_view name, const void* member, const Form& form) override {
        if (name != hidden_) visitor_.Visit(name, member, form);
    }

private:
    std::string_view hidden_;
    MemberVisitor& visitor_;
};

template <class T>
void ShowStoredMembers(const T& record, MemberVisitor& visitor) {
    using Base = typename T::RecordBase;
    if constexpr (!std::is_void_v<Base>) {
        if constexpr (constexpr std::string_view hidden = HiddenMember<T>(); hidden.empty()) {
            ShowStoredMembers<Base>(record, visitor);
        } else {
            AllMembersBut others(hidden, visitor);
            ShowStoredMembers<Base>(record, others);
        }
    }
    T::ForEachOwnMember([&]<class Member, class Level>(std::string_view name, Member Level::*member) {
        visitor.Visit(name, &(record.*member), FormOf<Member>());
    });
}

template <class T>
void ShowMembersOf(const void* address, MemberVisitor& visitor) {
    const T& record = *static_cast<const T*>(address);
    ShowStoredMembers(record, visitor);
    if constexpr (requires { &T::template ForEachComputedMember<int>; })
        if (visitor.SeesComputed())
            T::ForEachComputedMember([&](std::string_view name, auto member) {
                auto value = (record.*member)();
                visitor.Visit(name, &value, FormOf<decltype(value)>());
            });
}

// Type names

template <class T>
consteval auto JoinTypeName() {
    std::string_view nameSpace = "Halvex.Logic.Ulvar.Model";
    std::string_view library = "Halvex.Logic.Ulvar";
    if constexpr (requires { T::TypeNamespace; }) nameSpace = T::TypeNamespace;
    if constexpr (requires { T::TypeLibrary; }) library = T::TypeLibrary;
    std::array<char, 200> text{};
    char* end = text.data();
    for (std::string_view part : {nameSpace, std::string_view("."), T::RecordName, std::string_view(", "), library})
        end = std::copy(part.begin(), part.end(), end);
    return text;
}
template <class T>
constexpr auto JoinedTypeName = JoinTypeName<T>();

/// The full name of a record's type. Records elsewhere than the game's own say where they and those derived from them
/// are.
template <class T>
constexpr std::string_view TypeName = JoinedTypeName<T>.data();

/// The type name that an object carries, or else the expected one.
std::string ReadTypeName(Reader& reader, Node object, std::string_view expected);

template <class T>
void WriteTypeNamed(std::string& out, const TypeNamed<T>& record) {
    if (record)
        WriteRecord(out, record.get(), &ShowMembersOf<T>, TypeName<T>);
    else
        out += "null";
}

template <class T>
void ReadTypeNamed(Reader& reader, Node node, TypeNamed<T>& record) {
    const std::string typeName = ReadTypeName(reader, node, TypeName<T>);
    if (typeName != TypeName<T>) reader.Fail("unknown type " + typeName);
    record = std::make_shared<T>();
    FormOf<T>().Read(reader, node, record.get());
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

template <class Root>
struct Kind {
    const std::type_info* type;
    std::string_view typeName;
    std::unique_ptr<Root> (*make)();
    ShowMembers showMembers;
    /// What the Type of such a record says, if it has one.
    int ownType;
};

template <class T>
constexpr int OwnTypeOf = -1;
template <class T>
requires requires { T::OwnType; }
constexpr int OwnTypeOf<T> = +T::OwnType;

/// The records that a member of a base type may hold.
template <class Root>
using Kinds = std::span<const Kind<Root>>;

template <class Root, class... Types>
Kinds<Root> MakeKinds(TypeList<Types...>) {
    static constexpr Kind<Root> kinds[]{{&typeid(Types), TypeName<Types>,
                                         [] { return std::unique_ptr<Root>(new Types()); }, &ShowMembersOf<Types>,
                                         OwnTypeOf<Types>}...};
    return kinds;
}

template <class Root>
Kinds<Root> KindsOf() {
    return MakeKinds<Root>(decltype(DerivedRecords(static_cast<const Root*>(nullptr)))());
}
/// These are so many that they are listed once: beside the stored game and the messages.
extern template Kinds<UlvarActionBase> KindsOf();
extern template Kinds<PreconditionBase> KindsOf();
template <>
Kinds<HalvexMessageBase> KindsOf();

template <class Root>
const Kind<Root>* KindOf(const Root& record) {
    const Kinds<Root> kinds = KindsOf<Root>();
    // Most lists are in the order of their types.
    if constexpr (requires { record.Type; })
        if (const auto type = static_cast<std::size_t>(record.Type); type < kinds.size())
            if (*kinds[type].type == typeid(record)) return &kinds[type];
    for (const Kind<Root>& kind : kinds)
        if (*kind.type == typeid(record)) return &kind;
    return nullptr;
}

/// Names the kind where it is not the expected one.
template <class Root>
void WriteKind(std::string& out, const Root& record, const std::type_info& expected) {
    const Kind<Root>* kind = KindOf(record);
    if (!kind) throw std::logic_error("This kind of record cannot be stored");
    const bool isExpected = *kind->type == expected;
    WriteRecord(out, dynamic_cast<const void*>(&record), kind->showMembers, isExpected ? "" : kind->typeName);
}

/// The rules calculate with the numbers of actions and their conditions.
template <class Root>
constexpr std::int64_t LargestNumberOf = INT64_MAX;
template <>
inline constexpr std::int64_t LargestNumberOf<UlvarActionBase> = 1'000'000;
template <>
inline constexpr std::int64_t LargestNumberOf<PreconditionBase> = 1'000'000;

template <class Root>
void ReadContents(Reader& reader, Node node, Root& record, const Kind<Root>& kind) {
    void* const address = dynamic_cast<void*>(&record);
    ReadRecord(reader, node, address, kind.showMembers, LargestNumberOf<Root>);
    if constexpr (requires { record.Type; }) {
        // Others take an action for what its Type says it is, and run the records that it holds.
        if (+record.Type != kind.ownType) reader.Fail("the type name and the Type contradict each other");
        RefuseMissingRecords(reader, address, kind.showMembers);
    }
}

template <class Root>
std::shared_ptr<Root> ReadKind(Reader& reader, Node node, std::string_view expected, bool (*fits)(const Root*)) {
    const std::string typeName = ReadTypeName(reader, node, expected);
    for (const Kind<Root>& kind : KindsOf<Root>())
        // A record of the platform may be known by its class and library only.
        if (typeName.ends_with(kind.typeName)) {
            std::shared_ptr<Root> record = kind.make();
            if (!fits(record.get())) reader.Fail("a " + typeName + " has no place here");
            ReadContents(reader, node, *record, kind);
            return record;
        }
    reader.Fail("unknown type " + typeName);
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
constexpr bool IsVector = false;
template <class T>
constexpr bool IsVector<std::vector<T>> = true;

template <class T>
constexpr bool IsTypeNamed = false;
template <class T>
constexpr bool IsTypeNamed<TypeNamed<T>> = true;

template <class T>
constexpr bool HoldsAnyKind = false;
template <Polymorphic T>
constexpr bool HoldsAnyKind<std::shared_ptr<T>> = true;

/// A new seat's resources are stored with one entry more, which stays 0.
template <class List>
constexpr bool MayBeLonger = std::is_same_v<List, EnumArray<Resource, int, +Resource::COUNT>>;
/// Games that were stored before an optional rule was there play without it.
template <class List>
constexpr bool MayBeShorter = std::is_same_v<List, EnumArray<OptionalRuleOptions, bool, +OptionalRuleOptions::COUNT>>;

template <class T>
constexpr bool IsIfReadable = false;
template <class T>
constexpr bool IsIfReadable<IfReadable<T>> = true;

template <class T>
void WriteValue(std::string& out, const void* address) {
    const T& value = *static_cast<const T*>(address);
    if constexpr (std::is_enum_v<T>) {
        const int number = static_cast<int>(value);
        FormOf<int>().Write(out, &number);
    } else if constexpr (IsIfReadable<T>) {
        const std::shared_ptr<typename T::element_type>& record = value;
        FormOf<std::remove_cvref_t<decltype(record)>>().Write(out, &record);
    } else if constexpr (IsTypeNamed<T>) {
        WriteTypeNamed(out, value);
    } else if constexpr (HoldsAnyKind<T>) {
        using Expected = typename T::element_type;
        if (value)
            WriteKind<typename RootOf<Expected>::type>(out, *value, typeid(Expected));
        else
            out += "null";
    } else if constexpr (IsOptional<T> || IsPointer<T>) {
        WriteOptional(out, value ? &*value : nullptr, FormOf<std::remove_cvref_t<decltype(*value)>>());
    } else if constexpr (IsDictionary<T>) {
        out += '{';
        for (const auto& [key, entry] : value) {
            WriteName(out, KeyText(key));
            FormOf<std::remove_cvref_t<decltype(entry)>>().Write(out, &entry);
        }
        out += '}';
    } else if constexpr (requires { value.Records(); }) {
        FormOf<std::remove_cvref_t<decltype(value.Records())>>().Write(out, &value.Records());
    } else {
        using Item = std::remove_cvref_t<decltype(*value.begin())>;
        WriteItems(out, std::to_address(value.begin()), value.size(), sizeof(Item), FormOf<Item>());
    }
}

template <class T>
void ReadValue(Reader& reader, Node node, void* address) {
    T& value = *static_cast<T*>(address);
    if constexpr (std::is_enum_v<T>) {
        const EnumNames* names = nullptr;
        if constexpr (NamedEnum<T>) names = &NamesOf<T>();
        value = static_cast<T>(ReadEnum(reader, node, names));
    } else if (IsNull(node)) {
        if constexpr (IsOptional<T>) value.reset();
    } else if constexpr (IsIfReadable<T>) {
        std::shared_ptr<typename T::element_type> record;
        // An error leaves its reader in the middle of something.
        Reader own = reader;
        try {
            FormOf<decltype(record)>().Read(own, node, &record);
            value = std::move(record);
        } catch (const JsonError&) {
            value.reset();
        }
    } else if constexpr (IsTypeNamed<T>) {
        ReadTypeNamed(reader, node, value);
    } else if constexpr (IsOptional<T>) {
        FormOf<typename T::value_type>().Read(reader, node, &value.emplace());
    } else if constexpr (HoldsAnyKind<T>) {
        using Expected = typename T::element_type;
        using Root = typename RootOf<Expected>::type;
        value =
            std::static_pointer_cast<Expected>(ReadKind<Root>(reader, node, TypeName<Expected>, [](const Root* record) {
                return dynamic_cast<const Expected*>(record) != nullptr;
            }));
    } else if constexpr (IsPointer<T>) {
        value = std::make_shared<typename T::element_type>();
        FormOf<typename T::element_type>().Read(reader, node, value.get());
    } else if constexpr (IsDictionary<T>) {
        using Entry = typename T::Entry;
        value.clear();
        for (const auto& [name, entry] : EntriesOf(reader, node)) {
            const Reader::Place place(reader, name);
            typename Entry::first_type key{};
            ReadKey(reader, name, key);
            FormOf<typename Entry::second_type>().Read(reader, entry, &value.Set(key, {}));
        }
    } else if constexpr (requires { value.Records(); }) {
        FormOf<std::remove_cvref_t<decltype(value.Records())>>().Read(reader, node, &value.Records());
    } else if constexpr (IsVector<T>) {
        using Item = typename T::value_type;
        value = T(CountItems(reader, node));
        ReadItems(reader, node, value.data(), value.size(), sizeof(Item), FormOf<Item>());
    } else if constexpr (requires { value.clear(); }) {
        if (CountItems(reader, node) > value.max_size()) reader.Fail("too many entries");
        std::vector<typename T::value_type> items;
        FormOf<decltype(items)>().Read(reader, node, &items);
        value.clear();
        for (const auto& item : items) value.push_back(item);
    } else {
        using Item = std::remove_cvref_t<decltype(*value.begin())>;
        const std::size_t count = CountItems(reader, node);
        const bool fits = count == value.size() || (MayBeLonger<T> && count == value.size() + 1) ||
                          (MayBeShorter<T> && count < value.size());
        if (!fits) reader.Fail("expected " + std::to_string(value.size()) + " entries");
        value = {};
        ReadItems(reader, node, std::to_address(value.begin()), std::min<std::size_t>(count, value.size()),
                  sizeof(Item), FormOf<Item>());
    }
}

template <class T>
constexpr bool (*LacksRecord)(const void* value) = nullptr;
template <class T>
constexpr bool (*LacksRecord<std::shared_ptr<T>>)(const void*) =
    [](const void* value) { return *static_cast<const std::shared_ptr<T>*>(value) == nullptr; };
template <class T>
constexpr bool (*LacksRecord<std::vector<std::shared_ptr<T>>>)(const void*) =
    [](const void* value) { return Contains(*static_cast<const std::vector<std::shared_ptr<T>>*>(value), nullptr); };
template <class T>
constexpr bool (*LacksRecord<std::optional<std::vector<std::shared_ptr<T>>>>)(const void*) = [](const void* value) {
    const auto& records = *static_cast<const std::optional<std::vector<std::shared_ptr<T>>>*>(value);
    return records && Contains(*records, nullptr);
};

template <class T>
constexpr bool LacksNoRecord = false;
template <class T>
requires(T::LacksNoRecord) constexpr bool LacksNoRecord<T> = true;

template <class T>
consteval Form MakeForm() {
    if constexpr (Record<T>)
        return {.showMembers = &ShowMembersOf<T>, .lacksNoRecord = LacksNoRecord<T>};
    else
        return {.write = &WriteValue<T>, .read = &ReadValue<T>, .lacksRecord = LacksRecord<T>};
}

template <class T>
const Form& FormOf() {
    static constexpr Form form = MakeForm<T>();
    return form;
}
/// The largest of all is made once.
extern template const Form& FormOf<Game>();

}  // namespace ulvar::json
