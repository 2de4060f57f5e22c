#pragma once

#include "client/core/Promise.h"
#include "client/stage/FrameLoop.h"
#include "rules/protocol/ZipHelper.h"

#include <QJsonObject>
#include <QWebSocket>
#include <map>

namespace ulvar {

/// The packed payload that a call has brought back, or why there is none.
struct HubAnswer {
    /// Takes milliseconds for long ones, which is a worker's business.
    Bytes Packed() const;

    QByteArray Base64;
    QString Error;
};

/// One line to the hub, from its opening to its end. Both ends say JSON messages, each closed by a byte of its own, and
/// greet each other now and then: silence means that the line is dead.
class HubSocket : public QObject {
    Q_OBJECT

public:
    static constexpr double SecondsToOpen = 20;
    static constexpr double SecondsBetweenPings = 15;
    static constexpr double SecondsOfSilence = 30;

    HubSocket(const QUrl& url, const QString& token);
    ~HubSocket() override;

    bool IsOpen() const { return state_ == State::Open; }

    /// The argument is JSON.
    Promise<HubAnswer> Call(const QString& method, const std::string& argument);
    /// Sends bytes in blocks, in the place of an argument. Ends when the platform has confirmed them.
    Promise<HubAnswer> Upload(const QString& method, const std::vector<QByteArray>& blocks);
    /// Ends the line. Whoever waits for an answer gets this error.
    void Close(const QString& error);
    /// Nobody listens any more. What it still had to say comes too late.
    void Forget();

Q_SIGNALS:
    void opened();
    /// Once, also when it has never opened. A refusal contains "Status Code: " and its number.
    void closed(const QString& error, bool mayComeBack);
    void pushed(const QString& method, const QJsonValue& argument);

private:
    enum class State { Opening, Greeting, Open, Closed };

    void Say(const QByteArray& message);
    void Read(const QByteArray& text);
    void Hear(const QJsonObject& message);
    void Watch();
    void End(const QString& error, bool mayComeBack = true);
    Promise<HubAnswer> Expect(const QString& id);

    QWebSocket socket_;
    State state_ = State::Opening;
    QByteArray unread_;
    int lastId_ = 0;
    std::map<QString, Deferred<HubAnswer>> awaited_;
    double lastSaid_;
    double lastHeard_;
    FrameTask watching_;
};

/// All of them are full but the last.
std::vector<QByteArray> SplitIntoBlocks(const Bytes& bytes, std::size_t blockSize);

}  // namespace ulvar
