/*
 * Drives the hub through broken lines, refusals, silence, late tokens and damaged replies, and
 * checks what its callers are told, when it connects again and how often the platform is asked.
 * Typically a test sets a fault on the platform, asks for the profile and lets frames pass until
 * the hub has reacted. The steps of a test build on each other: counters, faults and the state of
 * the line carry over unless a step resets them.
 */
#include "client/foundation/dialogs/Message.h"
#include "client/identity/IdentityRoom.h"
#include "client/online/web/WebClient.h"
#include "tests/client/online/OnlineTest.h"
#include "tests/support/platform/GameHash.h"

#include <netinet/tcp.h>
#include <unistd.h>
#include <QHostInfo>
#include <QJsonDocument>
#include <QNetworkProxy>
#include <QTcpServer>
#include <QTcpSocket>

namespace ulvar {
namespace {

// Boils a call down to one string, the display name or else the error, so that a test can compare
// outcomes directly.
class CoreHubTest : public OnlineTest {
protected:
    /// What became of a call, once it has ended.
    std::shared_ptr<std::string> Ask() {
        // Shared with the handler, because the reply comes after Ask has returned and the caller
        // may have dropped its copy by then. As long as it is empty, the call counts as still
        // under way.
        const auto end = std::make_shared<std::string>();
        hub.Call(SocialCalls::MyProfile).Always([end](const AccountInfoSignal& reply) {
            *end = reply.Error.value_or(reply.AccountInfo ? reply.AccountInfo->DisplayName.value_or("") : "nothing");
        });
        return end;
    }
    // What Until returns is dropped here: a call that doesn't end in time gives an empty string,
    // which matches none of the expected texts.
    std::string AskAndWait(double seconds = 90) {
        const auto end = Ask();
        Until([&] { return !end->empty(); }, seconds);
        return *end;
    }
};

TEST_F(CoreHubTest, OpensOneLineForAllCalls) {
    // No frame passes between the two, so the second call comes while the first still waits for
    // its line. Both have to share one connection and one token.
    const auto first = Ask(), second = Ask();
    EXPECT_FALSE(hub.IsOnline());
    ASSERT_TRUE(Until([&] { return !first->empty() && !second->empty(); }));
    EXPECT_EQ(*first + *second + AskAndWait(), "AnnAnnAnn");
    EXPECT_EQ(platform.Count.Connections, 1);
    EXPECT_EQ(identity.TokensAsked, 1);

    // A platform in trouble is no longer asked, either.
    platform.Faults.Failing = 100;
    EXPECT_EQ(AskAndWait(), "Timeout");
    platform.Faults.Failing = 0;
    hub.Logout();
    EXPECT_FALSE(hub.IsOnline());
    // Two minutes leave ample time for another attempt. After signing out there must be none until
    // somebody asks again.
    RunFor(120);
    EXPECT_EQ(platform.Count.Connections, 1);
    EXPECT_EQ(AskAndWait(), "Ann");
    EXPECT_EQ(identity.TokensAsked, 2);
}

TEST_F(CoreHubTest, MendsALineThatBreaks) {
    int returns = 0;
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(&hub, [&](const auto&) { returns++; });
    ASSERT_EQ(AskAndWait(), "Ann");
    int reports = 0;
    platform.On(SocialCalls::SignPrivacyPolicy,
                [&](const Guid&, const SignPrivacyPolicySignal&) { return reports++, EmptySignal(); });
    // Set before the line is cut, so that the attempts to return are refused from the first one
    // on.
    platform.Faults.RefusesWith = 503;
    // Whoever loses an answer may ask again at once.
    std::shared_ptr<std::string> waits;
    // The handler calls the hub while the hub is ending the calls of the broken line, so a new
    // call has to be possible in the middle of that.
    hub.Call(SocialCalls::MyProfile).Fail([&] { waits = Ask(); });
    platform.CutAll();
    ASSERT_TRUE(Until([&] { return !hub.IsOnline(); }));
    // Reported without a line: it has to be kept through all the refusals below and arrive exactly
    // once.
    hub.Report(SocialCalls::SignPrivacyPolicy, {});

    // Shortest and longest number of seconds until the next refusal. The waits roughly double,
    // from at least 1.9 to 4.9 to 9.9, and the fourth is about half a minute.
    const std::pair<double, double> delays[]{{1.9, 4.5}, {4.9, 9.5}, {9.9, 19.5}, {29, 31}};
    for (int number = 0; const auto& [shortest, longest] : delays) {
        const double start = loop.Now();
        ASSERT_TRUE(Until([&] { return platform.Count.Refusals > number; }, 60));
        EXPECT_GE(loop.Now() - start, shortest) << number;
        EXPECT_LE(loop.Now() - start, longest) << number;
        number = platform.Count.Refusals;
        // By the third refusal at least 1.9 + 4.9 + 9.9 = 16.7 seconds have passed. The call made
        // from the Fail handler is given up by then, while the hub itself goes on trying.
        if (number == 3) {
            ASSERT_TRUE(Until([&] { return !waits->empty(); }, 1));
            EXPECT_EQ(*waits, platform.HubUrl().toStdString() + " closed");
        }
    }

    // However long that has lasted, the user waits for news.
    EXPECT_EQ(returns, 0);
    platform.Faults.RefusesWith = 0;
    // 35 seconds cover the longest wait between two attempts, 31, with a little to spare. The same
    // limit is used for each later return.
    EXPECT_TRUE(Until([&] { return hub.IsOnline(); }, 35));
    EXPECT_TRUE(Until([&] { return returns == 1 && reports == 1; }, 5));

    // Without a network, each attempt fails at once.
    Options<ConnectionOptions>().ApiSettings.CoreHub = "https://255.255.255.255/core";
    platform.CutAll();
    RunFor(90);
    // Nobody tells the hub that the address is right again. One of its own attempts has to find
    // out.
    Options<ConnectionOptions>().ApiSettings.CoreHub = platform.HubUrl();
    EXPECT_TRUE(Until([&] { return hub.IsOnline(); }, 35));

    // It may also break while the platform is in trouble.
    platform.Faults.Failing = 100;
    EXPECT_EQ(AskAndWait(), "Timeout");
    platform.Faults.RefusesWith = 503;
    platform.CutAll();
    RunFor(90);
    platform.Faults = {};
    EXPECT_TRUE(Until([&] { return hub.IsOnline(); }, 35));
}

TEST_F(CoreHubTest, SendsReportsWithTheFirstConnectionOfTheSameAccount) {
    int reports = 0;
    platform.On(SocialCalls::SignPrivacyPolicy,
                [&](const Guid&, const SignPrivacyPolicySignal&) { return reports++, EmptySignal(); });
    // In the first pass the report waits out the refusals and arrives with the line that the next
    // question opens. In the second the user signs out in between, and the report must not arrive
    // under the next sign-in.
    for (const bool signsOut : {false, true}) {
        platform.Faults.RefusesWith = 503;
        hub.Report(SocialCalls::SignPrivacyPolicy, {});
        RunFor(2);
        if (signsOut) hub.Logout();
        platform.Faults.RefusesWith = 0;
        EXPECT_EQ(AskAndWait(), "Ann");
        RunFor(2);
        // The exchange also sets the counter back, so that the second pass starts from zero.
        EXPECT_EQ(std::exchange(reports, 0), signsOut ? 0 : 1);
        hub.Logout();
    }
}

/// Otherwise the device would go on sending, and what was given up and done again would arrive twice.
TEST_F(CoreHubTest, ResetsALineThatHasFallenSilent) {
    // Takes the bare TCP connection first, so that the test can get hold of its descriptor before
    // the WebSocket server takes over.
    QTcpServer lines;
    ASSERT_TRUE(lines.listen(QHostAddress::LocalHost));
    QWebSocketServer server("silent", QWebSocketServer::NonSecureMode);
    Options<ConnectionOptions>().ApiSettings.CoreHub = "http://127.0.0.1:" + QString::number(lines.serverPort());
    for (const bool hasSlept : {false, true}) {
        const auto end = Ask();
        ASSERT_TRUE(Until([&] { return lines.hasPendingConnections(); }));
        QTcpSocket* socket = lines.nextPendingConnection();
        // A second descriptor keeps the kernel's socket in being after Qt has closed its own.
        // Without it there would be no state left to read at the end.
        const int line = dup(static_cast<int>(socket->socketDescriptor()));
        server.handleConnection(socket);
        ASSERT_TRUE(Until([&] { return server.hasPendingConnections(); }));
        const std::unique_ptr<QWebSocket> peer(server.nextPendingConnection());
        // The reply to the handshake of SignalR's JSON protocol: an empty object, ended by the
        // record separator 0x1e. The hub counts as online once it has this.
        peer->sendTextMessage("{}\x1e");
        ASSERT_TRUE(Until([&] { return hub.IsOnline(); }));
        if (hasSlept) {
            loop.Sleep(3600);
            RunFor(10);
            EXPECT_TRUE(hub.IsOnline()) << "it still lives";
            // With its signals blocked, the socket no longer tells the server that something has
            // arrived, so the hub gets no answer. What the test writes by hand still goes out.
            socket->blockSignals(true);
            loop.Sleep(3600);
            // The head of a message of 2048 letters, which arrives slowly. The hub's answer would come behind it.
            socket->write(QByteArray::fromHex("817e0800"));
            // Eight letters out of 2048 never make a whole message, so the hub has to take the
            // mere arrival of bytes as a sign of life.
            for (int letters = 0; letters < 8; ++letters) {
                socket->write("x");
                socket->flush();
                RunFor(1);
            }
            EXPECT_TRUE(hub.IsOnline()) << "it still speaks";
        }
        // After a sleep, 5 seconds without a byte have to be enough. Otherwise the hub may wait
        // for its full time of silence.
        ASSERT_TRUE(Until([&] { return !hub.IsOnline(); }, hasSlept ? 5 : HubSocket::SecondsOfSilence + 6));
        tcp_info info{};
        socklen_t size = sizeof info;
        getsockopt(line, SOL_TCP, TCP_INFO, &info, &size);
        // This is the platform's end of the line. An orderly close by the hub would leave it half
        // open, waiting for its own side to close; it gets to TCP_CLOSE because a reset has
        // arrived.
        EXPECT_EQ(info.tcpi_state, TCP_CLOSE);
        close(line);
        hub.Logout();
    }
}

/// In many homes IPv6 leads nowhere, and IPv4 works.
TEST_F(CoreHubTest, GoesOnToTheNextAddressWhenOneIsDead) {
    const QUrl url(platform.HubUrl());
    const auto port = static_cast<quint16>(url.port());
    // Its queue has room for one, so all others wait for an answer.
    QTcpServer dead;
    dead.setListenBacklogSize(0);
    // Both addresses have to belong to the one name, or the hub would have nothing to go on to.
    const bool hasBoth =
        QHostInfo::fromName("localhost").addresses().contains(QHostAddress(QHostAddress::LocalHostIPv6));
    if (!hasBoth || !dead.listen(QHostAddress::LocalHostIPv6, port)) GTEST_SKIP() << "localhost has no IPv6";
    // Qt would otherwise take the first connection out of the queue and make room for the hub's.
    dead.pauseAccepting();
    QTcpSocket first;
    first.connectToHost(QHostAddress::LocalHostIPv6, port);
    // The place in the queue has to be taken before the hub tries, hence the wait.
    ASSERT_TRUE(first.waitForConnected());
    Options<ConnectionOptions>().ApiSettings.CoreHub = "http://localhost:" + QString::number(port) + "/core";
    microsecondsOfFrame = 1'000;
    // Ten seconds are all the hub has to give up the dead address and get its answer by way of the
    // other.
    EXPECT_EQ(AskAndWait(10), "Ann");
}

/// Many offices let nobody out but by their proxy, and name one for encrypted pages alone.
TEST_F(CoreHubTest, TakesTheProxyOfWebRequests) {
    // Names the proxy for a web request to an https address alone. A query for a plain socket, or
    // for a wss address, is told to go without one, so the hub has to ask as a web request would.
    struct ForPages : QNetworkProxyFactory {
        QList<QNetworkProxy> queryProxy(const QNetworkProxyQuery& query) override {
            const bool isPage = query.queryType() == QNetworkProxyQuery::UrlRequest && query.url().scheme() == "https";
            return {isPage ? QNetworkProxy(QNetworkProxy::HttpProxy, "127.0.0.1", Port) : QNetworkProxy::NoProxy};
        }
        quint16 Port = 0;
    };
    QTcpServer proxy;
    ASSERT_TRUE(proxy.listen(QHostAddress::LocalHost));
    // Qt takes ownership of the factory and deletes it when another one is set, so the test must
    // not.
    auto* const office = new ForPages;
    office->Port = proxy.serverPort();
    QNetworkProxyFactory::setApplicationProxyFactory(office);
    Options<ConnectionOptions>().ApiSettings.CoreHub = "https://platform.example/core";
    Ask();
    EXPECT_TRUE(Until([&] { return proxy.hasPendingConnections(); }));
    // Done before the ASSERT below can leave the test, or later tests would be sent to a proxy
    // that is gone.
    QNetworkProxyFactory::setUseSystemConfiguration(true);
    QTcpSocket* const line = proxy.nextPendingConnection();
    ASSERT_TRUE(line && Until([&] { return line->canReadLine(); }));
    // The name goes to the proxy unresolved, with 443, the port of https when an address gives
    // none.
    EXPECT_EQ(line->readLine(), "CONNECT platform.example:443 HTTP/1.1\r\n");
}

TEST_F(CoreHubTest, ComesBackWhenThePlatformSaysGoodbyeWithoutAReason) {
    ASSERT_EQ(AskAndWait(), "Ann");
    ShowGame();
    // Type 7 is SignalR's Close message, here with neither an error nor leave to reconnect.
    // Nothing is asked afterwards, so the hub has to return of its own accord.
    platform.Peers().front()->SendText(R"({"type":7})");
    ASSERT_TRUE(Until([&] { return !hub.IsOnline(); }));
    EXPECT_TRUE(Until([&] { return hub.IsOnline(); }, 5));
    EXPECT_EQ(platform.Count.Connections, 2);
}

TEST_F(CoreHubTest, SignsInAnewWhenTheTokenIsRefused) {
    // Somebody waits for the very first line here, so the refusal reaches them as an error, and
    // the identity is told once that its token was refused.
    platform.Faults.RefusesWith = 401;
    EXPECT_EQ(AskAndWait(), "Status Code: 401");
    EXPECT_EQ(identity.TokensRefused, 1);
    platform.Faults.RefusesWith = 0;
    EXPECT_EQ(AskAndWait(), "Ann");

    // The others' moves have to come, so a refusal ends neither the first tries after a loss nor the later ones.
    ShowGame();
    for (const bool isLong : {false, true}) {
        platform.People.RevokeAll();
        // In the short pass only the revoked token stands in the way. In the long one the platform
        // goes on refusing for 90 seconds.
        if (isLong) platform.Faults.RefusesWith = 401;
        platform.CutAll();
        ASSERT_TRUE(Until([&] { return !hub.IsOnline(); }));
        if (isLong) RunFor(90);
        platform.Faults.RefusesWith = 0;
        EXPECT_TRUE(Until([&] { return hub.IsOnline(); }, 35));
    }
}

/// Nobody sits at the device, and all is well again afterwards.
TEST_F(CoreHubTest, ComesBackAfterANightInWhichThePlatformRefusedTheUser) {
    microsecondsOfFrame = 100;
    Options<LoginOptions>().DisableSteam = true;
    Options<ConnectionOptions>().IdentitySettings = {platform.Url() + "/connect/token", "ulvar", "hush"};
    WebClient web;
    IdentityRoom room;
    // An open panel means that the user would have to sign in by hand.
    const auto asks = [&] { return room.Credentials.Panel()->IsOpen(); };
    // IsTokenValid decides where the trouble strikes. A token good for 60 more minutes goes
    // straight to the hub, which refuses it; one that ends at once has to be renewed first, so the
    // token endpoint gives the Status. The night lasts until IsOver, and then the hub has Seconds
    // to return.
    const struct {
        const char* Trouble;
        bool IsTokenValid;
        int Status;
        std::function<bool()> IsOver;
        double Seconds;
    } nights[]{{"the hub refuses a token once", true, 401, [&] { return platform.Count.Refusals > 0; }, 10},
               {"the token endpoint refuses once", false, 401, asks, 35},
               {"the token endpoint fails for long", false, 500, asks, 35}};
    for (const auto& [trouble, isTokenValid, status, isOver, seconds] : nights) {
        SCOPED_TRACE(trouble);
        const qint64 now = QDateTime::currentSecsSinceEpoch();
        identity.Token = platform.People.Issue(identity.HalvexId(), now);
        const std::string token = identity.Token.toStdString();
        const std::string refresh = platform.People.FindToken(identity.Token.toUtf8())->Refresh.toStdString();
        const DateTime end = FrameLoop::UtcNow() + TimeSpan::FromMinutes(isTokenValid ? 60 : 0);
        room.Store.SaveToken({token, refresh, end, identity.HalvexId()});
        ASSERT_EQ(AskAndWait(), "Ann");
        // The wait for the line above may have met refusals, too; the first night ends with one of
        // its own.
        platform.Count.Refusals = 0;
        platform.Faults.RefusesWith = status;
        platform.CutAll();
        ASSERT_TRUE(Until(isOver, 600));
        platform.Faults.RefusesWith = 0;
        EXPECT_TRUE(Until([&] { return hub.IsOnline(); }, seconds));
        // In the second and third night the panel was open when the trouble ended. It must have
        // closed without anybody typing.
        EXPECT_FALSE(asks());
    }
}

TEST_F(CoreHubTest, OpensNoLineForSomebodyWhoHasSignedOutMeanwhile) {
    // Holds the token back until the test resolves it, so that signing out falls between the
    // question for it and its arrival.
    struct : ports::HalvexIdentityManager {
        Promise<QString> AccessToken() override { return Token; }
        Deferred<QString> Token;
    } slow;
    const auto end = Ask();
    hub.Logout();
    identity.AccessToken();
    slow.Token.Resolve(identity.Token);
    RunFor(5);
    EXPECT_EQ(*end, "Signed out");
    EXPECT_EQ(platform.Count.Connections, 0);
}

TEST_F(CoreHubTest, EndsEveryCallAndTakesNoLostAnswerForARefusal) {
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { Last = text; }
        QString Last;
    } notices;
    const QString refusal = "Refused", lost = Translate("Account/Unreachable");
    const auto askAndTell = [&] {
        // The caller always wants to show the refusal. The user should read that only if the
        // platform has really said no; if the answer was merely lost, the notice has to say so
        // instead.
        std::string end;
        hub.Call(SocialCalls::MergeKey).Fail([&](const StringSignal& reply) {
            ShowNotice(refusal);
            end = *reply.Error;
        });
        Until([&] { return !end.empty(); }, 90);
        return end;
    };
    const auto refuse = [](const Guid&, const EmptySignal&) -> StringSignal { throw std::runtime_error("Not today"); };
    platform.On(SocialCalls::MergeKey, refuse);
    // Ordinary accounts may not be allowed to ask for that.
    platform.On(SocialCalls::Heartbeat,
                [](const Guid&, const EmptySignal&) -> EmptySignal { throw std::runtime_error("Not today"); });
    EXPECT_EQ(askAndTell(), "Not today");
    EXPECT_EQ(std::exchange(notices.Last, {}), refusal);

