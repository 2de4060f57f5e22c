/*
 * Shows the chat of one online game and keeps the user's own lines in step with what the platform
 * reports. Setup picks the game and loads its thread, which ShowThread joins with the lines at
 * hand. A line that the user sends appears at once with a Sent number above 0, and Settle sets
 * that number to 0 when the platform reports the line. A game that is left hands its lines to
 * left_ and gets them back when it returns. ShowThread, Add and Settle work on a list of their own
 * and pass it to Set, which numbers the lines anew.
 */
#include "client/game/chat/GameChatManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/display/Advice.h"
#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/elements/AvatarKeys.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/Diagnostics.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

namespace {

/// Support asks users to write this word, because it opens the bug report from inside a game.
const QString HiddenWord = QStringLiteral("tramolquinesfarp");

// The seats fall back to the order of the Players map when the game has no sorted list.
// ChatLine::Seat is an index into this list and People follows the same order, so both must go
// through this function.
std::vector<Guid> SeatsOf(const Game& game) {
    std::vector<Guid> seats = game.PlayerGuidsSorted;
    if (seats.empty()) {
        for (const auto& [id, seated] : game.Players) seats.push_back(id);
    }
    return seats;
}

}  // namespace

GameChatManager::GameChatManager() {
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(this, [this](const ports::LineIsBack&) {
        // Loading again brings the lines that were written while the connection was lost. Without
        // a game there is no thread to ask for.
        if (!gameId_.IsEmpty()) Load();
    });
    // The lines, the threads of other games and the texts begun belong to the user who signs out,
    // so none of them may stay for the next one.
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        lines_.Set({});
        left_.Clear();
        begun_.clear();
    });
}

void GameChatManager::Setup(const Guid& gameId, const Guid& localPlayerId) {
    own_ = localPlayerId;
    // A second call for the same game keeps the lines, the unread count and the open chat, and
    // only loads the thread again.
    if (gameId_ != gameId) {
        BeginVisit();
        // GameId() reads gameId_, so the old lines must be put away before gameId_ changes, and
        // the new game's lines fetched after it. In another order, lines would end up under the
        // wrong game.
        left_.Leave(GameId(), lines_.Records());
        gameId_ = gameId;
        lines_.Set(left_.ComeBack(GameId()));
        // The first thread after a change of game is old news. While this is false, ShowThread
        // reports none of its lines as unread.
        isKnown_ = false;
        unread_ = 0;
        SetShown(false);
    }
    if (!gameId.IsEmpty()) Load();
    Q_EMIT changed();
}

void GameChatManager::Load() {
    ports::Platform::Instance()
        .Call(GameCalls::RequestChatThreadForGame, GuidSignal::OfGame(gameId_))
        .Fail(this,
              [this] {
                  isMissing_ = true;
                  // The notice appears only when the user looks at an empty chat. In other cases
                  // isMissing_ is enough, because SetShown then loads again.
                  if (shown_ && lines_.Records().empty()) ShowNotice(Translate("Chat/NotLoaded"));
              })
        .Done(this, [this](const ChatThreadSignal& reply) {
            isMissing_ = false;
            // A reply without a thread counts as a chat in which nobody has written.
            ShowThread(reply.ChatThread.value_or(ChatThread()));
        });
}

void GameChatManager::SetShown(bool shown) {
    // Help lies in the same place.
    if (shown) CloseHelp();
    shown_ = shown;
    if (shown) unread_ = 0;
    if (shown && isMissing_) Load();
    Q_EMIT changed();
}

QList<ChatPerson> GameChatManager::People() const {
    QList<ChatPerson> people;
    const GameData* game = GameHolder::Instance().Find(gameId_);
    if (!game) return people;
    for (const Guid& seat : SeatsOf(*game->Data)) {
        const Player& player = game->Data->Players[seat];
        people += ChatPerson{.Name = QString::fromStdString(player.Name), .IsOwn = player.Id == own_};
        // The picture of a player who has left belongs to the computer that has taken the seat.
        if (player.DroppedOut) continue;
        people.back().Elements = AvatarKeys::From(player.AvatarElements);
        people.back().Rank = player.AvatarRank;
    }
    return people;
}

std::optional<ChatLine> GameChatManager::Take(const ChatThreadMessage& line) const {
    const GameData* game = GameHolder::Instance().Find(gameId_);
    const Player* sender = game ? game->Data->Players.Find(line.Sender) : nullptr;
    // A missing text is treated like an empty one. Callers skip the line when nothing comes back.
    if (!sender || line.Message.value_or("").empty()) return {};
    return ChatLine{.Name = QString::fromStdString(sender->Name),
                    .Text = QString::fromStdString(*line.Message),
                    .Seat = IndexOf(SeatsOf(*game->Data), sender->Id),
                    .Kind = static_cast<int>(sender->HomePlanet),
                    .Line = std::make_shared<ChatThreadMessage>(line)};
}

