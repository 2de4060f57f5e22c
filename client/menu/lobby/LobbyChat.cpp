#include "client/menu/lobby/LobbyChat.h"

#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

namespace ulvar {

namespace {

/// The lobby to which a message belongs. A lobby's id is only a part of the thread's id.
std::optional<Guid> TargetOf(const NotifyNewChatMessage& message) {
    constexpr std::string_view mark = "lobbychat";
    const std::string thread = message.ChatThreadId.value_or("");
    const std::size_t start = thread.find(mark);
    return start == std::string::npos ? message.GameId : Guid::Parse(thread.substr(start + mark.size()));
}

}  // namespace

// A lobby's chat shows mark-up, because requests for other settings contain it.
LobbyChat::LobbyChat(ChatTargetType type)
    : ChatManager(type == ChatTargetType::Lobby ? Markup::Emphasis : Markup::None), type_(type) {
    ports::LPManager::Instance().AddListener<NotifyNewChatMessage>(this, [this](const NotifyNewChatMessage& message) {
        if (message.Msg && message.TargetType == type_ && TargetOf(message) == target_) Add(*message.Msg);
    });
}

void LobbyChat::Open(const ChatThread& thread, const Guid& lobbyId) {
    target_ = lobbyId;
    Show(thread, [type = type_, lobbyId](const ChatThreadMessage& line) -> Promise<> {
        const auto& call =
            type == ChatTargetType::Lobby ? LobbyCalls::SendLobbyChatMessage : LobbyCalls::SendGlobalChatMessage;
        return ports::Platform::Instance().Call(call, ChatMessageSignal(lobbyId, line));
    });
}

}  // namespace ulvar
