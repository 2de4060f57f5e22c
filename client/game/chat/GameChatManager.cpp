#include "client/game/chat/GameChatManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/push/UnreadChats.h"
#include "client/core/Db.h"
#include "client/core/DeviceClock.h"
#include "client/core/JoinChat.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/dialogs/Message.h"
#include "client/game/panels/GamePanelManager.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/Diagnostics.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

namespace {

/// Support asks people to write this, to get at the bug report from inside a game.
const QString HiddenWord = QStringLiteral("tramolquinesfarp");

int SeatOf(const Guid& player, const Game& game) {
    std::vector<Guid> seats = game.PlayerGuidsSorted;
    if (seats.empty()) {
        for (const auto& [id, seated] : game.Players) seats.push_back(id);
    }
    return IndexOf(seats, player);
}

}  // namespace

GameChatManager::GameChatManager() {
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(this, [this](const ports::LineIsBack&) {
        if (!gameId_.IsEmpty()) Load();
    });
    connect(&UnreadChats::Instance(), &UnreadChats::changed, this, &GameChatManager::changed);
}

void GameChatManager::Setup(const Guid& gameId, const Guid& localPlayerId) {
    own_ = localPlayerId;
    if (std::exchange(gameId_, gameId) != gameId) {
        BeginVisit();
        lines_.Set({});
        SetShown(false);
    }
    Load();
    Q_EMIT changed();
}

void GameChatManager::Load() {
    ports::Platform::Instance()
        .Call(GameCalls::RequestChatThreadForGame, GuidSignal::OfGame(gameId_))
        .Fail(this,
              [this] {
                  isMissing_ = true;
                  if (shown_ && lines_.Records().empty()) ShowNotice(Translate("Chat/NotLoaded"));
              })
        .Done(this, [this](const ChatThreadSignal& reply) {
            isMissing_ = false;
            if (reply.ChatThread) ShowThread(*reply.ChatThread);
        });
}

void GameChatManager::SetShown(bool shown) {
    shown_ = shown;
    UnreadChats::Instance().SetInSight(shown ? gameId_ : Guid());
    if (shown && isMissing_) Load();
    Q_EMIT changed();
}

int GameChatManager::Unread() const {
    const UnreadChats* chats = UnreadChats::InstanceOrNull();
    return own_.IsEmpty() || !chats ? 0 : chats->Count(gameId_);
}

std::optional<ChatLine> GameChatManager::Take(const ChatThreadMessage& line) const {
    const GameData* game = GameHolder::Instance().Find(gameId_);
    const Player* sender = game ? game->Data->Players.Find(line.Sender) : nullptr;
    if (!sender || line.Message.value_or("").empty()) return {};
    return ChatLine{.Name = QString::fromStdString(sender->Name),
                    .Text = QString::fromStdString(*line.Message),
                    .Time = WhenWritten(line.TimeUTC, FrameLoop::UtcNow()),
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
    Set(JoinChat(std::move(lines), lines_.Records(), &ChatLine::NotSent));
    UnreadChats::Instance().Hear(gameId_, thread.ChatMessages);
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

bool GameChatManager::Settle(const ChatThreadMessage& line) {
    std::vector<ChatLine> lines = lines_.Records();
    const auto own = FindArrived(lines, line, &ChatLine::NotSent);
    if (own == lines.end()) return false;
    own->Sent = 0;
    own->NotSent = false;
    const auto settled = std::make_shared<const ChatThreadMessage>(line);
    own->Line = settled;
    // Others may have been faster, and everybody sees the same order. What is still on its way comes later.
    std::stable_partition(own, lines.end(),
                          [&](const ChatLine& each) { return each.Sent == 0 && each.Line != settled; });
    Set(std::move(lines));
    return true;
}

void GameChatManager::AddChat(const ChatThreadMessage& line) {
    // It may have come with its thread.
    const auto isIt = [&](const ChatLine& each) { return each.Sent == 0 && AreSame(*each.Line, line); };
    if (std::ranges::any_of(lines_.Records(), isIt)) return;
    const bool isOwn = line.Sender == own_;
    if ((isOwn && Settle(line)) || !Add(line) || isOwn) return;
    if (shown_) return;
    ports::SoundManager::Instance().Play("Chat");
    // Nobody sees the button that counts what is unread.
    if (!IsBoardCovered()) return;
    const Text name = GameHolder::Instance().Find(gameId_)->Data->Players[line.Sender].Name;
    const QString text = Translate("Notifications/NotificationNewMessage").arg(NameInSentence(name));
    ports::NotificationsManager::Instance().NewNotification(text, [this] {
        if (!shown_) ports::MainGameScreenManager::Instance().ToggleChatView();
    });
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
        // It may have arrived, and only the answer be lost.
        Load();
    });
    return true;
}

void GameChatManager::MarkAsNotSent(int sent) {
    std::vector<ChatLine> lines = lines_.Records();
    for (ChatLine& line : lines) line.NotSent |= line.Sent == sent;
    lines_.Set(std::move(lines));
}

}  // namespace ulvar
