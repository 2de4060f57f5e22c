#pragma once

#include "rules/base/Guid.h"

#include <QJsonObject>
#include <QTimer>
#include <QWebSocket>
#include <functional>
#include <memory>
#include <queue>

namespace ulvar {

/// One client of the hub: what both ends say to each other is JSON, closed by a byte of its own.
class HubPeer : public QObject {
public:
    HubPeer(QWebSocket* socket, const Guid& account, int millisecondsBetweenPings);

    const Guid Account;

    /// Called with the method's name, its argument, and the way back: a result in JSON, or why there is none.
    using Answer = std::function<void(const QByteArray& result, const QString& error)>;
    std::function<void(const QString& method, const QByteArray& argument, const Answer& answer)> OnCall;
    /// What it throws is the client's error.
    std::function<void(const QString& method, const QByteArray& argument, const QByteArray& bytes)> OnUpload;
    std::function<void()> OnGone;
    /// How many calls have come, and those that nobody has begun yet. None overtakes another.
    std::size_t Calls = 0;
    std::queue<std::function<void()>> Waiting;

    void Push(const QString& method, const QByteArray& argument);
    /// Says goodbye; clients may come back or not.
    void Close(const QString& error, bool allowReconnect);
    /// Goes without a word about why, as when it is started anew.
    void Leave();
    /// As a cable does.
    void Cut();
    /// Half of what is said next still arrives.
    void CutInNextMessage() { isBreaking_ = true; }
    /// Listens, and never says a word again.
    void FallSilent() { isSilent_ = true; }
    void SendText(const QByteArray& message);

private:
    struct Upload {
        QString Method;
        QByteArray Argument;
        Answer Done;
        QByteArray Bytes;
    };

    void Read(const QByteArray& text);
    void Hear(const QJsonObject& message);
    void Finish(const Upload& upload);

    std::unique_ptr<QWebSocket, void (*)(QWebSocket*)> socket_;
    QByteArray unread_;
    bool isOpen_ = false;
    bool isSilent_ = false;
    bool isBreaking_ = false;
    std::map<QString, Upload> uploads_;
    QTimer pings_;
};

}  // namespace ulvar
