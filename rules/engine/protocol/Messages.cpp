#include "rules/engine/protocol/Messages.h"

#include "rules/engine/protocol/AnswerMessages.h"
#include "rules/engine/protocol/GameMessages.h"
#include "rules/model/JsonForm.h"

namespace ulvar {

namespace json {

template <>
const std::vector<Kind<HalvexMessageBase>>& KindsOf<HalvexMessageBase>() {
    static const auto kinds = MakeKinds<HalvexMessageBase>(
        TypeList<RequestCompleteEnumListMessage, RequestCompleteBooleanMessage, RequestCompleteIntegerMessage,
                 RequestCompleteIntegerListMessage, RequestEndTurnMessage, RequestSavedEnumListMessage,
                 RequestSavedBooleanMessage, RequestSavedIntegerMessage, RequestSavedIntegerListMessage,
                 RequestProcessNextOfflineActionMessage, RequestClearOfflineActionsMessage, NotifyEndTurnMessage,
                 NotifyAiTakeOverMessage, NotifySurrenderActionStreamMessage, NotifyGameTurnTimeInfo>());
    return kinds;
}

}  // namespace json

std::shared_ptr<HalvexMessageBase> CreateMessage(std::string_view messageType) {
    for (const auto& kind : json::KindsOf<HalvexMessageBase>())
        if (messageType == std::string_view(kind.typeName).substr(0, kind.typeName.find(','))) return kind.make();
    return nullptr;
}

}  // namespace ulvar