    // A platform in trouble decides nothing, and the line stays. However long that lasts, it isn't asked all the time.
    FrameTask greetings = loop.EveryFrame(FrameStage::End, nullptr, [&](double) {
        for (const auto& peer : platform.Peers()) peer->SendText(R"({"type":6})");
    });
    ShowGame();
    int returns = 0, reports = 0;
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(&hub, [&](const auto&) { returns++; });
    platform.On(SocialCalls::SignPrivacyPolicy,
                [&](const Guid&, const SignPrivacyPolicySignal&) { return reports++, EmptySignal(); });
    platform.Faults.Failing = 100;
    EXPECT_EQ(askAndTell(), "Timeout");
    EXPECT_EQ(std::exchange(notices.Last, {}), lost);
    EXPECT_FALSE(port.CaughtUp.IsResolved()) << "a turn that ends now may be an old one";
    // What is called for meanwhile waits, and a short trouble does no harm to it.
    const auto later = Ask();
    RunFor(11);
    platform.Faults.Failing = 0;
    RunFor(6);
    EXPECT_EQ(*later, "Ann");
    // The connection was never replaced, as the count of 1 below shows. Listeners still hear that
    // the line is back, because they may have missed something during the trouble.
    EXPECT_EQ(std::exchange(returns, 0), 1);
    platform.Faults.Failing = 100;
    EXPECT_EQ(askAndTell(), "Timeout");
    hub.Report(SocialCalls::SignPrivacyPolicy, {});
    EXPECT_EQ(AskAndWait(25), "Timeout") << "waits for too long";
    const int questions = platform.Count.Calls[SocialCalls::MyProfile.Method];
    RunFor(300);
    // At most 20 questions in 300 seconds, one every 15 seconds on average.
    EXPECT_LE(platform.Count.Calls[SocialCalls::MyProfile.Method] - questions, 20);
    EXPECT_EQ(platform.Count.Connections, 1);
    EXPECT_EQ(returns, 0);
    // Counted from the end of the trouble, so that 1 means the waiting report arrived after it,
    // and only once.
    reports = 0;
    platform.Faults.Failing = 0;
    int& questionsForMoves = platform.Count.Calls[GameCalls::RequestGameMessages.Method];
    questionsForMoves = 0;
    RunFor(35);
    // The game on screen asks a single time for the moves it may have missed.
    EXPECT_EQ(questionsForMoves, 1);
    EXPECT_EQ(returns, 1);
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(askAndTell(), "Not today");
    EXPECT_EQ(std::exchange(notices.Last, {}), refusal);

