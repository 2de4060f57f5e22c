/*
 * Takes a snapshot of a game in two parts and writes it back. The first part is the game's own
 * values, in which pointers to action records still point to the live records. The second is a
 * list of every record found from those values, each beside a copy of its contents. Restoring
 * assigns the values and then writes the old contents into the same record objects, so that all
 * who share a record go on sharing it.
 */
#include "rules/engine/RestorePoint.h"

#include "rules/model/ActionRecordList.h"

#include <functional>
#include <unordered_set>

namespace ulvar {

namespace {

// The game's values: everything but what lies behind pointers to action records.

template <class T>
void Assign(T& to, const T& from);
// Declared ahead of AssignMembers, whose lookup would not find an overload that follows in this
// unnamed namespace. The players would then go through the general template.
void Assign(Dictionary<Guid, Player>& to, const Dictionary<Guid, Player>& from);

template <class T>
void AssignMembers(T& to, const T& from) {
    ForEachMember<T>([&](std::string_view, auto member) { Assign(to.*member, from.*member); });
}

template <class T>
void Assign(T& to, const T& from) {
    // A type that can't be assigned as a whole is taken apart, member by member, until the parts
    // can be.
    if constexpr (std::is_copy_assignable_v<T>)
        to = from;
    else
        AssignMembers(to, from);
}

/// Players stay where they are, because others may hold on to them.
void Assign(Dictionary<Guid, Player>& to, const Dictionary<Guid, Player>& from) {
    for (const auto& [id, player] : from) {
        Player* present = to.Find(id);
        // When the snapshot is taken the target has no players yet, so each is created first; on
        // restoring they are found and overwritten in place.
        AssignMembers(present ? *present : to.Set(id, Player()), player);
    }
}

void AssignGame(Game& to, const Game& from) {
    AssignMembers(to, from);
    to.EnqueuedResourceGains = from.EnqueuedResourceGains;
    to.EnqueuedResourceSpending = from.EnqueuedResourceSpending;
}

/// An answer only ever writes into the last entry. The copy keeps the very record that the entry is about.
void KeepLastEntry(Game& values) {
    // Runs on taking the snapshot and again on restoring. The first copy keeps later writes of the
    // game out of the snapshot; the second lets the same snapshot be restored once more. Earlier
    // entries stay shared.
    if (values.GameHistory.empty()) return;
    std::shared_ptr<GameHistoryEntry>& last = values.GameHistory.back();
    const ActionPtr action = last->Action;
    last = GameHistoryEntry::CopyHistory(*last);
    last->Action = action;
}

// The contents of action records

using RecordVisitor = std::function<void(const ActionPtr&)>;

// The work on one kind of action record, as plain functions, because the kind is known only at run
// time.
struct RestorableKind {
    std::unique_ptr<UlvarActionBase> (*keep)(const UlvarActionBase&);
    // What the kind adds to the members that all action records have.
    void (*putBackOwnMembers)(UlvarActionBase&, const UlvarActionBase&);
    void (*visitOwnRecords)(UlvarActionBase&, const RecordVisitor&);
};

template <class T>
void VisitRecords(T& value, const RecordVisitor& visit) {
    // The order of the cases matters: a pointer to a record is handed to the visitor before
    // anything tries to look inside it. Of a pair only the second half is searched, so dictionary
    // keys are passed over. Ranges of plain numbers are skipped, and any other value ends the
    // search.
    if constexpr (std::is_convertible_v<T, ActionPtr>)
        visit(value);
    else if constexpr (std::is_same_v<T, ActionQueue>)
        VisitRecords(value.Records(), visit);
    else if constexpr (Record<T>)
        ForEachMember<T>([&](std::string_view, auto member) { VisitRecords(value.*member, visit); });
    else if constexpr (requires { value.first; })
        VisitRecords(value.second, visit);
    else if constexpr (std::ranges::range<T>)
        if constexpr (!std::is_arithmetic_v<std::ranges::range_value_t<T>>)
            for (auto&& item : value) VisitRecords(item, visit);
}

template <class T>
std::unique_ptr<UlvarActionBase> Keep(const UlvarActionBase& record) {
    // The copy is shallow: its pointers lead to the same records as before. Those have entries of
    // their own in the list.
    return std::unique_ptr<UlvarActionBase>(new T(static_cast<const T&>(record)));
}

template <class T>
void PutBackOwnMembers(UlvarActionBase& record, const UlvarActionBase& kept) {
    // What tiles and tracks give is shared with copies on other threads; it never changes, and nobody writes it.
    T::ForEachOwnMember([&](std::string_view, auto member) {
        auto& to = static_cast<T&>(record).*member;
        const auto& from = static_cast<const T&>(kept).*member;
        if (!(to == from)) to = from;
    });
}

template <class T>
void VisitOwnRecords(UlvarActionBase& record, const RecordVisitor& visit) {
    T::ForEachOwnMember([&](std::string_view, auto member) { VisitRecords(static_cast<T&>(record).*member, visit); });
}

template <class... Records>
constexpr std::array<RestorableKind, sizeof...(Records)> RestorableKinds(TypeList<Records...>) {
    // One entry for each type, in the order of the list.
    return {RestorableKind{&Keep<Records>, &PutBackOwnMembers<Records>, &VisitOwnRecords<Records>}...};
}

const RestorableKind& KindOf(const UlvarActionBase& record) {
    static constexpr auto kinds = RestorableKinds(ActionRecordList());
    // The record's type number is the index, so ActionRecordList has to follow those numbers: type
    // 3 must be the fourth in the list. Otherwise the casts above would take the record for
    // another type. A number beyond the list throws.
    return kinds.at(static_cast<std::size_t>(+record.Type));
}

}  // namespace

RestorePoint::RestorePoint(const Game& game) {
    AssignGame(values_, game);
    KeepLastEntry(values_);

    std::unordered_set<const UlvarActionBase*> seen;
    const RecordVisitor keep = [&](const ActionPtr& record) {
        // A record that is reached by two ways is kept once, and records that point to each other
        // don't make the search endless.
        if (!record || !seen.insert(record.get()).second) return;
        const RestorableKind& kind = KindOf(*record);
        records_.emplace_back(record, kind.keep(*record));
        // First the members that all records have, then those of the kind; both may lead to
        // further records.
        VisitOwnRecords<UlvarActionBase>(*record, keep);
        kind.visitOwnRecords(*record, keep);
    };
    // Searching the snapshot finds the live records, because its pointers are the game's. For the
    // last history entry this rests on KeepLastEntry putting the original action back.
    VisitRecords(values_, keep);
}

void RestorePoint::Restore(Game& game) const {
    AssignGame(game, values_);
    KeepLastEntry(game);
    // The records themselves are not replaced, only their contents. The list holds them, so they
    // still exist even if the game let go of them meanwhile.
    for (const auto& [record, kept] : records_) {
        const RestorableKind& kind = KindOf(*record);
        PutBackOwnMembers<UlvarActionBase>(*record, *kept);
        kind.putBackOwnMembers(*record, *kept);
    }
}

}  // namespace ulvar
