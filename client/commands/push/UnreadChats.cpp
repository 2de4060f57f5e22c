#include "client/commands/push/UnreadChats.h"

#include "client/core/Preferences.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/Messages.h"
#include "rules/protocol/SocialMessages.h"

namespace ulvar {

namespace {

QString Keys() { return "ReadChat/" + QString::fromStdString(OwnId().ToString()) + '/'; }
QString KeyOf(const Guid& game) { return Keys() + QString::fromStdString(game.ToString()); }

}  // namespace

UnreadChats::UnreadChats() {
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<NotifyNewChatMessage>(this, [this](const NotifyNewChatMessage& message) {
        if (message.TargetType == ChatTargetType::Game) Hear(message.GameId, {message.Msg.value()});
    });
    // What has been written meanwhile did not arrive.
    messages.AddListener<ports::LineIsBack>(this, [this](const ports::LineIsBack&) {
        for (auto& [game, chat] : chats_) chat.IsKnown = false;
    });
    messages.AddListener<ports::SignedOut>(this, [this](const ports::SignedOut&) { chats_.clear(); });
}

UnreadChats::Chat& UnreadChats::Of(const Guid& game) {
    const auto [chat, isNew] = chats_.try_emplace(game);
    if (isNew) chat->second.ReadUntil = Prefs().GetString(KeyOf(game)).toLongLong();
    return chat->second;
}

int UnreadChats::Count(const Guid& game) const {
    const auto chat = chats_.find(game);
    return chat == chats_.end() ? 0 : static_cast<int>(chat->second.Unread.size());
}

void UnreadChats::Hear(const Guid& game, const std::vector<ChatThreadMessage>& lines) {
    std::int64_t read = 0;
    for (const ChatThreadMessage& line : lines) {
        const std::int64_t time = line.TimeUTC.Ticks;
        if (!line.Message.value_or("").empty()) Of(game).Unread.emplace(time, line.Sender);
        // Whoever writes has read what was there.
        if (line.Sender == OwnId() || game == inSight_) read = std::max(read, time);
    }
    Read(game, read);
}

void UnreadChats::Read(const Guid& game, std::int64_t until) {
    Chat& chat = Of(game);
    if (until > chat.ReadUntil) {
        chat.ReadUntil = until;
        Prefs().SetString(KeyOf(game), QString::number(until));
    }
    std::erase_if(chat.Unread, [&](const auto& line) { return line.first <= chat.ReadUntil; });
    Q_EMIT changed();
}

void UnreadChats::SetInSight(const Guid& game) {
    inSight_ = game;
    if (Count(game) > 0) Read(game, Of(game).Unread.rbegin()->first);
}

void UnreadChats::Follow(const std::vector<Guid>& games) {
    for (const Guid& game : games) {
        if (std::exchange(Of(game).IsKnown, true)) continue;
        ports::Platform::Instance()
            .Call(GameCalls::RequestChatThreadForGame, GuidSignal::OfGame(game))
            .Fail(this, [=, this] { Of(game).IsKnown = false; })
            .Done(this, [=, this](const ChatThreadSignal& reply) {
                if (reply.ChatThread) Hear(game, reply.ChatThread->ChatMessages);
            });
    }
    // How far people have read in games that are gone is of no use any more.
    const QString keys = Keys();
    const QStringList all = Prefs().Values().keys();
    for (const QString& key : all) {
        if (!key.startsWith(keys)) continue;
        const auto game = Guid::Parse(key.mid(keys.size()).toStdString());
        if (!game || !chats_.contains(*game)) Prefs().DeleteKey(key);
    }
}

}  // namespace ulvar
