#include "client/online/hub/HubSocket.h"

#include "client/core/Guard.h"
#include "client/core/Options.h"

#include <sys/socket.h>
#include <QHostInfo>
#include <QJsonArray>
#include <QJsonDocument>
#include <QNetworkProxy>
#include <QNetworkRequest>
#include <QRegularExpression>
#include <QUdpSocket>

namespace ulvar {

namespace {

constexpr char EndOfMessage = '\x1e';
constexpr qsizetype LongestMessage = 64 << 20;

enum MessageType { Invocation = 1, StreamItem = 2, Completion = 3, Ping = 6, CloseMessage = 7 };

QByteArray ToText(const QJsonObject& message) { return QJsonDocument(message).toJson(QJsonDocument::Compact); }

/// "Status Code: " with the number in Qt's error, which hides it in a sentence. Other errors stay as they are.
QString WhyRefused(const QString& error) {
    // For a 401, newer Qt tells no number, only which way to sign in it misses.
    if (error.contains("WWW-Authenticate") || error.contains("Host requires authentication")) return "Status Code: 401";
    const auto status = QRegularExpression("status code: (\\d+)").match(error);
    return status.hasMatch() ? "Status Code: " + status.captured(1) : error;
}

/// The device's own socket. With encryption or a proxy, it is the innermost one. Null before the connection opens.
QAbstractSocket* Innermost(const QWebSocket& socket) {
    const auto sockets = socket.findChildren<QAbstractSocket*>();
    return sockets.empty() ? nullptr : sockets.last();
}

/// Ends a connection whose other end has fallen silent. The device drops what it still holds for it: those calls are
/// given up, and must not arrive later, when they have been made again.
void Reset(QWebSocket& socket) {
    constexpr linger dropAtOnce{.l_onoff = 1, .l_linger = 0};
    if (const QAbstractSocket* own = Innermost(socket))
        setsockopt(own->socketDescriptor(), SOL_SOCKET, SO_LINGER, &dropAtOnce, sizeof dropAtOnce);
    socket.abort();
}

/// Whether the device has lost the connection's own address, and would reach the other end from another one now.
bool HasMoved(const QWebSocket& socket) {
    const QAbstractSocket* line = Innermost(socket);
    QUdpSocket own, other;
    for (QUdpSocket* trial : {&own, &other}) trial->setProxy(QNetworkProxy::NoProxy);
    if (!line || own.bind(line->localAddress())) return false;
    // This sends nothing. It only asks the device for a way.
    other.connectToHost(line->peerAddress(), line->peerPort());
    return other.state() == QAbstractSocket::ConnectedState;
}

}  // namespace

Bytes HubAnswer::Packed() const {
    const QByteArray packed = QByteArray::fromBase64(Base64);
    return {packed.begin(), packed.end()};
}

HubSocket::HubSocket(const QUrl& url, const QString& token) {
    lastSaid_ = lastHeard_ = FrameLoop::Instance().Now();
    secondsAsleep_ = FrameLoop::Instance().SecondsAsleep();
    watching_ = FrameLoop::Instance().After(SecondsToOpen, this, [this] { Watch(); });
    socket_.setMaxAllowedIncomingMessageSize(LongestMessage);
    socket_.setMaxAllowedIncomingFrameSize(LongestMessage);

    const auto read = [this](const QByteArray& text) { Guard("a message of the hub", [&] { Read(text); }); };
    connect(&socket_, &QWebSocket::textMessageReceived, this, [=](const QString& text) { read(text.toUtf8()); });
    connect(&socket_, &QWebSocket::binaryMessageReceived, this, read);
    connect(&socket_, &QWebSocket::pong, this, [this] { doubted_.reset(); });
    connect(&socket_, &QWebSocket::connected, this, [this] {
        state_ = State::Greeting;
        // A long message arrives in many parts.
        connect(Innermost(socket_), &QIODevice::readyRead, this, [this] { lastHeard_ = FrameLoop::Instance().Now(); });
        Say(R"({"protocol":"json","version":1})");
    });
    const auto end = [this] { Guard("the end of a line", [this] { End(WhyRefused(socket_.errorString())); }); };
    connect(&socket_, qOverload<QAbstractSocket::SocketError>(&QWebSocket::error), this, end);
    connect(&socket_, &QWebSocket::disconnected, this, end);

    QUrl address = url;
    if (url.scheme().startsWith("http")) address.setScheme(url.scheme() == "https" ? "wss" : "ws");
    QNetworkRequest request(address);
    request.setRawHeader("Authorization", "Bearer " + token.toUtf8());
    // Left to itself, the socket asks for another proxy than web requests do.
    const QNetworkProxy proxy = QNetworkProxyFactory::proxyForQuery(QNetworkProxyQuery(url)).first();
    socket_.setProxy(proxy);
    // Without a network the socket fails at once, when the caller doesn't listen yet.
    const auto open = [=, this] {
        if (state_ == State::Opening) socket_.open(request);
    };
    QMetaObject::invokeMethod(this, open, Qt::QueuedConnection);
    TryAddressesOf(proxy.type() == QNetworkProxy::NoProxy ? url.host() : proxy.hostName());
}

HubSocket::~HubSocket() { socket_.disconnect(this); }

void HubSocket::TryAddressesOf(const QString& host) {
    QHostInfo::lookupHost(host, this, [this](const QHostInfo& found) {
        if (state_ != State::Opening) return;
        for (int number = 1; number < found.addresses().size(); ++number) {
            FrameLoop::Instance().After(number * SecondsForAddress, this, [this] {
                QAbstractSocket* const own = Innermost(socket_);
                if (own && own->state() == QAbstractSocket::ConnectingState)
                    QMetaObject::invokeMethod(own, "_q_abortConnectionAttempt");
            });
        }
    });
}

// Messages to the hub

void HubSocket::Say(const QByteArray& message) {
    lastSaid_ = FrameLoop::Instance().Now();
    socket_.sendTextMessage(QString::fromUtf8(message + EndOfMessage));
}

Promise<HubAnswer> HubSocket::Expect(const QString& id) {
    if (!IsOpen()) return Rejected(HubAnswer{.Error = "Offline"});
    return awaited_[id];
}

Promise<HubAnswer> HubSocket::Call(const QString& method, const std::string& argument) {
    const QString id = QString::number(++lastId_);
    const Promise<HubAnswer> answer = Expect(id);
    if (IsOpen()) {
        // The argument is JSON already, and too long to parse it only for this.
        const QByteArray head = ToText({{"type", Invocation}, {"invocationId", id}, {"target", method}});
        Say(head.chopped(1) + R"(,"arguments":[)" + QByteArray::fromStdString(argument) + "]}");
    }
    return answer;
}

Promise<HubAnswer> HubSocket::Upload(const QString& method, const std::vector<QByteArray>& blocks) {
    const QString id = QString::number(++lastId_);
    const QString stream = QString::number(++lastId_);
    const Promise<HubAnswer> answer = Expect(id);
    if (!IsOpen()) return answer;
    Say(ToText({{"type", Invocation},
                {"invocationId", id},
                {"target", method},
                {"arguments", QJsonArray()},
                {"streamIds", QJsonArray{stream}}}));
    for (const QByteArray& block : blocks) {
        Say(ToText({{"type", StreamItem}, {"invocationId", stream}, {"item", QString::fromLatin1(block.toBase64())}}));
    }
    Say(ToText({{"type", Completion}, {"invocationId", stream}}));
    return answer;
}

std::vector<QByteArray> SplitIntoBlocks(const Bytes& bytes, std::size_t blockSize) {
    std::vector<QByteArray> blocks;
    for (std::size_t start = 0; start < bytes.size(); start += blockSize) {
        const std::size_t size = std::min(blockSize, bytes.size() - start);
        blocks.emplace_back(reinterpret_cast<const char*>(bytes.data()) + start, static_cast<qsizetype>(size));
    }
    return blocks;
}

// Messages from the hub

void HubSocket::Read(const QByteArray& text) {
    lastHeard_ = FrameLoop::Instance().Now();
    unread_ += text;
    if (unread_.size() > LongestMessage) return End("A message is too long", false);
    const QPointer self(this);
    qsizetype start = 0;
    for (qsizetype end; self && (end = unread_.indexOf(EndOfMessage, start)) >= 0; start = end + 1) {
        const QJsonDocument message =
            QJsonDocument::fromJson(QByteArray::fromRawData(unread_.data() + start, end - start));
        if (state_ == State::Closed) return;
        message.isObject() ? Hear(message.object()) : End("A message is no JSON object", false);
    }
    if (self) unread_.remove(0, start);
}

void HubSocket::Hear(const QJsonObject& message) {
    if (state_ == State::Greeting) {
        if (const QString error = message["error"].toString(); !error.isEmpty()) return End(error, false);
        state_ = State::Open;
        Watch();
        return Q_EMIT opened();
    }

    const QString error = message["error"].toString();
    switch (message["type"].toInt()) {
    case Invocation: return Q_EMIT pushed(message["target"].toString(), message["arguments"].toArray().first());
    case Completion: {
        const auto awaited = awaited_.extract(message["invocationId"].toString());
        if (awaited.empty()) return;
        if (!error.isEmpty()) return void(awaited.mapped().Reject({.Error = error}));
        return void(
            awaited.mapped().Resolve({.Base64 = MemberOf(message["result"].toObject(), "C").toString().toLatin1()}));
    }
    case CloseMessage:
        // A closing message without an error is like a broken connection, which may be opened anew.
        return End(error, error.isEmpty() || message["allowReconnect"].toBool());
    default:
        // A ping, or a type of message that this version of the client doesn't know.
        return;
    }
}

// The end of the connection

void HubSocket::Watch() {
    const double now = FrameLoop::Instance().Now();
    if (!IsOpen()) return End("The platform has not answered");
    const double asleep = FrameLoop::Instance().SecondsAsleep();
    const bool hasSlept = asleep - std::exchange(secondsAsleep_, asleep) >= SecondsOfDoubt;
    if (!doubted_ && (hasSlept || HasMoved(socket_))) doubted_ = now;
    const double silence = now - std::max(lastHeard_, doubted_.value_or(0));
    if (silence >= (doubted_ ? SecondsOfDoubt : SecondsOfSilence)) {
        socket_.disconnect(this);
        Reset(socket_);
        return End("The platform has fallen silent");
    }
    if (now - lastSaid_ >= SecondsBetweenPings - 1) Say(ToText({{"type", Ping}}));
    if (doubted_) socket_.ping();
    watching_.Cancel();
    watching_ = FrameLoop::Instance().After(1, this, [this] { Watch(); });
}

void HubSocket::Close(const QString& error) {
    if (IsOpen()) Say(ToText({{"type", CloseMessage}}));
    End(error, false);
}

void HubSocket::Forget() {
    state_ = State::Closed;
    watching_.Cancel();
    // The last message still has to be sent when the program ends.
    socket_.flush();
    socket_.disconnect(this);
    disconnect();
    deleteLater();
}

void HubSocket::End(const QString& reason, bool mayComeBack) {
    if (std::exchange(state_, State::Closed) == State::Closed) return;
    const QString error = reason.isEmpty() ? QStringLiteral("The remote host closed the connection") : reason;
    watching_.Cancel();
    // A connection that isn't open can't say goodbye.
    socket_.state() == QAbstractSocket::ConnectedState ? socket_.close() : socket_.abort();
    // A caller may ask again at once. That call has to find the connection on its way back.
    const auto awaited = std::exchange(awaited_, {});
    Q_EMIT closed(error, mayComeBack);
    for (const auto& [id, answer] : awaited) answer.Reject({.Error = error});
}

}  // namespace ulvar
