/*
 * Refills an interpreter position from another one: the waiting record and the queue go through
 * Refresh, while earlier replies give way to their defaults.
 */
#include "rules/model/ActiveRoundDescription.h"

#include "rules/model/Refresh.h"

namespace ulvar {

void ActiveRoundDescription::CopyFrom(const ActiveRoundDescription& copyFrom) {
    Refresh(ActionToComplete, copyFrom.ActionToComplete);
    Refresh(EnqueuedActions.Records(), copyFrom.EnqueuedActions.Records());
    ReplyType = copyFrom.ReplyType;
    BooleanReply = false;
    IntegerListReply.reset();
    IntegerReply = 0;
    ActionListReply.reset();
    EnumListReply.reset();
}

}  // namespace ulvar
