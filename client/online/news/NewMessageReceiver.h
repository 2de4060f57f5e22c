#pragma once

#include "client/stage/FrameLoop.h"
#include "rules/base/LogRingBuffer.h"
#include "rules/model/PlatformRecords.h"

#include <QJsonObject>
#include <deque>
#include <exception>

namespace ulvar {

/// Hands the platform's messages to their listeners: each message once, and the messages of a game in their order. It
/// asks for missing messages again. A game whose missing messages don't come is loaded anew.
class NewMessageReceiver : public QObject {
public:
    /// The time for messages in each frame. Further messages wait for the next frame.
    static constexpr int MillisecondsOfFrame = 6;
    /// How often a missing message is asked for before its game is loaded anew.
    static constexpr int MostRequests = 5;
    /// A longer time without a frame means that the device has slept.
    static constexpr int SecondsOfSleep = 3;

    NewMessageReceiver();

    /// Takes a batch of packed messages. The batches are read on another thread, one after the other.
    void Receive(const QJsonObject& signal);
    /// Asks for the messages that the game on screen has missed, for example while the connection was lost. If some are
    /// likely, the game counts as behind the platform's until they have been read.
    static void AskForMissingMessages(bool areLikely = true);

private:
    /// A message, or the error with which it couldn't be read.
    struct News {
        std::shared_ptr<HalvexMessageBase> Message;
        std::exception_ptr Problem;
        /// Also set for most messages that couldn't be read.
        Guid GameId;
        std::optional<int> Number;
        /// In bytes.
        std::size_t Length = 0;
    };
    /// The messages that a game misses, from the number `First` on.
    struct Gap {
        int First = 0;
        int Requests = 0;
        bool IsAskedFor = false;
    };

    static News Read(const std::string& message);
    static std::vector<News> Read(const std::vector<QByteArray>& batches);
    static bool HasToWait(const News& news);
    void ReadNext();
    void HandOut();
    void HandOut(const HalvexMessageBase& message);
    void MissUnread(const News& news);
    void Fill(const Guid& gameId, int first);

    std::vector<QByteArray> unread_;
    bool isReading_ = false;
    std::deque<News> news_;
    LogRingBuffer<Guid> received_{50};
    /// For each game with missing messages the number of the first one.
    std::map<Guid, int> missing_;
    std::map<Guid, Gap> gaps_;
};

}  // namespace ulvar
