#pragma once

#include "client/stage/FrameLoop.h"
#include "rules/base/LogRingBuffer.h"
#include "rules/model/PlatformRecords.h"

#include <QJsonObject>
#include <deque>
#include <exception>

namespace ulvar {

/// Brings what the platform pushes to those who listen: each message once, and those of a game in their order. What is
/// missing is asked for again; a game that cannot be completed like that is loaded anew.
class NewMessageReceiver : public QObject {
public:
    /// In each frame. The rest has to wait for the next.
    static constexpr int MillisecondsOfFrame = 6;
    /// For the same message.
    static constexpr int MostRequests = 5;

    NewMessageReceiver();

    /// A batch as it has arrived. It is read on another thread, one after the other.
    void Receive(const QJsonObject& signal);
    /// After every opening of the line: nobody was told what happened in the meantime.
    static void AskForMissingMessages();

private:
    /// A message, or why it cannot be read.
    struct News {
        std::shared_ptr<HalvexMessageBase> Message;
        std::exception_ptr Problem;
        /// Known of most that cannot be read, too.
        Guid GameId;
        std::optional<int> Number;
        /// In bytes.
        std::size_t Length = 0;
    };
    /// What a game misses.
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
    /// The first number that each game misses.
    std::map<Guid, int> missing_;
    std::map<Guid, Gap> gaps_;
};

}  // namespace ulvar
