#pragma once

#include "rules/model/ActionRecords.h"

#include <span>

namespace ulvar {

/// The records that wait to run. The front runs next, and the order is part of the rules: records that are put in
/// front one after the other run last first, a block keeps its order.
class ActionQueue {
public:
    void PushFront(ActionPtr action) { InsertAt(0, std::move(action)); }
    void PushBlockFront(std::span<const ActionPtr> actions) {
        actions_.insert(actions_.begin(), actions.begin(), actions.end());
    }
    void InsertAt(std::size_t index, ActionPtr action) {
        actions_.insert(actions_.begin() + static_cast<std::ptrdiff_t>(index), std::move(action));
    }
    void Append(ActionPtr action) { actions_.push_back(std::move(action)); }

    ActionPtr PopFront() {
        ActionPtr front = std::move(actions_.front());
        actions_.erase(actions_.begin());
        return front;
    }
    void clear() { actions_.clear(); }

    bool empty() const { return actions_.empty(); }
    std::size_t size() const { return actions_.size(); }
    const ActionPtr& operator[](std::size_t index) const { return actions_.at(index); }
    auto begin() const { return actions_.begin(); }
    auto end() const { return actions_.end(); }

    /// For storing and copying.
    ActionList& Records() { return actions_; }
    const ActionList& Records() const { return actions_; }

private:
    ActionList actions_;
};

/// The interpreter's whole position: the queue, and the decision that waits for an answer.
struct ActiveRoundDescription {
    /// Still names the last finished record until the next one waits.
    ActionPtr ActionToComplete;
    ActionQueue EnqueuedActions;
    ulvar::ReplyType ReplyType{};
    bool BooleanReply = false;
    std::optional<std::vector<int>> IntegerListReply;
    int IntegerReply = 0;
    std::optional<ActionList> ActionListReply;
    std::optional<std::vector<Enumerated>> EnumListReply;

    ActiveRoundDescription() = default;
    ActiveRoundDescription(ActiveRoundDescription&&) = default;
    ActiveRoundDescription& operator=(ActiveRoundDescription&&) = default;
    /// Makes this an independent copy without the replies.
    void CopyFrom(const ActiveRoundDescription& copyFrom);

    void Clear(bool clearEnqueuedActions = true) {
        ActionToComplete = nullptr;
        if (clearEnqueuedActions) EnqueuedActions.clear();
    }

    ULVAR_RECORD(ActiveRoundDescription, ActionToComplete, EnqueuedActions, ReplyType, BooleanReply, IntegerListReply,
                 IntegerReply, ActionListReply, EnumListReply)
};

}  // namespace ulvar
