/*
 * Answers the web requests and hub calls of game clients, and disturbs them as Faults demands. A
 * client fetches a token over the web, opens a WebSocket with it and becomes a HubPeer; Carry then
 * runs its calls through methods_, and Push sends messages the other way. Calls, answers and
 * pushes pass through Later, which delays them and brings the server's clock up to date. Faults is
 * read whenever something happens, so a change takes effect on a running server.
 */
#include "tests/platform/PlatformServer.h"

#include "client/core/ToQString.h"
#include "rules/protocol/Messages.h"
#include "tests/platform/Pictures.h"

#include <QDateTime>
#include <QJsonDocument>
#include <QJsonObject>
#include <QPointer>
#include <QUrlQuery>

namespace ulvar {

namespace {

// Shared by all servers in the process, because ServerTime is handed to Games as a plain function
// and has no server to ask. The constructor resets it, and Later copies it from Faults.
int secondsAhead = 0;

qint64 SecondsNow() { return QDateTime::currentSecsSinceEpoch() + secondsAhead; }

DateTime ServerTime() {
    // A tick is 100 ns, so a millisecond has 10,000 of them. With secondsAhead = 2 the result is
    // 2000 ms or 20,000,000 ticks later.
    constexpr std::int64_t ticksOf1970 = 621'355'968'000'000'000;
    return {ticksOf1970 + (QDateTime::currentMSecsSinceEpoch() + secondsAhead * 1000LL) * 10'000, DateTimeKind::Utc};
}

WebAnswer Json(const QJsonObject& json, int status = 200) {
    return {.Status = status, .Body = QJsonDocument(json).toJson(QJsonDocument::Compact)};
}

WebAnswer Problem(int status, const QString& title) { return Json({{"status", status}, {"title", title}}, status); }

}  // namespace

PlatformServer::PlatformServer(quint16 port, HostedGame::ComputerMaker makeComputer)
    : Games(ServerTime, std::move(makeComputer)), web_(port) {
    // An earlier server in the same process may have left its shift behind.
    secondsAhead = 0;
    web_.Answer = [this](const WebCall& call) { return AnswerWeb(call); };
    // Returns the HTTP status to refuse with, or 0 to let the socket in. The path is tested first,
    // then the fault, then the token; only refusals by the fault are counted.
    web_.RefuseWebSocket = [this](const WebCall& call) {
        if (call.Path != "/core") return 404;
        if (Faults.RefusesWith != 0) ++Count.Refusals;
        return Faults.RefusesWith != 0 ? Faults.RefusesWith : ValidToken(call) ? 0 : 401;
    };
    // One port serves both: the web server accepts the connection and hands the socket on, and
    // newConnection follows when the WebSocket handshake is done.
    web_.TakeWebSocket = [this](QTcpSocket* socket) { sockets_.handleConnection(socket); };
    connect(&sockets_, &QWebSocketServer::newConnection, this, &PlatformServer::Welcome);
    AddGameCalls();
    AddProfileCalls();
    AddFriendCalls();
    AddRecordCalls();
    AddLobbyCalls();
    AddQueueCalls();
    AddTournamentCalls();
    AddWebCommands();
}

PlatformServer::~PlatformServer() {
    // A peer may report its end while the members are being destroyed, and must not reach back
    // into this server then.
    for (const auto& peer : peers_) peer->OnGone = {};
}

// Runs an action after a random delay, from 0 to 199 ms if Milliseconds is 200. Without a delay it
// runs before this returns, so callers must be ready for both. Delayed actions can overtake each
// other; where order matters, as in Carry, the caller has to restore it. Actions still waiting
// when the server is destroyed are dropped, as the timer is bound to it.
void PlatformServer::Later(std::function<void()> action) {
    secondsAhead = Faults.SecondsAhead;
    if (Faults.Milliseconds == 0) return action();
    ++delayed_;
    QTimer::singleShot(static_cast<int>(luck_() % static_cast<unsigned>(Faults.Milliseconds)), this,
                       [this, action = std::move(action)] {
                           --delayed_;
                           action();
                       });
}

// The web

const IssuedToken* PlatformServer::ValidToken(const WebCall& call) const {
    const IssuedToken* token = People.FindToken(call.Bearer());
    // SecondsNow includes the shift of the clock, so setting it ahead makes tokens expire. One
    // that ends in this very second is no longer valid.
    return token && token->ExpiresOn > SecondsNow() ? token : nullptr;
}

std::optional<WebAnswer> PlatformServer::AnswerWeb(const WebCall& call) {
    // Whoever has silenced it can let it speak again.
    if (Faults.Silent && call.Path != "/faults") return {};
    // Routes come before the built-in paths, so an entry there can replace one of them.
    if (const auto route = Routes.find(call.Path); route != Routes.end()) return route->second(call);
    if (const auto picture = DrawPicture(call.Path)) return WebAnswer{.Body = *picture, .Type = "image/png"};
    if (call.Path == "/connect/token") return GiveToken(call);
    if (call.Path == "/api/Account") return RegisterAccount(call);
    return Problem(404, "There is nothing here");
}

PlatformTokenInfo PlatformServer::NewToken(const Guid& account) {
    // The token is looked up again for the refresh token that was issued with it.
    const QByteArray token = People.Issue(account, SecondsNow());
    const DateTime end = ServerTime() + TimeSpan::FromSeconds(Accounts::SecondsOfToken);
    return {token.toStdString(), People.FindToken(token)->Refresh.toStdString(), end, end, account};
}

WebAnswer PlatformServer::GiveToken(const WebCall& call) {
    ++Count.TokenRequests;
    if (Faults.RefusesWith != 0) return Problem(Faults.RefusesWith, "Out of order");
    // Skips the 6 characters of "Basic ". What follows must decode to a name, a colon and a
    // password, with the name not empty.
    const QByteArray client = QByteArray::fromBase64(call.Headers["authorization"].mid(6));
    if (!client.contains(':') || client.startsWith(':')) return Json({{"error", "invalid_client"}}, 401);

    // In a form a plus stands for a space, which QUrlQuery doesn't translate. Doing it before the
    // decoding keeps real ones: a+b%2Bc becomes "a b+c".
    const QUrlQuery form(QString::fromUtf8(call.Body).replace('+', ' '));
    const auto field = [&](const char* name) { return form.queryItemValue(name, QUrl::FullyDecoded); };
    std::optional<Guid> account;
    if (field("grant_type") == "refresh_token") {
        account = People.UseRefreshToken(field("refresh_token").toUtf8());
    } else if (field("grant_type") == "password") {
        const Account* found = People.FindByPassword(field("username"), field("password"));
        if (found) account = found->Profile.HalvexId;
    } else if (const QString proof = field(field("grant_type") == "applegamecenter" ? "playerid" : "token");
               !proof.isEmpty()) {
        // The remaining grant types bring a proof, in playerid for applegamecenter and in token
        // otherwise. It finds or creates an account, so here only a missing proof leads to
        // invalid_grant.
        account = People.FindOrRegister(proof.toStdString()).Profile.HalvexId;
    }
    if (!account) return Json({{"error", "invalid_grant"}}, 400);

    const PlatformTokenInfo token = NewToken(*account);
    const IdentityServerTokenAnswer answer{token.AccessToken, Accounts::SecondsOfToken, "Bearer", token.RefreshToken};
    return {.Body = QByteArray::fromStdString(ToJson(answer))};
}

WebAnswer PlatformServer::RegisterAccount(const WebCall& call) {
    // Somebody only wants to know whether this route is there.
    if (call.Verb == "GET") return {.Body = QByteArray::fromStdString(ToJson(EmptyApiReply()))};
    const auto command = FromJson<RegisterAccountCommand>(call.Body.toStdString());
    HalvexAccountBase wanted = command.Account.value_or(HalvexAccountBase());
    // The address and password are made up before the checks below, which they pass like any
    // others.
    if (command.AlwaysNewUser) {
        wanted.Email = Guid::NewGuid().ToString() + "@example.org";
        wanted.Password = Guid::NewGuid().ToString();
    }
    const QString email = ToQString(wanted.Email);
    const QString password = ToQString(wanted.Password);
    if (!email.contains('@') || password.isEmpty()) return Problem(400, "An e-mail address and a password are needed");
    const std::string name = command.DisplayName.value_or(email.section('@', 0, 0).toStdString());
    const Account* account = People.Register(email, password, name);
    if (!account) return Problem(409, "There is an account with this e-mail address");

    wanted.HalvexUserId = account->Profile.HalvexId;
    // A made-up password has to go back, since the client can't know it otherwise. One that the
    // client chose is left out.
    if (!command.AlwaysNewUser) wanted.Password.reset();
    RegisterAccountReply reply;
    reply.Account = wanted;
    return {.Body = QByteArray::fromStdString(ToJson(reply))};
}

// The hub

void PlatformServer::Welcome() {
    while (QWebSocket* const socket = sockets_.nextPendingConnection()) {
        // Skips the 7 characters of "Bearer ".
        const QByteArray token = socket->request().rawHeader("Authorization").mid(7);
        const IssuedToken* issued = People.FindToken(token);
        if (!issued) return socket->abort();
        ++Count.Connections;
        // The peer is held by a unique_ptr, so its address, which the callbacks below keep, stays
        // the same when peers_ grows.
        HubPeer& peer =
            *peers_.emplace_back(std::make_unique<HubPeer>(socket, issued->Account, MillisecondsBetweenPings));
        if (Faults.Silent) peer.FallSilent();
        peer.OnCall = [this, &peer](const QString& method, const QByteArray& argument, const HubPeer::Answer& answer) {
            Carry(peer, method, argument, answer);
        };
        // The account is copied, so this callback doesn't need the peer. Uploads are counted even
        // if nobody listens for reports.
        peer.OnUpload = [this, account = peer.Account](const QString& method, const QByteArray&,
                                                       const QByteArray& bytes) {
            ++Count.Calls[method];
            if (!OnReport) return;
            OnReport(account, FromJson<ReportBugSignal>(ZipHelper::UnzipText({bytes.begin(), bytes.end()})));
        };
        peer.OnGone = [this, &peer] {
            // Not inside the call that told of it.
            QTimer::singleShot(0, this, [this, gone = &peer] {
                std::erase_if(peers_, [gone](const auto& each) { return each.get() == gone; });
            });
        };
    }
}

// Queues the call at its peer and lets a delayed action start it. The delays are random, but calls
// of one peer still run in the order in which they came. The peer can vanish in between, hence the
// QPointer.
void PlatformServer::Carry(HubPeer& peer, const QString& method, const QByteArray& argument,
                           const HubPeer::Answer& answer) {
    peer.Waiting.push([=, this, peer = QPointer(&peer)] {
        if (Faults.Silent) return;
        // A cut comes either before the method runs or after it, so the client can't tell from the
        // missing answer whether its call took effect. isFailing is split in the same way.
        const bool isCut = Happens(Faults.Cut);
        if (isCut && Happens(50)) return Break(*peer);
        const bool isFailing = Happens(Faults.Failing);
        const QString trouble = "The platform is in trouble";
        if (isFailing && Happens(50)) return Later([=] { answer({}, trouble); });

        ++Count.Calls[method];
        QByteArray result;
        QString error;
        try {
            const auto found = methods_.find(method);
            if (found == methods_.end()) throw std::runtime_error("There is no method " + method.toStdString());
            // MyProfile is let through for a deleted account, and its own handler then reports
            // that there is none.
            if (!People.Find(peer->Account) && method != SocialCalls::MyProfile.Method)
                throw std::runtime_error("This account has been deleted");
            result = found->second(peer->Account, argument);
            // OnDone sees the true result; only the client gets the spoiled one.
            if (OnDone) OnDone(peer->Account, method, argument, result);
            if (Spoil) result = Spoil(result);
        } catch (const std::exception& failure) {
            error = failure.what();
        }
        // The peer may have gone while the method ran.
        if (isCut && peer) return Break(*peer);
        // The method has taken effect by now, but the client never hears of it.
        if (Happens(Faults.Unanswered)) return;
        if (isFailing) error = trouble;
        // The answer is delayed once more on its own, so answers can arrive in another order than
        // the calls ran.
        Later([=] { answer(result, error); });
    });
    // Calls minus the waiting ones is how many have been started. If the third of three calls has
    // its delay over first, this runs all three in order, and the other two actions then find
    // nothing to do. The call must be in the queue before Calls goes up, or the loop would take it
    // for started.
    Later([peer = QPointer(&peer), number = ++peer.Calls] {
        while (peer && peer->Calls - peer->Waiting.size() < number) {
            const auto next = std::move(peer->Waiting.front());
            // The call leaves the queue before it runs, so that the count is right if it leads
            // back here.
            peer->Waiting.pop();
            next();
        }
    });
}

bool PlatformServer::HasDevice(const Guid& account) const {
    return std::ranges::any_of(peers_, [&](const auto& peer) { return peer->Account == account; });
}

bool PlatformServer::IsOnline(const Guid& account) {
    const ulvar::Account* person = People.Find(account);
    // Some accounts count as online without any device connected.
    return (person && person->IsAlwaysOnline) || HasDevice(account);
}

void PlatformServer::CutAll() {
    for (const auto& peer : peers_) peer->Cut();
}

void PlatformServer::Push(const Guid& account, const std::vector<std::string>& messages) {
    // OnPush hears of each message, even if the account has no device or the message is lost
    // below.
    if (OnPush)
        for (const std::string& message : messages) OnPush(account, message);
    if (!HasDevice(account)) return;
    std::vector<std::string> sent;
    for (const std::string& message : messages) {
        if (Happens(Faults.Lost)) continue;
        sent.push_back(message);
        if (Happens(Faults.Doubled)) sent.push_back(message);
        // Swaps the newest message with a random one of the batch, possibly itself: a, b, c can
        // become c, b, a. Order is only disturbed within a batch here.
        if (Happens(Faults.Mixed)) std::swap(sent.back(), sent[luck_() % sent.size()]);
    }
    if (sent.empty()) return;

    NewMessagesSignal batch;
    batch.SerializedPackedMessages = PackMessages(sent);
    const QByteArray argument = QByteArray::fromStdString(ToJson(batch));
    // The devices are looked up when the delay is over, so one that connects meanwhile gets the
    // batch too, and one that has left is no problem.
    Later([=, this] {
        for (const auto& peer : peers_)
            if (peer->Account == account) peer->Push("NewMessages", argument);
    });
}

void PlatformServer::Push(const Guid& account, HalvexMessageBase& message) {
    if (!OnPush && !HasDevice(account)) return;
    // The stamp is written into the caller's message. It comes before the other Push, so a doubled
    // message arrives twice with the same MessageID.
    message.MessageID = Guid::NewGuid();
    message.Time = ServerTime();
    message.GamePrefix = "ulvar";
    Push(account, {MessageToJson(message)});
}

}  // namespace ulvar
