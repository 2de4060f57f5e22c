#include "client/online/news/NewMessageReceiver.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/Numbers.h"
#include "client/core/Options.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/Workers.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/Messages.h"

#include <QElapsedTimer>
#include <QJsonDocument>

namespace ulvar {

namespace {

/// Logs a message without its text, which may be private.
void Log(const HalvexMessageBase& message, std::size_t length) {
    Db::LogInfo(QStringLiteral("%1 %2 has come, %3 bytes")
                    .arg(QString::fromStdString(TypeNameOf(message)), ToShortText(message.MessageID))
                    .arg(length));
}

Promise<EmptySignal> AskForMessages(const Guid& gameId, int first) {
    return PushedNews::AskForMessages(gameId, first).Fail([](const EmptySignal&) {
        Db::LogError("Missing messages cannot be asked for");
    });
}

/// Asks when the players' turns are due. A client that hears late of a turn would give the player too much time.
void AskForDueTimes(const Guid& gameId) {
    ports::Platform::Instance()
        .Call(GameCalls::CompactGame, GuidSignal::OfGame(gameId))
        .Done([gameId](const CompactGameReplySignal& reply) {
            const GameData* game = GameHolder::Instance().Find(gameId);
            if (!game || !reply.CompactGame) return;
            NotifyGameTurnTimeInfo times;
            times.GameId = gameId;
            times.Quotas = game->Data->MetaGameInfos.PlayerTurnTimeQuotas;
            times.PlayerDueTimes = reply.CompactGame->PlayerDueTimes;
            if (times.PlayerDueTimes) ports::LPManager::Instance().HandleMessage(times, false);
        });
}

/// Loads a game anew, because the copy on this device has missed a message for good.
void Rebuild(const Guid& gameId) {
    if (gameId == GameHolder::Instance().CurrentGameGuid()) return MessageManager::Instance().LoadAnew();
    // The missed message may have ended a player's turn, so the lists of running games are brought up to date too.
    ports::GameByTurnstepDownloader::Instance().GetGame(gameId).Always([gameId] {
        ports::OnlinePlayManager::Instance().UpdateGame(gameId);
        PushedNews::RefreshNextGame();
    });
}

/// Whether the turn that is open here has ended on another device of the user. Its moves aren't pushed here, but the
/// new times that come of them are.
bool IsTurnOver(const HalvexMessageBase& message) {
    const GameData* game = GameHolder::CurrentGameOrNull();
    const bool hasNewTimes = dynamic_cast<const NotifyGameTurnTimeInfo*>(&message);
    if (!hasNewTimes || !game || game->Data->Id != message.GameId) return false;
    MessageManager& port = MessageManager::Instance();
    const bool areExpected = std::exchange(port.AwaitsTimesOf, {}).lock() == game->Data;
    return !areExpected && !port.IsSendingTurnOf(message.GameId) && IsAwaited(*game->Data, OwnId());
}

}  // namespace

NewMessageReceiver::NewMessageReceiver() {
    FrameLoop::Instance().EveryFrame(FrameStage::Messages, this, [this, last = FrameLoop::UtcNow()](double) mutable {
        // What has come while the device slept is read only now, and the user may end a turn at once.
        const DateTime now = FrameLoop::UtcNow();
        const bool hasSlept = now - std::exchange(last, now) >= TimeSpan::FromSeconds(SecondsOfSleep);
        if (hasSlept && ports::Platform::Instance().IsOnline()) AskForMissingMessages();
        if (!news_.empty()) HandOut();
    });
}

// Reading batches, on another thread

void NewMessageReceiver::Receive(const QJsonObject& signal) {
    unread_.push_back(MemberOf(signal, "SerializedPackedMessages").toString().toLatin1());
    ReadNext();
}

void NewMessageReceiver::ReadNext() {
    if (unread_.empty() || isReading_) return;
    isReading_ = true;
    Workers::Instance().Run(
        this, [batches = std::exchange(unread_, {})](std::stop_token) { return Read(batches); },
        [this](const std::vector<News>& news) {
            news_.insert(news_.end(), news.begin(), news.end());
            isReading_ = false;
            ReadNext();
        });
}

NewMessageReceiver::News NewMessageReceiver::Read(const std::string& message) {
    try {
        const std::shared_ptr<HalvexMessageBase> read = MessageFromJson(message);
        if (!read) throw std::runtime_error("This type of message is not known here");
        return {.Message = read, .GameId = read->GameId, .Number = read->GameMessageNumber};
    } catch (...) {
        News news{.Problem = std::current_exception()};
        const QJsonObject members = QJsonDocument::fromJson(QByteArray::fromStdString(message)).object();
        news.GameId = Guid::Parse(members["GameId"].toString().toStdString()).value_or(Guid());
        if (members["GameMessageNumber"].isDouble()) news.Number = members["GameMessageNumber"].toInt();
        return news;
    }
}

std::vector<NewMessageReceiver::News> NewMessageReceiver::Read(const std::vector<QByteArray>& batches) {
    std::vector<News> news;
    const auto read = [&](const std::string& text) { news.emplace_back(Read(text)).Length = text.size(); };
    for (const QByteArray& batch : batches) {
        const QByteArray packed = QByteArray::fromBase64(batch);
        try {
            std::ranges::for_each(UnpackMessages({packed.begin(), packed.end()}), read);
        } catch (...) {
            news.push_back({.Problem = std::current_exception()});
        }
    }
    return news;
}

// Handing out messages, on the main thread

bool NewMessageReceiver::HasToWait(const News& news) {
    const MessageManager* port = MessageManager::InstanceOrNull();
    if (!port || !news.Number || !port->IsSendingTurnOf(news.GameId)) return false;
    // After a failure the news shows whether the turn has arrived.
    return !std::get<TurnOnItsWay>(port->LastTurn).Answer.IsRejected();
}

void NewMessageReceiver::HandOut() {
    QElapsedTimer time;
    time.start();
    std::deque<News> later;
    while (!news_.empty() && time.elapsed() < MillisecondsOfFrame) {
        const News next = std::move(news_.front());
        news_.pop_front();
        if (HasToWait(next)) {
            later.push_back(next);
            continue;
        }
        try {
            if (next.Problem) {
                MissUnread(next);
                std::rethrow_exception(next.Problem);
            }
            Log(*next.Message, next.Length);
            HandOut(*next.Message);
        } catch (...) {
            const std::string type = next.Message ? TypeNameOf(*next.Message) : "unknown";
            Db::LogException("A message of type " + type + " has been left out", std::current_exception());
        }
    }
    news_.insert(news_.begin(), later.begin(), later.end());
    for (const auto& [game, first] : std::exchange(missing_, {})) Fill(game, first);
}

/// Asks for a message again that couldn't be read, because its game can't go on without it.
void NewMessageReceiver::MissUnread(const News& news) {
    const GameData* game = news.Number ? GameHolder::Instance().Find(news.GameId) : nullptr;
    const int last = game ? game->Data->MetaGameInfos.CurrentMessageSequence : 0;
    if (game && *news.Number > last) missing_[news.GameId] = last + 1;
}

void NewMessageReceiver::Fill(const Guid& gameId, int first) {
    Gap& gap = gaps_[gameId];
    if (gap.First != first) {
        Db::LogWarning("Message " + std::to_string(first) + " of a game is missing");
        gap = {.First = first, .IsAskedFor = gap.IsAskedFor};
    }
    // Further messages may arrive before the missing one, and each of them asks for it again. Only one request counts.
    if (!gap.IsAskedFor && ++gap.Requests > MostRequests) {
        Db::LogWarning("It does not come, so the game is loaded anew");
        gaps_.erase(gameId);
        return Rebuild(gameId);
    }
    gap.IsAskedFor = true;
    AskForMessages(gameId, first).Always(this, [this, gameId] {
        const auto asked = gaps_.find(gameId);
        if (asked == gaps_.end()) return;
        const bool isCounted = std::exchange(asked->second.IsAskedFor, false);
        // A platform in trouble couldn't send the game anew either.
        if (isCounted && ports::Platform::IsAnswerLost()) asked->second.Requests--;
    });
}

void NewMessageReceiver::HandOut(const HalvexMessageBase& message) {
    const GameData* game = message.GameMessageNumber ? GameHolder::Instance().Find(message.GameId) : nullptr;
    int* const last = game ? &game->Data->MetaGameInfos.CurrentMessageSequence : nullptr;
    // A game that has been loaded anew may need a message that was handed out before.
    const bool isNext = last && *message.GameMessageNumber == *last + 1;
    const bool isOld = last && *message.GameMessageNumber <= *last;
    if (isOld || (!isNext && received_.Contains(message.MessageID))) return Db::Log("A message has come twice");
    if (last && !isNext) {
        missing_[message.GameId] = *last + 1;
        return;
    }
    if (last) *last = *message.GameMessageNumber;
    received_.Enqueue(message.MessageID);
    if (IsTurnOver(message)) AskForMissingMessages();
    try {
        ports::LPManager::Instance().HandleMessage(message, false);
    } catch (...) {
        if (game) Rebuild(message.GameId);
        throw;
    }
}

void NewMessageReceiver::AskForMissingMessages(bool areLikely) {
    const GameData* game = GameHolder::PlayedGameOrNull();
    if (!game || !IsPlayedOnline(*game->Data)) return;
    const Guid id = game->Data->Id;
    const Deferred<> read;
    Promise<>& caughtUp = MessageManager::Instance().CaughtUp;
    if (areLikely || caughtUp.IsRejected()) caughtUp = read;
    AskForMessages(id, game->Data->MetaGameInfos.CurrentMessageSequence + 1).Fail([read] { read.Reject(); }).Done([=] {
        // The missing moves compute times of their own, so they are read first.
        constexpr double secondsOfReading = 1;
        FrameLoop::Instance().After(secondsOfReading, &Dispatcher::Instance(), [=] {
            read.Resolve();
            AskForDueTimes(id);
        });
    });
}

}  // namespace ulvar
