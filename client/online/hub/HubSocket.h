#pragma once

#include "client/core/Promise.h"
#include "client/stage/FrameLoop.h"
#include "rules/protocol/ZipHelper.h"

#include <QJsonObject>
#include <QWebSocket>
#include <map>
#include <optional>

namespace ulvar {

/// The platform's answer to a call: its packed payload, or an error.
struct HubAnswer {
    /// Decodes the payload. That takes milliseconds for a long answer, so it belongs on a worker's thread.
    Bytes Packed() const;

    QByteArray Base64;
    QString Error;
};

/// One connection to the hub, from its opening to its end. Both ends send JSON messages, each closed by a byte of its
/// own. In quiet times both ends send pings: after half a minute of silence the connection counts as lost. Where there
/// is reason to doubt it earlier, the hub is asked for an answer at once.
class HubSocket : public QObject {
    Q_OBJECT

public:
    static constexpr double SecondsToOpen = 20;
    static constexpr double SecondsForAddress = 1;
    static constexpr double SecondsBetweenPings = 15;
    static constexpr double SecondsOfSilence = 30;
    static constexpr double SecondsOfDoubt = 3;

    HubSocket(const QUrl& url, const QString& token);
    ~HubSocket() override;

    bool IsOpen() const { return state_ == State::Open; }

    /// Calls a method of the hub. The argument is JSON.
    Promise<HubAnswer> Call(const QString& method, const std::string& argument);
    /// Calls a method of the hub with blocks of bytes instead of an argument. Resolves when the call is confirmed.
    Promise<HubAnswer> Upload(const QString& method, const std::vector<QByteArray>& blocks);
    /// Ends the connection. Calls without an answer are rejected with this error.
    void Close(const QString& error);
    /// Ends the connection without a signal, and deletes the socket later.
    void Forget();

Q_SIGNALS:
    void opened();
    /// Emitted once, even if the connection never opened. A refusal's error contains "Status Code: " and its number.
    void closed(const QString& error, bool mayComeBack);
    void pushed(const QString& method, const QJsonValue& argument);

private:
    enum class State { Opening, Greeting, Open, Closed };

    /// Goes on to the host's next address when one doesn't answer soon, such as a dead IPv6 one. Qt would wait for half
    /// a minute.
    void TryAddressesOf(const QString& host);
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
    /// Since when the connection may be dead. Nothing once the hub has answered.
    std::optional<double> doubted_;
    double secondsAsleep_;
    FrameTask watching_;
};

/// Splits bytes into blocks of one size. The last block may be shorter.
std::vector<QByteArray> SplitIntoBlocks(const Bytes& bytes, std::size_t blockSize);

}  // namespace ulvar
