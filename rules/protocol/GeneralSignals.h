/*
 * Gives hub calls ready-made payloads for one value, a pair, a success flag or a list, so that a
 * call needs no struct of its own. The signals extend HalvexBaseSignal and can be made empty and
 * filled later, or made from their values in one step. Each struct ends with a record line that
 * names its own fields, so a new field has to be added there as well.
 */
#pragma once

#include "rules/protocol/AccountRecords.h"
#include "rules/protocol/OnlineGames.h"
#include "rules/protocol/Signal.h"

/// Payloads of single values that many hub calls share.
namespace ulvar {

/// Asks or answers without data.
struct EmptySignal : HalvexBaseSignal {
    ULVAR_DERIVED_RECORD(EmptySignal, HalvexBaseSignal)
};

struct BoolSignal : HalvexBaseSignal {
    bool Value = false;

    BoolSignal() = default;
    explicit BoolSignal(bool value) : Value(value) {}
    ULVAR_DERIVED_RECORD(BoolSignal, HalvexBaseSignal, Value)
};

struct IntegerSignal : HalvexBaseSignal {
    std::int64_t Integer = 0;

    IntegerSignal() = default;
    explicit IntegerSignal(std::int64_t number) : Integer(number) {}
    ULVAR_DERIVED_RECORD(IntegerSignal, HalvexBaseSignal, Integer)
};

struct StringSignal : HalvexBaseSignal {
    Text String;

    StringSignal() = default;
    explicit StringSignal(std::string text) : String(std::move(text)) {}
    ULVAR_DERIVED_RECORD(StringSignal, HalvexBaseSignal, String)
};

struct DoubleStringSignal : HalvexBaseSignal {
    Text Value1;
    Text Value2;

    DoubleStringSignal() = default;
    DoubleStringSignal(std::string value1, std::string value2) : Value1(std::move(value1)), Value2(std::move(value2)) {}
    ULVAR_DERIVED_RECORD(DoubleStringSignal, HalvexBaseSignal, Value1, Value2)
};

struct GuidSignal : HalvexBaseSignal {
    // Named like its type, which it hides inside the struct. That is why the type is written
    // ulvar::Guid here and in the constructor.
    ulvar::Guid Guid;

    GuidSignal() = default;
    explicit GuidSignal(const ulvar::Guid& id) : Guid(id) {}
    /// Some platforms look for the game in the signal's GameId.
    static GuidSignal OfGame(const ulvar::Guid& id) {
        // The id goes into both places, the signal's own field and the GameId of the base. The
        // plain constructor fills only the first.
        GuidSignal signal(id);
        signal.GameId = id;
        return signal;
    }
    ULVAR_DERIVED_RECORD(GuidSignal, HalvexBaseSignal, Guid)
};

struct GuidBoolSignal : HalvexBaseSignal {
    ulvar::Guid Guid;
    bool Boolean = false;

    GuidBoolSignal() = default;
    GuidBoolSignal(const ulvar::Guid& id, bool boolean) : Guid(id), Boolean(boolean) {}
    ULVAR_DERIVED_RECORD(GuidBoolSignal, HalvexBaseSignal, Guid, Boolean)
};

struct GuidIntegerSignal : HalvexBaseSignal {
    ulvar::Guid Guid;
    // Narrower than the 64-bit number of IntegerSignal; a greater value would be cut down silently
    // on its way in.
    int Integer = 0;

    GuidIntegerSignal() = default;
    GuidIntegerSignal(const ulvar::Guid& id, int integer) : Guid(id), Integer(integer) {}
    ULVAR_DERIVED_RECORD(GuidIntegerSignal, HalvexBaseSignal, Guid, Integer)
};

struct GuidStringSignal : HalvexBaseSignal {
    ulvar::Guid Guid;
    ulvar::Text Text;

    GuidStringSignal() = default;
    GuidStringSignal(const ulvar::Guid& id, std::string text) : Guid(id), Text(std::move(text)) {}
    ULVAR_DERIVED_RECORD(GuidStringSignal, HalvexBaseSignal, Guid, Text)
};

struct IsSuccessSignal : HalvexBaseSignal {
    bool Done = false;
    Text ErrorCode;

    IsSuccessSignal() = default;
    // Sets the flag only. Whoever reports a failure with a code assigns ErrorCode afterwards.
    explicit IsSuccessSignal(bool value) : Done(value) {}
    ULVAR_DERIVED_RECORD(IsSuccessSignal, HalvexBaseSignal, Done, ErrorCode)
};

/// A cached file and when it was last written.
struct FileAndTime {
    Text Item1;
    DateTime Item2;
    ULVAR_RECORD(FileAndTime, Item1, Item2)
};

/// Travels with texts, ids, files and their times, and versions of games.
template <class T>
struct ListSignal : HalvexBaseSignal {
    // No list and an empty list are different: a signal made without arguments has no list at all,
    // so test this before reading the elements.
    std::optional<std::vector<T>> Values;

    ListSignal() = default;
    explicit ListSignal(std::vector<T> values) : Values(std::move(values)) {}
    ULVAR_DERIVED_RECORD(ListSignal, HalvexBaseSignal, Values)
};

}  // namespace ulvar
