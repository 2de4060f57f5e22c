/*
 * Joins the message kinds of five groups into one table, behind json::KindsOf, and makes new
 * messages from it by name. A message type missing from these groups cannot be created here.
 */
#include "rules/engine/protocol/Messages.h"

#include "rules/engine/protocol/AnswerMessages.h"
#include "rules/engine/protocol/GameMessages.h"
#include "rules/engine/protocol/LobbyMessages.h"
#include "rules/engine/protocol/ServiceMessages.h"
#include "rules/engine/protocol/SocialMessages.h"
#include "rules/model/JsonForm.h"

namespace ulvar {

namespace json {

template <>
const std::vector<Kind<HalvexMessageBase>>& KindsOf<HalvexMessageBase>() {
    static const auto kinds = []<class... Groups>(TypeList<Groups...>) {
        std::vector<Kind<HalvexMessageBase>> all;
        for (const auto& group : {MakeKinds<HalvexMessageBase>(Groups())...})
            all.insert(all.end(), group.begin(), group.end());
        return all;
    }(TypeList<AnswerMessages, GameMessages, SocialMessages, ServiceMessages, LobbyMessages>());
    return kinds;
}

}  // namespace json

std::shared_ptr<HalvexMessageBase> CreateMessage(std::string_view messageType) {
    // A typeName may go on after a comma, as in "A.B, Lib"; messageType is compared with "A.B"
    // alone. Without a comma, find gives npos and substr keeps the whole name.
    for (const auto& kind : json::KindsOf<HalvexMessageBase>())
        if (messageType == std::string_view(kind.typeName).substr(0, kind.typeName.find(','))) return kind.make();
    return nullptr;
}

}  // namespace ulvar