    // The line lives, but nobody answers. What was missed because of that is made up for, too.
    platform.Faults.Unanswered = 100;
    hub.Report(SocialCalls::SignPrivacyPolicy, {});
    // One second more than a call may take, so the unanswered report has certainly run out of
    // time.
    RunFor(CoreHub::SecondsOfCall + 1);
    platform.Faults.Unanswered = 0;
    reports = 0;
    RunFor(35);
    EXPECT_EQ(returns, 2);
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(platform.Count.Connections, 1);

    platform.Faults.Silent = 1;
    const double start = loop.Now();
    EXPECT_EQ(askAndTell(), "Timeout");
    // The greetings keep the line alive, so the call ends by its own limit and not earlier.
    EXPECT_NEAR(loop.Now() - start, CoreHub::SecondsOfCall, 1);
    EXPECT_EQ(std::exchange(notices.Last, {}), lost);

    // Now it is dead.
    greetings.Cancel();
    // Without greetings the hub gives up the line itself, and the call gets that as its error
    // instead of a timeout.
    EXPECT_EQ(askAndTell(), "The platform has fallen silent");
    EXPECT_EQ(notices.Last, lost);
    EXPECT_FALSE(hub.IsOnline());
    EXPECT_EQ(AskAndWait(), "Timeout");
}

TEST_F(CoreHubTest, SurvivesThousandsOfDamagedReplies) {
    const Guid game = ShowGame().Id;
    const std::uint64_t before = HashOf(*games.CurrentGame().Data);
    // The fixed seed gives the same row of numbers in each run.
    std::mt19937 luck(1);
    const auto damage = [&](auto text) {
        // Puts signs that matter to JSON in three places. The length stays the same, and a place
        // may be hit twice.
        for (int change = 0; change < 3; ++change) text[luck() % text.size()] = "\"{}[]:,0x\\"[luck() % 10];
        return text;
    };
    // The damage goes through three layers: the text inside the packed field in each reply, one
    // bit of the packed bytes in about a quarter of them, and the surrounding JSON in up to
    // another quarter.
    platform.Spoil = [&](const QByteArray& result) {
        QJsonObject reply = QJsonDocument::fromJson(result).object();
        const QByteArray whole = QByteArray::fromBase64(reply["C"].toString().toLatin1());
        Bytes packed = ZipHelper::ZipText(damage(ZipHelper::UnzipText({whole.begin(), whole.end()})));
        if (luck() % 4 == 0) packed[luck() % packed.size()] ^= 1 << luck() % 8;
        const QByteArray bytes(reinterpret_cast<const char*>(packed.data()), static_cast<qsizetype>(packed.size()));
        reply["C"] = QString::fromLatin1(bytes.toBase64());
        const QByteArray sent = QJsonDocument(reply).toJson(QJsonDocument::Compact);
        const QByteArray damaged = damage(sent);
        // Damage that leaves no JSON object is held back, because that would end the line, and
        // this part expects a single connection throughout.
        return luck() % 4 == 0 && QJsonDocument::fromJson(damaged).isObject() ? damaged : sent;
    };
    int ended = 0, refused = 0;
    for (int asked = 100; asked <= 3'000; asked += 100) {
        for (int i = 0; i < 100; ++i) {
            hub.Call(GameCalls::GameAsTurnSteps, GuidSignal(game)).Always([&](const GameAsTurnStepsReplySignal& reply) {
                ++ended;
                refused += reply.Error.has_value();
            });
        }
        ASSERT_TRUE(Until([&] { return ended == asked; }, 90));
    }
    // If fewer were refused, the damage would hardly have reached the code that reads the replies.
    EXPECT_GT(refused, ended / 2);
    EXPECT_EQ(platform.Count.Connections, 1);

    // One that is no JSON at all ends the line, and not more than that.
    platform.Spoil = [](const QByteArray&) { return QByteArray("]"); };
    EXPECT_EQ(AskAndWait(), "A message is no JSON object");
    platform.Spoil = {};
    EXPECT_EQ(AskAndWait(), "Ann");
    // Neither the damaged replies nor the lost line may have changed the game on screen.
    EXPECT_EQ(HashOf(*games.CurrentGame().Data), before);
}

}  // namespace
}  // namespace ulvar
