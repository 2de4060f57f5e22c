/*
 * Serves HTTP on the local machine. Whenever bytes arrive, Read looks at all that has gathered and
 * returns until the request is complete. It then answers and closes the connection, or gives the
 * socket away for a WebSocket. RefuseWebSocket and TakeWebSocket must be set before somebody asks
 * for one.
 */
#include "tests/platform/WebServer.h"

#include <QTimer>
#include <QUrl>
#include <stdexcept>

namespace ulvar {

namespace {

constexpr qint64 LongestHead = 64 << 10;

WebCall ReadHead(const QByteArray& head) {
    QList<QByteArray> lines = head.split('\n');
    // "GET /a?b=1 HTTP/1.1" gives the verb GET, the path /a and the query b=1. A first line
    // without a target gives an empty path, as value(1) does not fail.
    const QList<QByteArray> first = lines.takeFirst().trimmed().split(' ');
    WebCall call{.Verb = first[0]};
    const QUrl url = QUrl::fromEncoded(first.value(1));
    call.Path = url.path();
    call.Query = url.query(QUrl::FullyEncoded).toUtf8();
    for (const QByteArray& line : lines) {
        const qsizetype colon = line.indexOf(':');
        // Only the first colon divides, so "Host: x:80" gives host and x:80. Trimming also takes
        // off the carriage return left by the split.
        if (colon > 0) call.Headers[line.left(colon).toLower()] = line.mid(colon + 1).trimmed();
    }
    return call;
}

}  // namespace

WebServer::WebServer(quint16 port) {
    if (!server_.listen(QHostAddress::LocalHost, port)) throw std::runtime_error(server_.errorString().toStdString());
    connect(&server_, &QTcpServer::newConnection, this, [this] {
        while (QTcpSocket* const socket = server_.nextPendingConnection()) {
            // Otherwise some answers wait for 40 ms, which is a minute for people whose time runs fast.
            socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
            connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
            connect(socket, &QTcpSocket::readyRead, this, [=, this] { Read(*socket); });
        }
    });
}

void WebServer::Read(QTcpSocket& socket) {
    // Peeking leaves the bytes in the socket, so the next call sees the head from its start and a
    // WebSocket gets its request unread.
    const QByteArray known = socket.peek(LongestHead);
    const qsizetype end = known.indexOf("\r\n\r\n");
    if (end < 0) {
        if (known.size() == LongestHead) socket.abort();
        return;
    }
    WebCall call = ReadHead(known.left(end));
    if (call.Headers["upgrade"].toLower() == "websocket") {
        if (const int status = RefuseWebSocket(call)) return Send(socket, {.Status = status});
        // Drops the handlers set in the constructor, deleteLater among them, and the parent. From
        // here the taker owns the socket.
        socket.disconnect();
        socket.setParent(nullptr);
        return TakeWebSocket(&socket);
    }
    const qint64 length = call.Headers["content-length"].toLongLong();
    // The 4 is the blank line after the head: a head of 100 bytes and a body of 20 need 124.
    // Without a length the body counts as empty.
    if (socket.bytesAvailable() < end + 4 + length) return;
    call.Body = socket.readAll().mid(end + 4);
    std::optional<WebAnswer> answer;
    try {
        answer = Answer(call);
    } catch (const std::exception& error) {
        answer = {.Status = 400, .Body = error.what(), .Type = "text/plain"};
    }
    if (!answer) return;
    if (answer->Milliseconds == 0) return Send(socket, *answer);
    // The socket is the context of the timer, so if it is deleted first, the lambda with its
    // reference never runs.
    QTimer::singleShot(answer->Milliseconds, &socket, [&socket, answer] { Send(socket, *answer); });
}

void WebServer::Send(QTcpSocket& socket, const WebAnswer& answer) {
    if (answer.Status == 0) return socket.abort();
    socket.write("HTTP/1.1 " + QByteArray::number(answer.Status) + " Answer\r\nContent-Type: " + answer.Type +
                 "\r\nContent-Length: " + QByteArray::number(answer.Body.size()) + "\r\nConnection: close\r\n\r\n" +
                 answer.Body);
    socket.disconnectFromHost();
}

}  // namespace ulvar
