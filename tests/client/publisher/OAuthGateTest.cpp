/*
 * Checks how the gate gets, shares, keeps and forgets access tokens, against a test server whose
 * faults and routes are set by each test. Callers get a promise; EndOf waits for it and gives
 * "done" or the error's text and code, with -1 where the code isn't an HTTP status. Public tokens
 * need only the client's secret, private ones a person who signs in. The gate belongs to the room,
 * so a new room stands for a new start of the program, while the server, its request counts and
 * the stored secrets carry on.
 */
#include "publisher/core/StringCipher.h"
#include "publisher/rest/Accounts.h"
#include "publisher/rest/Showcase.h"
#include "tests/client/publisher/PublisherTest.h"

#include <QDirIterator>

namespace ulvar {
namespace {

class OAuthGateTest : public PublisherTest {
protected:
    // Looked up anew each time, as a reference kept over Restart would point into the room that is
    // gone.
    OAuthGate& Gate() { return room->Gate; }
    int TokenRequests() const { return CountRequests("/main/v2/oauth/token"); }
    void Restart() {
        // The old room is gone before the next is made, so the two never run side by side.
        room.reset();
        room.emplace();
    }
};

TEST_F(OAuthGateTest, AsksOnceForAllWhoWait) {
    std::string order;
    auto gone = std::make_unique<QObject>();
    const auto first = Gate().GetAccessToken(TokenKind::Public);
    first.Done([&] { order += "1"; });
    // Its receiver is deleted before the answer comes, so this callback must not run: order is 12,
    // without x.
    Gate().GetAccessToken(TokenKind::Public).Done(gone.get(), [&] { order += "x"; });
    Gate().GetAccessToken(TokenKind::Public).Done([&] { order += "2"; });
    gone.reset();
    EXPECT_EQ(EndOf(first), "done");
    EXPECT_EQ(order, "12");
    EXPECT_TRUE(Gate().GetAccessToken(TokenKind::Public).IsResolved());
    EXPECT_EQ(TokenRequests(), 1);

    // Whoever asks again after a failure starts anew.
    Restart();
    server.Faults.RefusesWith = 500;
    Promise<rest::WebError> second = Gate().GetAccessToken(TokenKind::Public);
    // Asks again from within the failure, when the failed request must no longer count as under
    // way. One request from the first part, one refused and one new make 3.
    second.Fail([&] {
        server.Faults.RefusesWith = 0;
        second = Gate().GetAccessToken(TokenKind::Public);
    });
    ASSERT_TRUE(Wait([&] { return second.IsResolved(); }));
    EXPECT_EQ(TokenRequests(), 3);
}

TEST_F(OAuthGateTest, EveryTroubleEndsInAnError) {
    const auto ask = [&] { return EndOf(Gate().GetAccessToken(TokenKind::Public)); };
    server.Faults.RefusesWith = 500;
    EXPECT_EQ(ask(), "Request Failure 500");
    server.Faults.RefusesWith = 0;
    server.TalksNonsense = 1;
    EXPECT_EQ(ask(), "Undecodable reply 200");
    server.TalksNonsense = 0;
    server.Routes["/main/v2/oauth/token"] = [](const WebCall&) { return WebAnswer{.Body = R"({"scope":"public"})"}; };
    EXPECT_EQ(ask(), "Request Failure 200");
    server.Routes.clear();
    Options<PublisherOptions>().ClientSecret = "wrong";
    EXPECT_EQ(ask(), "invalid_client 401");
    // Whoever prepares the options may encipher it.
    Options<PublisherOptions>().ClientSecretPassPhrase = "pass";
    // With a pass phrase set, the gate deciphers this before use, so the request at the end
    // succeeds.
    Options<PublisherOptions>().ClientSecret = StringCipher::Encrypt(DeveloperClientSecret, "pass");

    server.Faults.Silent = 1;
    const auto silent = Gate().GetAccessToken(TokenKind::Public);
    // Moves the loop's clock past the time limit, so the timeout comes without a real wait.
    loop.RunFor(RestClient::SecondsOfRequest + 1);
    EXPECT_EQ(EndOf(silent), "timeout -1");
    server.Faults.Silent = 0;
    EXPECT_EQ(ask(), "done");

    // Nobody can be asked who they are.
    Gate().SetSSOHandler({});
    EXPECT_EQ(EndOf(Gate().GetAccessToken(TokenKind::Private)), "SetSSOHandler() must be called first -1");
}

TEST_F(OAuthGateTest, RemembersPeopleUntilTheySignOut) {
    int questions = 0;
    const auto start = [&] {
        Restart();
        // The handler belongs to the gate and has to be set again after each restart.
        Gate().SetSSOHandler([&] { ++questions; });
        return Gate().GetAccessToken(TokenKind::Private);
    };
    QDir().mkpath(folder.filePath("ulvar"));
    Secrets().Open(folder.filePath("ulvar/secrets.json"));

    const auto first = start();
    EXPECT_EQ(questions, 1);
    // A wrong password ends this attempt alone. The promise of whoever asked for the token stays
    // open until a later sign-in succeeds.
    EXPECT_EQ(EndOf(Gate().SignIn("mira_k", "wrong")), "invalid_grant 400");
    EXPECT_FALSE(first.IsFulfilled());
    EXPECT_EQ(EndOf(Gate().SignIn("mira@example.org", "s3cret")), "done");
    EXPECT_TRUE(first.IsResolved());
    EXPECT_EQ(Gate().UserDetails()->login_name, "mira_k");
    EXPECT_EQ(Prefs().GetString("VorlUser"), "1001");

    // Each start uses the token of the last.
    for (int run = 0; run < 2; run++) EXPECT_EQ(EndOf(start()), "done");
    EXPECT_EQ(questions, 1);
    EXPECT_TRUE(Gate().RemembersSomebody());

    // Another service never gets to see it.
    Options<PublisherOptions>().RestAPIHostName = "https://elsewhere.test";
    Restart();
    EXPECT_FALSE(Gate().RemembersSomebody());
    UsePublisherAt(server.Host());

    // One that is refused is forgotten, and people are asked.
    server.ForgetRefreshTokens();
    const auto refused = start();
    ASSERT_TRUE(Wait([&] { return questions == 2; }));
    EXPECT_FALSE(Gate().RemembersSomebody());
    EXPECT_FALSE(Gate().IsSignedIn());
    // Ends the waiting promise with an error; otherwise it would stay open until somebody signs
    // in.
    Gate().GiveUp();
    EXPECT_EQ(EndOf(refused), "Abort -1");

    ASSERT_EQ(EndOf(Gate().SignIn("mira_k", "s3cret")), "done");
    ASSERT_TRUE(Secrets().Save());
    // Reads each file below the folder, since a refresh token must not lie on the disk as plain
    // text.
    for (QDirIterator entries(folder.path(), QDir::Files, QDirIterator::Subdirectories); entries.hasNext();) {
        QFile entry(entries.next());
        ASSERT_TRUE(entry.open(QFile::ReadOnly));
        const QByteArray text = entry.readAll();
        for (const QByteArray& token : server.RefreshTokens())
            EXPECT_FALSE(text.contains(token)) << entry.fileName().toStdString();
    }
    ports::OAuthGate::Instance().LogOut();
    EXPECT_FALSE(Gate().RemembersSomebody());
    EXPECT_FALSE(Gate().UserDetails());
    EXPECT_EQ(Prefs().GetString("VorlUser"), "null");
    EXPECT_TRUE(Gate().AccessToken(TokenKind::Private).empty());
}

TEST_F(OAuthGateTest, UsesThePersonsTokenOnlyWhileItIsValid) {
    server.SecondsOfToken = 60;
    ASSERT_EQ(EndOf(Gate().SignIn("mira_k", "s3cret")), "done");
    const std::string persons = Gate().AccessToken(TokenKind::Public);
    EXPECT_EQ(persons, Gate().AccessToken(TokenKind::Private));

    const auto games = [&] {
        return EndOf(RestClient::Instance().Send(rest::RequestGames(rest::Channel::steam, "en")));
    };
    EXPECT_EQ(games(), "done");
    EXPECT_EQ(TokenRequests(), 1);
    // Lets the 60 seconds run out. The next request fetches a second token and the one after it
    // reuses that, so the count stops at 2.
    loop.RunFor(61);
    server.SecondsOfToken = 3600;
    EXPECT_EQ(games(), "done");
    EXPECT_EQ(games(), "done");
    EXPECT_EQ(TokenRequests(), 2);
    EXPECT_NE(Gate().AccessToken(TokenKind::Public), persons);
}

TEST_F(OAuthGateTest, LateAnswersSignNobodyIn) {
    const auto late = Gate().SignIn("mira_k", "s3cret");
    // Comes before the answer to the sign-in, which must then neither fulfil the promise nor store
    // anything.
    Gate().LogOut();
    EXPECT_EQ(EndOf(late), "Abort -1");
    EXPECT_FALSE(Gate().RemembersSomebody());

    // People are signed in even when the service doesn't say who they are.
    server.Routes["/main/v1/user/me"] = [](const WebCall&) { return WebAnswer{.Status = 500}; };
    EXPECT_EQ(EndOf(Gate().SignIn("mira_k", "s3cret")), "done");
    EXPECT_FALSE(Gate().UserDetails());
    EXPECT_EQ(Prefs().GetString("VorlUser"), "null");
}

}  // namespace
}  // namespace ulvar
