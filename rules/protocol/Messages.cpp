/*
 * Turns messages into JSON text and back, and joins such texts into zipped batches. Both
 * directions rest on one list of kinds, gathered from the five message groups: writing finds the
 * kind from the object, reading finds it from the MessageType in the text. The batch functions
 * work on texts and JSON trees alone, so they build no message objects and need no known kind.
 */
#include "rules/protocol/Messages.h"

#include "rules/model/JsonTree.h"
#include "rules/protocol/AnswerMessages.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/ServiceMessages.h"
#include "rules/protocol/SocialMessages.h"

namespace ulvar {

namespace json {

template <>
Kinds<HalvexMessageBase> KindsOf() {
    // Built once, on the first call. A message type that is in none of these groups has no kind,
    // so MessageToJson throws for it and MessageFromJson returns null.
    static const auto kinds = []<class... Groups>(TypeList<Groups...>) {
        std::vector<Kind<HalvexMessageBase>> all;
        // Each group yields its own list of kinds; they are appended in the order of the groups.
        for (const auto& group : {MakeKinds<HalvexMessageBase>(Groups())...})
            all.insert(all.end(), group.begin(), group.end());
        return all;
    }(TypeList<AnswerMessages, GameMessages, SocialMessages, ServiceMessages, LobbyMessages>());
    return kinds;
}

}  // namespace json

namespace {

using MessageKind = json::Kind<HalvexMessageBase>;

const MessageKind* KindNamed(std::string_view messageType) {
    // Only the part of typeName before the first comma is compared: "A.B, C" is found as "A.B".
    // Without a comma, find gives npos and substr keeps the whole name.
    for (const MessageKind& kind : json::KindsOf<HalvexMessageBase>())
        if (messageType == kind.typeName.substr(0, kind.typeName.find(','))) return &kind;
    return nullptr;
}

}  // namespace

std::string MessageToJson(const HalvexMessageBase& message) {
    const MessageKind* kind = json::KindOf(message);
    if (!kind) throw std::logic_error("This kind of message cannot be sent");
    std::string out;
    // The cast to const void* yields the address of the complete object, whatever base the
    // reference was bound to. WriteRecord gets no static type, so address and kind must belong to
    // the same object.
    json::WriteRecord(out, dynamic_cast<const void*>(&message), kind->showMembers);
    constexpr std::string_view noNumber = R"("GameMessageNumber":null,)";
    // The member goes together with its comma, so the rest stays valid JSON. This relies on an
    // empty number being written exactly so and not last; if the pattern were absent, erase would
    // throw std::out_of_range.
    if (!message.GameMessageNumber) out.erase(out.find(noNumber), noNumber.size());
    return out;
}

std::shared_ptr<HalvexMessageBase> MessageFromJson(std::string_view text) {
    const json::Tree tree = json::Parse(text);
    json::Reader reader;
    std::string messageType;
    // The type has to be read before anything else, as it decides which object is made. The
    // contents then come from the same tree, without a second parse.
    if (const json::Tree* given = json::MemberFinder(json::ObjectOf(reader, tree)).Find("MessageType"))
        json::Read(reader, *given, messageType);
    const MessageKind* kind = KindNamed(messageType);
    if (!kind) return nullptr;
    std::shared_ptr<HalvexMessageBase> message = kind->make();
    json::ReadContents(reader, {&tree}, *message, *kind);
    return message;
}

Bytes PackMessages(const std::vector<std::string>& messages) {
    std::string batch = "[";
    for (const std::string& message : messages) {
        json::WriteSeparator(batch);
        // The texts go in unparsed, so each must be valid JSON by itself or the whole batch cannot
        // be read. No messages give "[]".
        batch += message;
    }
    return ZipHelper::ZipText(batch + "]");
}

std::vector<std::string> UnpackMessages(const Bytes& batch) {
    const json::Tree tree = json::Parse(ZipHelper::UnzipText(batch));
    std::vector<std::string> messages;
    // Written anew from the tree, so the spacing may differ from the text that was packed.
    for (const json::Tree& message : json::ListOf(json::Reader(), tree)) messages.push_back(message.dump());
    return messages;
}

}  // namespace ulvar
