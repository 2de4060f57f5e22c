#pragma once

#include <QTcpServer>
#include <QTcpSocket>
#include <functional>

namespace ulvar {

struct WebCall {
    QByteArray Verb;
    /// Without the query.
    QString Path;
    QByteArray Query;
    /// By lower-case names.
    QMap<QByteArray, QByteArray> Headers;
    QByteArray Body;

    QByteArray Bearer() const { return Headers["authorization"].mid(7); }
};

struct WebAnswer {
    /// 0 breaks the line.
    int Status = 200;
    QByteArray Body;
    QByteArray Type = "application/json";
    /// Before it is sent.
    int Milliseconds = 0;
};

/// Answers plain requests on a port of this machine, one on each connection, and hands over those who want a WebSocket.
class WebServer : public QObject {
public:
    /// Port 0 takes any that is free.
    explicit WebServer(quint16 port);

    quint16 Port() const { return server_.serverPort(); }

    /// Without an answer nobody ever gets one. What it throws is a bad request.
    std::function<std::optional<WebAnswer>(const WebCall& call)> Answer;
    /// The status of a refusal, or nothing.
    std::function<int(const WebCall& call)> RefuseWebSocket;
    /// The request has not been read yet.
    std::function<void(QTcpSocket* socket)> TakeWebSocket;

private:
    void Read(QTcpSocket& socket);
    static void Send(QTcpSocket& socket, const WebAnswer& answer);

    QTcpServer server_;
};

}  // namespace ulvar
