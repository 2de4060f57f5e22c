#pragma once

#include "rules/model/PlatformRecords.h"
#include "rules/protocol/ZipHelper.h"

/// Messages on their way from the platform to its clients.
namespace ulvar {

/// The form in which a message is pushed. Clients take a message that has a number for a part of its game's stream, so
/// one without says nothing of it.
std::string MessageToJson(const HalvexMessageBase& message);

/// The message that was pushed; null for a MessageType that no message has.
std::shared_ptr<HalvexMessageBase> MessageFromJson(std::string_view json);

/// A batch of messages in the form above, packed for NewMessagesSignal.
Bytes PackMessages(const std::vector<std::string>& messages);

/// The messages of a batch as JSON, each by itself: a client leaves out those it cannot read.
std::vector<std::string> UnpackMessages(const Bytes& batch);

}  // namespace ulvar
