/*
 * Defines payloads that wrap the chat records for calls: a message on its own, with an account id
 * or with a target, a whole thread, thread infos with friends, and how far a thread was read. The
 * records sit in optionals, so an absent one can be told from one that holds only defaults.
 */
#pragma once

#include "rules/protocol/ChatRecords.h"
#include "rules/protocol/Signal.h"

/// Payloads of calls about chats.
namespace ulvar {

struct ChatInGameSignal : HalvexBaseSignal {
    // The type needs its ulvar:: prefix because the field of the same name hides it inside the
    // struct.
    std::optional<ulvar::ChatThreadMessage> ChatThreadMessage;
    ULVAR_DERIVED_RECORD(ChatInGameSignal, HalvexBaseSignal, ChatThreadMessage)
};

struct ChatToUserSignal : HalvexBaseSignal {
    Guid AccountId;
    std::optional<ulvar::ChatThreadMessage> ChatThreadMessage;

    ChatToUserSignal() = default;
    ChatToUserSignal(const Guid& otherId, ulvar::ChatThreadMessage message)
        : AccountId(otherId), ChatThreadMessage(std::move(message)) {}
    ULVAR_DERIVED_RECORD(ChatToUserSignal, HalvexBaseSignal, AccountId, ChatThreadMessage)
};

/// Target is the lobby of a lobby's chat.
struct ChatMessageSignal : HalvexBaseSignal {
    Guid Target;
    std::optional<ulvar::ChatThreadMessage> ChatThreadMessage;

    ChatMessageSignal() = default;
    ChatMessageSignal(const Guid& target, ulvar::ChatThreadMessage message)
        : Target(target), ChatThreadMessage(std::move(message)) {}
    ULVAR_DERIVED_RECORD(ChatMessageSignal, HalvexBaseSignal, Target, ChatThreadMessage)
};

// Adds no field of its own, so the game can only be named by the GameId of the base.
struct RequestChatThreadForGameSignal : HalvexBaseSignal {
    ULVAR_DERIVED_RECORD(RequestChatThreadForGameSignal, HalvexBaseSignal)
};

struct ChatThreadSignal : HalvexBaseSignal {
    std::optional<ulvar::ChatThread> ChatThread;
    ULVAR_DERIVED_RECORD(ChatThreadSignal, HalvexBaseSignal, ChatThread)
};

struct ChatThreadInfosWithFriendsSignal : HalvexBaseSignal {
    std::optional<std::vector<ChatThreadWithFriendInfo>> ChatThreadWithFriendInfos;
    ULVAR_DERIVED_RECORD(ChatThreadInfosWithFriendsSignal, HalvexBaseSignal, ChatThreadWithFriendInfos)
};

struct MarkChatThreadReadSignal : HalvexBaseSignal {
    Text ChatThreadID;
    std::int64_t ReadUntil = 0;

    MarkChatThreadReadSignal() = default;
    // The int is widened to the field's 64 bits; a larger message number has to be assigned to
    // ReadUntil directly.
    MarkChatThreadReadSignal(std::string chatThreadId, int count)
        : ChatThreadID(std::move(chatThreadId)), ReadUntil(count) {}
    ULVAR_DERIVED_RECORD(MarkChatThreadReadSignal, HalvexBaseSignal, ChatThreadID, ReadUntil)
};

}  // namespace ulvar
