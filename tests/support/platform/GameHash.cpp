/*
 * Folds the state of a game into one 64-bit number, so that copies can be compared without the
 * data that belongs to one copy only. HashOf feeds the game to a Hasher, whose Add overloads take
 * records apart member by member until plain numbers remain. Each number is mixed into a running
 * value, so the order of members and items counts. IsLeftOut names the members to skip, and HashOf
 * adds two parts of the skipped MetaGameInfos by hand.
 */
#include "tests/support/platform/GameHash.h"

#include "rules/model/ActionRecordList.h"
#include "rules/model/HistoryEntries.h"

#include <bit>
#include <unordered_map>

namespace ulvar {
namespace {

/// What belongs to one copy only, and components that are the same in every game.
template <class T>
bool IsLeftOut(std::string_view member) {
    // Members are matched by their exact names. After a renaming, the old entry no longer matches
    // and the member is hashed again.
    constexpr std::array<std::string_view, 13> ofGame{"SavePoints",
                                                      "MetaGameInfos",
                                                      "NetworkGameInfos",
                                                      "TurnSteps",
                                                      "TIdPre",
                                                      "TIdPost",
                                                      "AllFederations",
                                                      "AllStandardTechTiles",
                                                      "AllAdvancedTechTiles",
                                                      "AllEndScorings",
                                                      "AllRoundScorings",
                                                      "ResearchRankActions",
                                                      "StoredOfflineActions"};
    constexpr std::array<std::string_view, 6> ofPlayer{"ImageUrl",
                                                       "AvatarElements",
                                                       "AvatarRank",
                                                       "StoredFederationKey",
                                                       "StoredTop3Federations",
                                                       "factionAuctionEvaluation"};
    // Each list applies to its own type alone: a member with the same name in another record is
    // still hashed.
    if constexpr (std::is_same_v<T, Game>) return Contains(ofGame, member);
    if constexpr (std::is_same_v<T, Player>) return Contains(ofPlayer, member);
    return false;
}

class Hasher {
public:
    std::uint64_t Result() const { return hash_; }

    void Add(std::uint64_t number) {
        // The multiplication carries differences to higher bits, and the shift below brings them
        // back to the lower ones. Both steps can be reversed, so two different numbers added to
        // the same state never give the same result.
        hash_ = (hash_ ^ number) * 0x9E3779B97F4A7C15u;
        hash_ ^= hash_ >> 32;
    }

    template <class T>
    void Add(const T& value) {
        if constexpr (std::is_floating_point_v<T>) {
            Add(std::bit_cast<std::uint64_t>(static_cast<double>(value)));
        } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
            // The cast selects the overload for std::uint64_t, which wins over this template on an
            // exact match. Without it the call would come back here without end.
            Add(static_cast<std::uint64_t>(value));
        } else if constexpr (Record<T>) {
            AddMembers(value);
        } else {
            // The length goes first so that neighbouring lists keep their borders: {1}, {2, 3} and
            // {1, 2}, {3} add different numbers.
            Add(static_cast<std::uint64_t>(std::size(value)));
            for (const auto& item : value) Add(item);
        }
    }
    void Add(const Guid& id) {
        Add(id.high);
        Add(id.low);
    }
    void Add(const DateTime& time) { Add(time.Ticks); }
    void Add(const TimeSpan& time) { Add(time.Ticks); }
    void Add(const AIActionHolder& move) {
        Add(move.ActionIdentifier);
        Add(move.Arguments);
    }
    void Add(const Hex& hex) {
        // A hex out of play adds nothing, so whatever its other members hold cannot change the
        // hash.
        if (hex.InPlay) AddMembers(hex);
    }
    // Keeps the content of steps out; a list of them would still add its length.
    void Add(const TurnStep&) {}
    void Add(const ActionQueue& queue) { Add(queue.Records()); }

    /// Decisions never change once others have followed.
    void Add(const std::vector<std::shared_ptr<GameHistoryEntry>>& history) {
        // With 100 entries, those from 60 to 99 are hashed. With 10, std::min keeps the unsigned
        // subtraction from wrapping, and all are hashed. The full length is added too, so older
        // entries still count by their number.
        constexpr std::size_t recent = 40;
        Add(history.size());
        for (std::size_t i = history.size() - std::min(history.size(), recent); i < history.size(); ++i)
            Add(history[i]);
    }

    template <class First, class Second>
    void Add(const std::pair<First, Second>& entry) {
        Add(entry.first);
        Add(entry.second);
    }
    template <class T>
    void Add(const std::optional<T>& value) {
        // Tells an empty value from one that holds 0: the first adds just 0, the second 1 and then
        // 0.
        Add(value.has_value());
        if (value) Add(*value);
    }
    template <class T>
    void Add(const std::shared_ptr<T>& record) {
        Add(record != nullptr);
        if (!record) return;
        // Where DerivedRecords accepts the pointer, the object may be of a derived kind, so its
        // members are found by its type at run time; otherwise the declared type decides.
        if constexpr (requires { DerivedRecords(record.get()); })
            AddByKind(*record);
        else
            Add(*record);
    }

private:
    template <class T>
    void AddMembers(const T& record) {
        // A new member of a record is hashed by default; it stays out only if IsLeftOut names it.
        ForEachMember<T>([&](std::string_view name, auto member) {
            if (!IsLeftOut<T>(name)) Add(record.*member);
        });
    }

    template <class T>
    void AddByKind(const T& record) {
        using Root = std::conditional_t<std::derived_from<T, UlvarActionBase>, UlvarActionBase, T>;
        // Built once for each T, on first use. The null pointer stands inside decltype, which only
        // takes the list of kinds from the call and never runs it.
        static const auto addersByKind = AddersByKind<Root>(decltype(DerivedRecords(static_cast<Root*>(nullptr)))());
        const auto found = addersByKind.find(&typeid(record));
        // Throws rather than hash only the members of the base, so a kind that is absent from the
        // list is noticed.
        if (found == addersByKind.end()) throw std::logic_error("A record of an unknown kind");
        found->second(*this, record);
    }

    template <class Root, class... Kinds>
    static auto AddersByKind(TypeList<Kinds...>) {
        // Maps each kind to a function with one common signature, which lets a lookup at run time
        // reach code made for that kind.
        return std::unordered_map<const std::type_info*, void (*)(Hasher&, const Root&)>{
            {&typeid(Kinds), &Hasher::AddAs<Kinds, Root>}...};
    }
    template <class Kind, class Root>
    static void AddAs(Hasher& hasher, const Root& record) {
        // The cast holds because the table chose this function by the record's actual type.
        hasher.AddMembers(static_cast<const Kind&>(record));
    }

    std::uint64_t hash_ = 0;
};

}  // namespace

std::uint64_t HashOf(const Game& game) {
    Hasher hasher;
    hasher.Add(game);
    // Adding the whole game skipped MetaGameInfos, so the end of the game and the ranks would
    // otherwise not count.
    hasher.Add(game.MetaGameInfos.GameEnded);
    hasher.Add(game.MetaGameInfos.PlayerIdRankDictionary);
    return hasher.Result();
}

}  // namespace ulvar
