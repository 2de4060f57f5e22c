#include "client/game/chat/GameChatManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Db.h"
#include "client/core/DeviceClock.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/Diagnostics.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

namespace {

/// Support asks people to write this, to get at the bug report from inside a game.
const QString HiddenWord = QStringLiteral("tramolquinesfarp");

QString LocalTime(DateTime time) {
    if (time.Ticks == 0) return {};
    return ToCalendar(time).toLocalTime().toString("HH:mm");
}

int HomeOf(const Guid& gameId, int seat) {
    const GameData* game = GameHolder::Instance().Find(gameId);
    if (!game) return 0;
    const Guid& player = game->Data->PlayerGuidsSorted.at(static_cast<std::size_t>(seat));
    return static_cast<int>(game->Data->Players[player].HomePlanet);
}

}  // namespace

void GameChatManager::Setup(const QString& localPlayerName, const Guid& gameId, int localSeat, bool chattingAllowed,
                            const Guid& localPlayerId) {
    ownName_ = localPlayerName;
    gameId_ = gameId;
    ownSeat_ = localSeat;
    mayChat_ = chattingAllowed;
    own_ = localPlayerId;
}

void GameChatManager::Clear() {
    lines_.Set({});
    HideAnims();
}

void GameChatManager::HideAnims() {
    unread_ = 0;
    Q_EMIT changed();
}

void GameChatManager::SetShown(bool shown) {
    shown_ = shown;
    if (shown) unread_ = 0;
    Q_EMIT changed();
}

void GameChatManager::Add(ChatLine line) {
    line.Number = ++lastNumber_;
    line.Kind = HomeOf(gameId_, line.Seat);
    std::vector<ChatLine> lines = lines_.Records();
    lines.push_back(std::move(line));
    lines_.Set(std::move(lines));
}

void GameChatManager::AddChat(const QString& content, int seat, const QString& playerName, bool showNewMessage,
                              DateTime timestamp) {
    if (content.isEmpty()) return;
    Add({.Name = playerName, .Text = content, .Time = LocalTime(timestamp), .Seat = seat});
    if (!showNewMessage || shown_) return;
    unread_++;
    ports::SoundManager::Instance().Play("Chat");
    Q_EMIT changed();
}

bool GameChatManager::send(const QString& text) {
    if (text == HiddenWord) {
        ports::ReportBugManager::Instance().Show({});
        return false;
    }
    if (text.trimmed().isEmpty()) return false;
    if (!mayChat_) {
        Db::Log("Nobody in this game can be written to");
        return false;
    }
    AddChat(text, ownSeat_, ownName_, false, FrameLoop::UtcNow());

    ChatInGameSignal signal;
    signal.GameId = gameId_;
    signal.ChatThreadMessage.emplace();
    signal.ChatThreadMessage->Sender = own_;
    signal.ChatThreadMessage->ChatThreadId = gameId_.ToString();
    signal.ChatThreadMessage->Message = text.toStdString();
    ports::Platform::Instance().Call(GameCalls::ChatInGame, signal).Fail(this, [this, number = lastNumber_] {
        MarkAsNotSent(number);
    });
    return true;
}

void GameChatManager::MarkAsNotSent(int number) {
    std::vector<ChatLine> lines = lines_.Records();
    for (ChatLine& line : lines) line.NotSent |= line.Number == number;
    lines_.Set(std::move(lines));
}

}  // namespace ulvar
