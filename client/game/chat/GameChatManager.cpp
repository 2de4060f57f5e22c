#include "client/game/chat/GameChatManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Db.h"
#include "client/core/DeviceClock.h"
#include "client/core/JoinChat.h"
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

int SeatOf(const Guid& player, const Game& game) {
    std::vector<Guid> seats = game.PlayerGuidsSorted;
    if (seats.empty()) {
        for (const auto& [id, seated] : game.Players) seats.push_back(id);
    }
    return IndexOf(seats, player);
}

}  // namespace

void GameChatManager::Setup(const Guid& gameId, const Guid& localPlayerId) {
    own_ = localPlayerId;
    if (std::exchange(gameId_, gameId) != gameId) lines_.Set({});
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

std::optional<ChatLine> GameChatManager::Take(const ChatThreadMessage& line) const {
    const GameData* game = GameHolder::Instance().Find(gameId_);
    const Player* sender = game ? game->Data->Players.Find(line.Sender) : nullptr;
    if (!sender || line.Message.value_or("").empty()) return {};
    return ChatLine{.Name = QString::fromStdString(sender->Name),
                    .Text = QString::fromStdString(*line.Message),
                    .Time = LocalTime(line.TimeUTC),
                    .Seat = SeatOf(sender->Id, *game->Data),
                    .Kind = static_cast<int>(sender->HomePlanet),
                    .Line = std::make_shared<ChatThreadMessage>(line)};
}

void GameChatManager::Set(std::vector<ChatLine> lines) {
    int number = 0;
    for (ChatLine& line : lines) line.Number = ++number;
    lines_.Set(std::move(lines));
}

void GameChatManager::ShowThread(const ChatThread& thread) {
    std::vector<ChatLine> lines;
    for (const ChatThreadMessage& line : thread.ChatMessages)
        if (const auto taken = Take(line)) lines.push_back(*taken);
    Set(JoinChat(std::move(lines), lines_.Records()));
}

bool GameChatManager::Add(const ChatThreadMessage& line, int sent) {
    const std::optional<ChatLine> taken = Take(line);
    if (!taken) return false;
    std::vector<ChatLine> lines = lines_.Records();
    lines.push_back(*taken);
    lines.back().Sent = sent;
    Set(std::move(lines));
    return true;
}

void GameChatManager::AddChat(const ChatThreadMessage& line) {
    if (!Add(line) || shown_) return;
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
    if (own_.IsEmpty()) {
        Db::Log("Nobody in this game can be written to");
        return false;
    }
    ChatThreadMessage line;
    line.Sender = own_;
    line.ChatThreadId = gameId_.ToString();
    line.Message = text.toStdString();
    ChatInGameSignal signal;
    signal.GameId = gameId_;
    signal.ChatThreadMessage = line;
    line.TimeUTC = FrameLoop::UtcNow();
    Add(line, ++lastSent_);
    ports::Platform::Instance().Call(GameCalls::ChatInGame, signal).Fail(this, [this, sent = lastSent_] {
        MarkAsNotSent(sent);
    });
    return true;
}

void GameChatManager::MarkAsNotSent(int sent) {
    std::vector<ChatLine> lines = lines_.Records();
    for (ChatLine& line : lines) line.NotSent |= line.Sent == sent;
    lines_.Set(std::move(lines));
}

}  // namespace ulvar
