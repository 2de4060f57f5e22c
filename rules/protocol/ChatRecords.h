#pragma once

#include "rules/protocol/AccountRecords.h"

/// What people write to each other. All times are UTC.
namespace ulvar {

struct ChatThreadMessage {
    /// Counts within the thread.
    std::int64_t MessageNumber = 0;
    Text ChatThreadId;
    Text Message;
    Text Author;
    DateTime TimeUTC;
    Guid Sender;
    ULVAR_RECORD(ChatThreadMessage, MessageNumber, ChatThreadId, Message, Author, TimeUTC, Sender)
};

struct ChatThread {
    std::vector<ChatThreadMessage> ChatMessages;
    std::vector<Guid> Users;
    DateTime LastActiveUTC;
    Text ChatThreadId;

    /// Appends the message under the next number.
    void AddChatMessage(ChatThreadMessage message) {
        message.MessageNumber = ChatMessages.empty() ? 0 : ChatMessages.back().MessageNumber + 1;
        ChatMessages.push_back(std::move(message));
    }
    ULVAR_RECORD(ChatThread, ChatMessages, Users, LastActiveUTC, ChatThreadId)
};

/// How far the signed-in account has read a thread.
struct ChatThreadMarker {
    Text ChatThreadId;
    std::int64_t NewestReadMessage = 0;
    std::int64_t TotalMessageCount = 0;
    DateTime LastActiveUTC;
    Guid LastActiveUser;
    ULVAR_RECORD(ChatThreadMarker, ChatThreadId, NewestReadMessage, TotalMessageCount, LastActiveUTC, LastActiveUser)
};

struct ChatThreadWithFriendInfo {
    std::optional<ChatThreadMarker> Marker;
    std::optional<ulvar::FriendInfo> FriendInfo;
    ULVAR_RECORD(ChatThreadWithFriendInfo, Marker, FriendInfo)
};

}  // namespace ulvar