void GameChatManager::Set(std::vector<ChatLine> lines) {
    int number = 0;
    // The numbers run from 1 in the order of the list, and lines_ uses them as the keys of its
    // records. A line that moves therefore gets another key.
    for (ChatLine& line : lines) line.Number = ++number;
    lines_.Set(std::move(lines));
}

void GameChatManager::ShowThread(const ChatThread& thread) {
    std::vector<ChatLine> lines;
    for (const ChatThreadMessage& line : thread.ChatMessages) {
        std::optional<ChatLine> taken = Take(line);
        if (!taken) continue;
        const auto isIt = [&](const ChatLine& each) { return AreSame(*each.Line, line); };
        // The comparison is with the lines shown before this thread. With 3 lines shown and 5 in
        // the thread, the 2 others go to Notice.
        if (isKnown_ && std::ranges::none_of(lines_.Records(), isIt)) Notice(line);
        lines.push_back(*std::move(taken));
    }
    isKnown_ = true;
    Set(JoinChat(std::move(lines), lines_.Records(), &ChatLine::NotSent));
}

bool GameChatManager::Add(const ChatThreadMessage& line, int sent) {
    const std::optional<ChatLine> taken = Take(line);
    if (!taken) return false;
    std::vector<ChatLine> lines = lines_.Records();
    // The line goes to the end, whatever its time. A Sent of 0 says that it came from the
    // platform.
    lines.push_back(*taken);
    lines.back().Sent = sent;
    Set(std::move(lines));
    return true;
}

bool GameChatManager::Settle(const ChatThreadMessage& line) {
    std::vector<ChatLine> lines = lines_.Records();
    const auto own = FindArrived(lines, line, &ChatLine::NotSent);
    if (own == lines.end()) return false;
    // All players see the lines in the platform's order. So the line moves behind those that were there before it, and
    // stays in front of those that are still on their way.
    const auto place = std::stable_partition(own, lines.end(), [&](const ChatLine& each) {
        return each.Sent == 0 && each.Line->TimeUTC.Ticks <= line.TimeUTC.Ticks;
    });
    place->Sent = 0;
    place->NotSent = false;
    place->Line = std::make_shared<ChatThreadMessage>(line);
    Set(std::move(lines));
    return true;
}

void GameChatManager::AddChat(const ChatThreadMessage& line) {
    // A line that has already come with the thread isn't added again.
    const auto isIt = [&](const ChatLine& each) { return each.Sent == 0 && AreSame(*each.Line, line); };
    if (std::ranges::any_of(lines_.Records(), isIt)) return;
    // A line that the user wrote on another device isn't found by Settle, and goes on to Add like
    // a line of another player.
    if (line.Sender == own_ && Settle(line)) return;
    // Notice must wait for Add, so that a line which the chat doesn't show isn't counted as unread
    // either.
    if (Add(line)) Notice(line);
}

void GameChatManager::Notice(const ChatThreadMessage& line) {
    if (shown_ || line.Sender == own_) return;
    ++unread_;
    ports::SoundManager::Instance().Play("Chat");
    Q_EMIT changed();
}

bool GameChatManager::send(const QString& text) {
    if (text == HiddenWord) {
        ports::ReportBugManager::Instance().Show({});
        return true;
    }
    // Only the test trims the text. What is sent keeps its spaces.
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
    // The signal already has its copy of the line, so this time isn't sent. It serves the line on
    // screen until Settle puts the platform's line in its place.
    line.TimeUTC = FrameLoop::UtcNow();
    // The count goes up before use, so the first line gets 1. It must not be 0, which marks lines
    // from the platform.
    Add(line, ++lastSent_);
    ports::Platform::Instance()
        .Call(GameCalls::ChatInGame, signal)
        .Fail(Anywhere(), [this, sent = lastSent_] { MarkAsNotSent(sent); })
        // The line may have arrived, and only the reply was lost.
        .Fail(this, [this] { Load(); });
    return true;
}

void GameChatManager::MarkAsNotSent(int sent) {
    std::vector<ChatLine> lines = lines_.Records();
    // The numbers run on across games, so at most the one line meant here matches. An earlier mark
    // on another line stays.
    for (ChatLine& line : lines) line.NotSent |= line.Sent == sent;
    lines_.Set(std::move(lines));
    // The user may have gone to another game since, and then the line lies among the threads that
    // were left.
    if (ChatLine* const line = left_.Find(sent)) line->NotSent = true;
}

}  // namespace ulvar
