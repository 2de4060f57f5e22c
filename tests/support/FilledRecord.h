/*
 * Fills a record of any type with recognisable values, so that a member lost or mixed up on its
 * way through JSON shows. `Fill` is overloaded by type: simple values take the next number of a
 * shared counter, containers and pointers fill what they hold, and records pass each stored member
 * back to `Fill`. Where a pointer can hold several kinds of record, `DerivedRecords` supplies the
 * list of kinds and `MakersOf` a function to create each. Two counters of depth end the recursion
 * for records that contain each other.
 */
#pragma once

#include "rules/base/IfReadable.h"
#include "rules/base/TypeNamed.h"
#include "rules/model/ActionRecordList.h"
#include "rules/model/Game.h"
#include "rules/model/HistoryEntries.h"
#include "rules/protocol/AnswerMessages.h"
#include "tests/support/NewGames.h"

namespace ulvar {

template <class T>
concept HasKinds = requires(const T* record) {
    DerivedRecords(record);
};
// Only the return type of `DerivedRecords` is used. The call is never made, so the null pointer
// does no harm.
template <class T>
struct KindsOf {
    using List = decltype(DerivedRecords(static_cast<const T*>(nullptr)));
};
template <>
struct KindsOf<HalvexMessageBase> {
    using List = AnswerMessages;
};

/// Gives every member of a record a value of its own, none of them the default. Lists have as many entries as asked
/// for, but those that can hold different kinds of record hold one of each.
class Filler {
public:
    explicit Filler(int listSize = 2) : listSize_(listSize) {}

