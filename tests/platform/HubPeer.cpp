/*
 * Speaks the server's end of a JSON hub protocol over one web socket. Incoming text and binary
 * frames both go through Read, which splits them into messages, and on to Hear, which takes the
 * handshake first and then calls, upload pieces and goodbyes. Replies, pushes and pings leave
 * through SendText, where the simulated failures also take effect: silence, and a message broken
 * in half. OnCall must be set before the first call arrives, whereas OnUpload and OnGone may stay
 * empty.
 */
#include "tests/platform/HubPeer.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QPointer>

namespace ulvar {

namespace {

constexpr char EndOfMessage = '\x1e';

// Wraps the value in a list and cuts off the brackets: the text a becomes ["a"] and then "a", with
// its quotes and escapes in place.
QByteArray Compact(const QJsonValue& value) {
    // Only objects and lists stand alone.
    const QByteArray list = QJsonDocument(QJsonArray{value}).toJson(QJsonDocument::Compact);
    return list.mid(1, list.size() - 2);
}

}  // namespace

// The socket is released with deleteLater because the peer may be destroyed while one of the
// socket's own signals is still being handled.
HubPeer::HubPeer(QWebSocket* socket, const Guid& account, int millisecondsBetweenPings)
    : Account(account), socket_(socket, [](QWebSocket* old) { old->deleteLater(); }) {
    connect(socket, &QWebSocket::textMessageReceived, this, [this](const QString& text) { Read(text.toUtf8()); });
    connect(socket, &QWebSocket::binaryMessageReceived, this, &HubPeer::Read);
    connect(socket, &QWebSocket::disconnected, this, [this] {
        pings_.stop();
        if (OnGone) OnGone();
    });
    connect(&pings_, &QTimer::timeout, this, [this] { SendText(R"({"type":6})"); });
    pings_.start(millisecondsBetweenPings);
}

void HubPeer::SendText(const QByteArray& message) {
    if (isSilent_) return;
    if (!std::exchange(isBreaking_, false)) {
        socket_->sendTextMessage(QString::fromUtf8(message + EndOfMessage));
        return;
    }
    // Half the bytes go out without the end mark, so the client is left with an unfinished
    // message. Silence then keeps later messages from completing it until the connection is cut.
    socket_->sendTextMessage(QString::fromUtf8(message.left(message.size() / 2)));
    isSilent_ = true;
    constexpr int millisecondsOnTheWay = 50;
    QTimer::singleShot(millisecondsOnTheWay, this, &HubPeer::Cut);
}

void HubPeer::Push(const QString& method, const QByteArray& argument) {
    SendText(R"({"type":1,"target":")" + method.toUtf8() + R"(","arguments":[)" + argument + "]}");
}

void HubPeer::Close(const QString& error, bool allowReconnect) {
    SendText(Compact(QJsonObject{{"type", 7}, {"error", error}, {"allowReconnect", allowReconnect}}));
    socket_->close();
}

void HubPeer::Leave() {
    SendText(R"({"type":7})");
    socket_->close();
}

void HubPeer::Cut() { socket_->abort(); }

void HubPeer::Read(const QByteArray& text) {
    unread_ += text;
    // A handler called from Hear may destroy this peer, so the loop looks at the guard before it
    // touches unread_ again.
    const QPointer self(this);
    for (qsizetype end; self && (end = unread_.indexOf(EndOfMessage)) >= 0;) {
        const QJsonObject message = QJsonDocument::fromJson(unread_.left(end)).object();
        // The message leaves the buffer before it is handled, so a nested Read can't handle it
        // twice. An incomplete rest stays for the next frame.
        unread_.remove(0, end + 1);
        Hear(message);
    }
}

void HubPeer::Finish(const Upload& upload) {
    QString error;
    try {
        if (OnUpload) OnUpload(upload.Method, upload.Argument, upload.Bytes);
    } catch (const std::exception& failure) {
        error = failure.what();
    }
    upload.Done("0", error);
}

void HubPeer::Hear(const QJsonObject& message) {
    if (!isOpen_) {
        isOpen_ = message["protocol"] == "json" && message["version"] == 1;
        return SendText(isOpen_ ? "{}" : R"({"error":"This protocol is not spoken here."})");
    }

    const QString id = message["invocationId"].toString();
    const Answer answer = [self = QPointer(this), id](const QByteArray& result, const QString& error) {
        // A call without an id expects no reply, and an answer may come after the peer is gone.
        if (!self || id.isEmpty()) return;
        const QByteArray end = error.isEmpty() ? R"("result":)" + result : R"("error":)" + Compact(error);
        self->SendText(R"({"type":3,"invocationId":)" + Compact(id) + ',' + end + '}');
    };
    switch (message["type"].toInt()) {
    case 1: {
        const QString method = message["target"].toString();
        const QByteArray argument = Compact(message["arguments"].toArray().first());
        const QJsonArray streams = message["streamIds"].toArray();
        if (streams.isEmpty()) return OnCall(method, argument, answer);
        uploads_[streams.first().toString()] = {method, argument, answer, {}};
        break;
    }
    case 2:
        if (const auto upload = uploads_.find(id); upload != uploads_.end())
            upload->second.Bytes += QByteArray::fromBase64(message["item"].toString().toUtf8());
        break;
    case 3:
        // Extracting takes the upload off the list and keeps it alive until Finish returns. An
        // unknown id yields an empty node and is ignored.
        if (const auto upload = uploads_.extract(id)) Finish(upload.mapped());
        break;
    case 7: socket_->close(); break;
    default: break;
    }
}

}  // namespace ulvar
