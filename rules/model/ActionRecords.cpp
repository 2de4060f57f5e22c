/*
 * Copies action records when just their base type is known. A table built at compile time from
 * ActionRecordList gives, for each ActionType, a function that creates the struct and one that
 * copies its own members. CopyAction creates by type and then calls CopyContents, which does the
 * base members by hand and the rest through the table.
 */
#include "rules/model/ActionRecordList.h"
#include "rules/model/Refresh.h"

namespace ulvar {

namespace {

struct RecordKind {
    ActionPtr (*create)();
    void (*copyOwnMembers)(UlvarActionBase& copy, const UlvarActionBase& source);
};

template <class T>
void CopyOwnMembers(UlvarActionBase& copy, const UlvarActionBase& source) {
    T::ForEachOwnMember([&](std::string_view, auto member) {
        auto& to = static_cast<T&>(copy).*member;
        const auto& from = static_cast<const T&>(source).*member;
        // The options of a choice are never written.
        if constexpr (std::is_same_v<decltype(to), ActionList&>)
            to = from;
        else
            Refresh(to, from);
    });
}

template <class... Records>
constexpr auto KindsOf(TypeList<Records...>) {
    int type = 0;
    // The fold runs left to right, so type counts 0, 1, 2 beside the records. Reaching the throw
    // during constant evaluation is a compile error.
    if (!((+Records::OwnType == type++) && ...)) throw std::logic_error("The records are out of order");
    return std::array{
        RecordKind{[]() -> ActionPtr { return std::make_shared<Records>(); }, &CopyOwnMembers<Records>}...};
}

constexpr auto Kinds = KindsOf(ActionRecordList());
static_assert(Kinds.size() == NumMembers<ActionType>(), "Each kind of action has a record in the list");

const RecordKind& KindOf(ActionType type) {
    // Checked before the cast, since -1 would turn into a huge index. The highest type accepted is
    // Kinds.size() - 1.
    if (+type < 0 || +type >= static_cast<int>(Kinds.size()))
        throw RulesError("Don't have copy constructor for " + NameOf(type));
    return Kinds[static_cast<std::size_t>(type)];
}

}  // namespace

UlvarActionBase::UlvarActionBase(ActionType type) : Type(type) {}
UlvarActionBase::UlvarActionBase(const UlvarActionBase&) = default;
UlvarActionBase::~UlvarActionBase() = default;

ActionPtr CopyAction(const ActionPtr& action) {
    if (!action) return nullptr;
    ActionPtr copy = KindOf(action->Type).create();
    CopyContents(*copy, *action);
    return copy;
}

// Both records must be of the same type, because copyOwnMembers casts the two to the struct of
// source.Type. Type itself is not copied.
void CopyContents(UlvarActionBase& copy, const UlvarActionBase& source) {
    copy.Preconditions = source.Preconditions;
    // Plain assignment would copy the pointers and leave both records with the same follow-ups.
    Refresh(copy.FollowUpActions, source.FollowUpActions);
    copy.UndoPlayer = Guid::Empty;
    copy.Optional = source.Optional;
    copy.OptionalProcessed = source.OptionalProcessed;
    copy.Exhaustable = source.Exhaustable;
    copy.Exhausted = source.Exhausted;
    copy.ExhaustedPlayer = source.ExhaustedPlayer;
    copy.UsesMainAction = source.UsesMainAction;
    copy.Source = source.Source;
    copy.FromTechTileId = source.FromTechTileId;
    copy.EnumeratedId = source.EnumeratedId;
    KindOf(source.Type).copyOwnMembers(copy, source);
}

}  // namespace ulvar