    void Fill(bool& value) { value = true; }
    void Fill(std::uint8_t& value) { value = static_cast<std::uint8_t>(++last_); }
    void Fill(int& value) { value = ++last_; }
    // Too large for 32 bits from the first value on, so a member cut down to an `int` would show.
    void Fill(std::int64_t& value) { value = ++last_ * 10'000'000'000; }
    // Lies just below the maximum, beyond the range of a signed 64-bit number.
    void Fill(std::uint64_t& value) { value = ~std::uint64_t{0} - static_cast<std::uint64_t>(++last_); }
    void Fill(float& value) { value = static_cast<float>(++last_) / 10; }
    // Sevenths have no exact binary form, so they come back equal only if enough digits are
    // written.
    void Fill(double& value) { value = ++last_ / 7.0; }
    // The quote, the line break and the backslash must all be escaped in JSON.
    void Fill(std::string& value) { value = "a \"text\"\n\\ " + std::to_string(++last_); }
    void Fill(Guid& value) { value = {0xABCDEF, static_cast<std::uint64_t>(++last_)}; }
    void Fill(TimeSpan& value) { value = {++last_ * 1'234'567'890'123}; }
    void Fill(DateTime& value) { value = {630'000'000'000'000'000 + ++last_, DateTimeKind::Utc}; }
    void Fill(Bitboard& value) { value = Bitboard{++last_ % 300, 305}; }
    // Braces are evaluated from left to right, so after 3 the values are 4/3, 5 and 6.
    void Fill(AIActionHolder& value) {
        value = {MoveKind::RequestCompleteIntegerList, ++last_ / 3.0, {++last_, ++last_}};
    }

    // A real new game for two, as filling its members one by one would not give a consistent
    // state.
    void Fill(TypeNamed<Game>& value) {
        value = std::make_shared<Game>(GameLogicController::CreateNewGame(SettingsFor(2), [] { return DateTime(); }));
    }
    template <class T>
    void Fill(IfReadable<T>& value) {
        Fill(static_cast<std::shared_ptr<T>&>(value));
    }
    template <class T>
    void Fill(TypeNamed<T>& value) {
        value = std::make_shared<T>();
        Fill(*value);
    }

    template <class T>
    void Fill(T& value) {
        if constexpr (std::is_enum_v<T>) {
            // Yields 1, 2 or 3 and never 0: the counter at 1 gives 2, at 2 gives 3 and at 3 gives
            // 1.
            value = static_cast<T>(1 + ++last_ % 3);
        } else if constexpr (Record<T>) {
            FillMembers(value);
        } else if constexpr (requires { value.Records(); }) {
            Fill(value.Records());
        } else if constexpr (requires { value.push_back(typename T::value_type()); }) {
            value.clear();
            for (int i = 0; i < listSize_; ++i) {
                typename T::value_type item{};
                Fill(item);
                value.push_back(std::move(item));
            }
        } else {
            for (auto& item : value) Fill(item);
        }
    }

    // `std::vector<bool>` has no `bool&` to its entries, so it is left to the general overload,
    // which fills a local item and appends it.
    template <class T>
    requires(!std::is_same_v<T, bool>) void Fill(std::vector<T>& value) {
        value = std::vector<T>(static_cast<std::size_t>(listSize_));
        for (T& item : value) Fill(item);
    }

    template <class T>
    void Fill(std::optional<T>& value) {
        Fill(value.emplace());
    }

    template <class Key, class Value>
    void Fill(Dictionary<Key, Value>& value) {
        value.clear();
        for (int i = 0; i < listSize_; ++i) {
            Key key{};
            Fill(key);
            // The key takes its number before the value, so a new filler puts 1: 2 and 3: 4 into a
            // dictionary of `int`.
            Fill(value.Set(key, {}));
        }
    }

    template <class T>
    void Fill(std::shared_ptr<T>& value) {
        if constexpr (HasKinds<T>) {
            const auto makers = MakersOf<T>(typename KindsOf<T>::List());
            // Takes the second kind, or the first if there is only one. Without any kind the
            // pointer stays as it was.
            if (!makers.empty()) value = makers[1 % makers.size()](*this);
        } else {
            value = std::make_shared<T>();
            if constexpr (!std::is_same_v<T, Game>) Fill(*value);
        }
    }

    template <class T>
    requires HasKinds<T>
    void Fill(std::vector<std::shared_ptr<T>>& value) {
        value.clear();
        // One record of each kind at the outermost level, a single one within such a record, and
        // none further in. Otherwise the lists would multiply at each level.
        if (depth_ == 0)
            for (const auto& make : MakersOf<T>(typename KindsOf<T>::List())) value.push_back(make(*this));
        else if (depth_ == 1)
            Fill(value.emplace_back());
    }

private:
    template <class T>
    void FillMembers(T& record) {
        // Some records hold others of their own kind.
        if (nesting_ == 8) return;
        // Eight records can be filled inside one another; a ninth keeps its defaults.
        ++nesting_;
        // Asked of the complete type and handed down, because the base levels cannot see an
        // `OwnType` declared in a derived record.
        constexpr bool hasOwnType = requires { T::OwnType; };
        FillStoredMembers(record, hasOwnType);
        --nesting_;
    }

    template <class T>
    void FillStoredMembers(T& record, bool hasOwnType) {
        // Members of the base come first and so get the lower numbers.
        if constexpr (!std::is_void_v<typename T::RecordBase>)
            FillStoredMembers<typename T::RecordBase>(record, hasOwnType);
        T::ForEachOwnMember([&]<class Member, class Level>(std::string_view name, Member Level::*member) {
            FillMember(name, hasOwnType, &(record.*member), &FillAt<Member>);
        });
    }

    // Restores the type that `FillMember` does not know. The pointer must come from a member of
    // exactly this type.
    template <class T>
    static void FillAt(Filler& filler, void* value) {
        filler.Fill(*static_cast<T*>(value));
    }

    /// There are so many members that it would take long to compile this anew for each.
    [[gnu::noinline]] void FillMember(std::string_view name, bool hasOwnType, void* member,
                                      void (*fill)(Filler&, void*)) {
        // Types belong to their records. A copy has no UndoPlayer.
        const bool isOwnType = name == "MessageType" || (name == "Type" && hasOwnType);
        if (!isOwnType && name != "UndoPlayer") fill(*this, member);
    }

    template <class T>
    using Maker = std::unique_ptr<T> (*)(Filler&);

    template <class T, class... Kinds>
    static std::vector<Maker<T>> MakersOf(TypeList<Kinds...>) {
        std::vector<Maker<T>> makers{MakerOf<Kinds, T>()...};
        // Kinds that do not derive from `T` gave a null pointer and must go before anyone calls
        // the makers.
        std::erase(makers, nullptr);
        return makers;
    }

    /// None where such a record has no place.
    template <class Kind, class T>
    static constexpr Maker<T> MakerOf() {
        if constexpr (std::derived_from<Kind, T>)
            return [](Filler& filler) {
                // The pointer keeps the concrete type, since `Fill` chooses by static type and
                // would miss the members of `Kind` through a `T`. `owner` frees the record if
                // filling throws.
                auto* const record = new Kind();
                std::unique_ptr<T> owner(record);
                ++filler.depth_;
                filler.Fill(*record);
                --filler.depth_;
                return owner;
            };
        return nullptr;
    }

    int listSize_;
    // Raised before each use, so the first number is 1 and no value is made from 0.
    int last_ = 0;
    /// How many records of changing kinds lie around the one that is being filled.
    int depth_ = 0;
    int nesting_ = 0;
};

}  // namespace ulvar
