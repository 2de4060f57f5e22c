/*
 * Runs sign-ins against a web whose replies are set by hand, and compares how the returned promise
 * ends with what is stored and what was sent. A login goes from a strategy or an IdentityRoom
 * through a TokenDownloader to the web, and a good answer ends in the TokenStore. While
 * web.AnswersAtOnce is true, a request is settled within the call that makes it; once it is false,
 * web.Answer settles it later, so a sign-out or a second caller can come between. A second store
 * or room stands for a restart and finds what the first one left in Secrets().
 */
#include "client/core/Db.h"
#include "client/foundation/dialogs/LoadingBlockerManager.h"
#include "client/identity/signin/AndroidLoginStrategy.h"
#include "client/identity/signin/LoginWithAmazonAuthManager.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Platform.h"
#include "client/ports/publisher/Account.h"
#include "tests/client/identity/IdentityTest.h"

#include <QDirIterator>
#include <QStandardPaths>
#include <random>

namespace ulvar {
namespace {

const Guid Mira{7, 9};

class SignInTest : public IdentityTestOf<ClientTest> {
protected:
    /// How a promise has ended: its value, after "no: " when it was rejected.
    static std::string EndOf(const Promise<QString>& promise) {
        // The callback below writes to a local, so it has to run before this returns. A pending
        // promise would run it later, on a dead variable, and therefore leaves here first.
        if (!promise.IsFulfilled()) return "pending";
        std::string end;
        promise.Always([&](const QString& value) { end = value.toStdString(); });
        return promise.IsRejected() ? "no: " + end : end;
    }
};

TEST_F(SignInTest, WhatTheTokenEndpointSaysDecides) {
    struct Case {
        const char* What;
        WebReply Reply;
        const char* End;
    };
    const auto claims = [](const char* json) { return Answer(json); };
    const char* later =
        "no: The platform cannot be reached. Please check your connection and the date on this device, or try again "
        "later.";
    const Case cases[] = {
        {"no answer", {.Error = "Timeout"}, later},
        {"refused with words",
         {400, R"({"error":"invalid_grant"})", "Status Code: 400"},
         R"(no: {"error":"invalid_grant"})"},
        {"refused with what was sent",
         {400, "Who is Mira@Example.org with s3cret?", "Status Code: 400"},
         "no: Who is *** with ***?"},
        {"refused silently", {401, " ", "Status Code: 401"}, "no: Status Code: 401"},
        {"out of order", {503, R"({"error":"invalid_grant"})", "Status Code: 503"}, later},
        {"too busy", {429, "", "Status Code: 429"}, later},
        {"a network that wants to be paid first", {403, "\n<html>", "Status Code: 403"}, later},
        {"no JSON", {200, "<html>"}, later},
        {"another JSON", {200, "[1]"}, later},
        {"no token", {200, "{}"}, later},
        {"a token of one part", {200, R"({"access_token":"abc"})"}, later},
        {"nobody's token", claims(R"({"exp":1})"), later},
        {"the token of something else", claims(R"({"exp":1,"halvexuserid":"you"})"), later},
        {"a token for ever",
         claims(R"({"exp":9223372036854775807,"halvexuserid":"00000000-0000-0007-0000-000000000009"})"), later},
    };
    TokenStore store;
    TokenDownloader tokens(store);
    for (const Case& each : cases) {
        web.Reply = each.Reply;
        EXPECT_EQ(EndOf(tokens.ByUserNameAndPassword({"mira@example.org", "s3cret"})), each.End) << each.What;
        EXPECT_FALSE(store.RefreshToken()) << each.What;
    }

    // Such a token has 64 bits for its end, and perhaps members that nobody here knows.
    web.Reply = claims(R"({"exp":4102444800,"aud":"one","halvexuserid":"00000000-0000-0007-0000-000000000009"})");
    const Promise<QString> token = tokens.ByUserNameAndPassword({"mira@example.org", "s3cret"});
    EXPECT_EQ(EndOf(token), store.AccessToken()->toStdString());
    // An exp of 0 has long passed. This answer still takes the place of the good token, and the
    // store then offers no access token at all.
    web.Reply = claims(R"({"exp":0,"halvexuserid":"00000000-0000-0007-0000-000000000009"})");
    tokens.ByRefreshToken();
    EXPECT_FALSE(store.AccessToken());
}

TEST_F(SignInTest, DamagedAnswersChangeNothing) {
    TokenStore store;
    TokenDownloader tokens(store);
    const WebReply whole = Token(Mira, 3600);
    std::mt19937 random(1);
    for (int i = 0; i < 20'000; i++) {
        // Each round starts from the whole answer. One cut to nothing would otherwise stay empty,
        // and random() % body.size() would divide by zero in the next round.
        web.Reply = whole;
        QByteArray& body = web.Reply.Body;
        for (int changes = 0; changes < 4; changes++) body[random() % body.size()] = static_cast<char>(random());
        if (random() % 2) body.truncate(random() % body.size());
        const bool isAccepted = tokens.ByAndroid("code").IsResolved();
        // Both or neither: a promise that resolves has stored its refresh token, and one that does
        // not has left the store empty.
        EXPECT_EQ(store.RefreshToken().has_value(), isAccepted);
        store.Clear();
        web.Sent.clear();
    }
}

TEST_F(SignInTest, EachProofHasItsForm) {
    TokenStore store;
    TokenDownloader tokens(store);
    const auto form = [&] { return web.Sent.back().Body.toStdString(); };
    EXPECT_EQ(EndOf(tokens.ByRefreshToken()), "no: No valid refreshtoken");
    EXPECT_EQ(EndOf(tokens.BySteam("ticket")), "no: Cannot read steam_appid.txt");
    EXPECT_TRUE(web.Sent.empty());

    // A scope of blanks counts as none, so the form has no scope member, not even an empty one.
    // Values are percent-encoded by their UTF-8 bytes: + becomes %2B, as a bare one would be read
    // as a blank, and ä becomes %C3%A4.
    Options<ConnectionOptions>().IdentitySettings.Scope = "  ";
    tokens.ByUserNameAndPassword({"a+b@c.de", "p&=ä"});
    EXPECT_EQ(form(), "grant_type=password&username=a%2Bb%40c.de&password=p%26%3D%C3%A4");
    EXPECT_EQ(web.Sent.back().Headers[1].second, "Basic " + QByteArray("ulvar:hush").toBase64());
    Options<ConnectionOptions>().IdentitySettings.Scope = "core offline_access";
    tokens.ByAndroid("code");
    EXPECT_EQ(form(), "grant_type=googleplaygames&token=code&prefix=ulvar&scope=core%20offline_access");
    // 2^64 - 1 has to come out digit by digit, which a signed or floating-point number on the way
    // would spoil. Empty members are still sent, with nothing after the equals sign.
    tokens.ByGameCenter({.PlayerId = "p", .Salt = "s", .Timestamp = 18'446'744'073'709'551'615u});
    EXPECT_EQ(form(),
              "grant_type=applegamecenter&prefix=ulvar&playerid=p&teamplayerid=&bundleid=&publickeyurl=&signature=&"
              "salt=s&timestamp=18446744073709551615&scope=core%20offline_access");
    store.SaveToken({.RefreshToken = "again"});
    tokens.ByRefreshToken();
    EXPECT_EQ(form(), "grant_type=refresh_token&refresh_token=again");
}

TEST_F(SignInTest, PeopleTypeTheirPasswordOnceAndForAll) {
    web.Reply = Token(Mira, 3600);
    std::string token;
    {
        IdentityRoom room;
        // Nothing is stored yet, so both promises wait for the one login. The first ends with
        // "Success", the second with the access token itself, which the next room is compared
        // with.
        const Promise<QString> first = room.Identity.RegisterOrLoginByItself();
        const Promise<QString> second = room.Identity.AccessToken();
        EXPECT_FALSE(first.IsFulfilled());
        room.Credentials.login("mira@example.org", "s3cret");
        EXPECT_EQ(EndOf(first), "Success");
        token = EndOf(second);
        EXPECT_EQ(web.Sent.size(), 1u) << "one request for all who wait";
        EXPECT_EQ(room.Identity.HalvexId(), Mira);
    }
    {
        IdentityRoom room;
        EXPECT_TRUE(room.Identity.CheckAccessTokenValid());
        EXPECT_EQ(EndOf(room.Identity.AccessToken()), token);
        EXPECT_EQ(web.Sent.size(), 1u) << "none after a restart";

        // A token of the last half minute is as good as none. It is exchanged once, whoever asks meanwhile.
        web.AnswersAtOnce = false;
        // 20 of 3600 seconds are left, less than the half minute. As the web holds its answer
        // back, the second caller, who comes through the coordinator, finds the exchange still
        // running and joins it. That makes two requests in all, the other being the login of the
        // first room.
        loop.RunFrame(3600 - 20);
        const Promise<QString> one = room.Identity.AccessToken();
        const Promise<QString> other = room.Coordinator.GetToken();
        web.Answer(Token(Mira, 3600, "next"));
        EXPECT_EQ(web.Sent.size(), 2u);
        EXPECT_TRUE(web.Sent.back().Body.startsWith("grant_type=refresh_token&refresh_token=refresh-me"));
        EXPECT_EQ(EndOf(one), EndOf(other));
    }
}

TEST_F(SignInTest, OnlyARefusalMakesPeopleTypeTheirPasswordAnew) {
    IdentityRoom room;
    room.Store.SaveToken({.RefreshToken = "refresh-me"});
    web.Reply = {503, "", "Status Code: 503"};
    // A 503 says nothing about the refresh token. It stays stored, and people see "Exit" instead
    // of "Enter", where they would have to type their password.
    EXPECT_EQ(EndOf(room.Identity.AccessToken()), "no: " + TokenDownloader::Unreachable().toStdString());
    EXPECT_EQ(room.Credentials.Panel()->Current(), "Exit");
    EXPECT_EQ(room.Store.RefreshToken(), "refresh-me");

    // An error of the endpoint passes, unless it is the old token over which the endpoint fails again and again.
    const struct {
        WebReply Reply;
        // Passes after the check of its row. Failures at 0 and 290 seconds are borne. The token at
        // 310 ends that count, and as it lasts 0 seconds, the next call has to ask the endpoint
        // again. The new run fails at 310 and at 600, which is 290 seconds and still borne; at 620
        // it has lasted 310 seconds, and the password is wanted.
        double Seconds;
        const char* Panel;
    } moments[]{{{500, "", "Status Code: 500"}, 290, "Exit"},
                {{500, "", "Status Code: 500"}, 20, "Exit"},
                {Token(Mira, 0), 0, "Exit"},
                {{500, "", "Status Code: 500"}, 290, "Exit"},
                {{500, "", "Status Code: 500"}, 20, "Exit"},
                {{500, "", "Status Code: 500"}, 0, "Enter"}};
    for (const auto& [reply, seconds, panel] : moments) {
        web.Reply = reply;
        room.Identity.AccessToken();
        EXPECT_EQ(room.Credentials.Panel()->Current(), panel);
        loop.RunFor(seconds);
    }
    room.Credentials.withdraw();

    web.Reply = {400, R"({"error":"invalid_grant"})", "Status Code: 400"};
    // This promise stays open through the first login, which fails on the platform's side and
    // leaves the panel with its problem. The second login resolves it.
    const Promise<QString> token = room.Identity.AccessToken();
    EXPECT_EQ(room.Credentials.Panel()->Current(), "Enter");
    // The platform fails again, which is no fault of theirs.
    web.Reply = {503, "", "Status Code: 503"};
    room.Credentials.login("mira@example.org", "s3cret");
    EXPECT_EQ(room.Credentials.Panel()->Current(), "Enter");
    EXPECT_EQ(room.Credentials.property("problem"), TokenDownloader::Unreachable());
    web.Reply = Token(Mira, 3600);
    room.Credentials.login("mira@example.org", "s3cret");
    EXPECT_TRUE(token.IsResolved());
}

TEST_F(SignInTest, AFailureOverAnOldTokenIsRememberedWithThatToken) {
    const WebReply trouble{500, "", "Status Code: 500"};
    const struct {
        const char* Meanwhile;
        std::function<void(IdentityRoom&)> Happens;
        const char* Panel;
    } cases[]{
        {"nothing", [](IdentityRoom&) {}, "Enter"},
        {"another token", [](IdentityRoom& room) { room.Store.SaveToken({.RefreshToken = "refresh-me"}); }, "Exit"},
        {"another sign-in, before the failure is known",
         [&](IdentityRoom& room) {
             // The failure belongs to the token that was sent. When it becomes known, that token
             // is signed out and another with the same text is stored, which must not inherit it,
             // though 300 seconds pass as in the first row.
             web.AnswersAtOnce = false;
             room.Identity.AccessToken();
             room.Identity.Logout();
             room.Store.SaveToken({.RefreshToken = "refresh-me"});
             web.Answer(trouble);
             web.AnswersAtOnce = true;
             loop.RunFor(300);
         },
         "Exit"},
        {"the clock is set back",
         [&](IdentityRoom& room) {
             // The failure seems to begin 1000 minutes ahead, as after a clock set back. Measured
             // from there, people would be kept from typing their password all that time; it has
             // to be possible 300 seconds after the next failed call.
             const DateTime later = FrameLoop::UtcNow() + TimeSpan::FromMinutes(1000);
             room.Store.SaveToken({.RefreshToken = "refresh-me", .FailsSince = later});
             room.Identity.AccessToken();
             loop.RunFor(300);
         },
         "Enter"}};
    web.Reply = trouble;
    for (const auto& [meanwhile, happens, panel] : cases) {
        SCOPED_TRACE(meanwhile);
        // In an optional, emplace ends one room before it builds the next, as a restart does. The
        // second room can learn of the failure from the stored record alone, where FailsSince
        // stands beside the token.
        std::optional<IdentityRoom> room(std::in_place);
        room->Store.SaveToken({.RefreshToken = "refresh-me"});
        room->Identity.AccessToken();
        loop.RunFor(300);
        happens(*room);
        room.emplace();
        room->Identity.AccessToken();
        EXPECT_EQ(room->Credentials.Panel()->Current(), panel);
    }
}

TEST_F(SignInTest, ATokenIsOnlyForThePlatformThatGaveIt) {
    // Ten seconds are less than the half minute, so a room cannot use the access token and would
    // have to send the refresh token, which must not go to another endpoint.
    web.Reply = Token(Mira, 10);
    {
        TokenStore store;
        TokenDownloader(store).ByAndroid("code");
    }
    QString& endpoint = Options<ConnectionOptions>().IdentitySettings.TokenEndpoint;
    const QString usual = std::exchange(endpoint, "https://other.test/connect/token");
    IdentityRoom room;
    EXPECT_EQ(EndOf(room.Identity.AccessToken()), "pending") << "people are asked";
    EXPECT_EQ(web.Sent.size(), 1u);
    EXPECT_FALSE(room.Store.AccessToken());
    EXPECT_TRUE(room.Store.Owner().IsEmpty());
    // The token was hidden, not deleted: the same store gives it again once the endpoint matches.
    // So the endpoint is compared on reading, not just when the store is built.
    endpoint = usual;
    EXPECT_EQ(room.Store.RefreshToken(), "refresh-me");
}

TEST_F(SignInTest, NobodyElseCanReadTheToken) {
    QDir().mkpath(folder.filePath("ulvar"));
    const QString file = folder.filePath("ulvar/secrets.json");
    // A backup has left a key that others can read, and that belongs to another user.
    const QString data = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation), key = data + "/key";
    ASSERT_TRUE(QDir().mkpath(data));
    // The temporary QFile closes at once and leaves an empty key that its owner may not write. The
    // store has to end up with a usable key that the owner alone can read and write.
    ASSERT_TRUE(QFile(key).open(QFile::WriteOnly) && QFile::setPermissions(key, QFile::ReadOwner | QFile::ReadOther));
    Secrets().Open(file);
    std::optional<TokenStore> store(std::in_place);
    const DateTime later = FrameLoop::UtcNow() + TimeSpan::FromMinutes(5);
    store->SaveToken({.AccessToken = "my-access", .RefreshToken = "my-refresh", .ExpiresOn = later});
    ASSERT_TRUE(Secrets().Save());

    int files = 0;
    for (QDirIterator entries(folder.path(), QDir::Files, QDirIterator::Subdirectories); entries.hasNext(); files++) {
        QFile entry(entries.next());
        // The User flags tell what the current user may do, which depends on who runs this.
        // Without them the owner must have both rights, and group and others none.
        EXPECT_EQ(entry.permissions() & ~(QFile::ReadUser | QFile::WriteUser), QFile::ReadOwner | QFile::WriteOwner);
        ASSERT_TRUE(entry.open(QFile::ReadOnly));
        EXPECT_FALSE(entry.readAll().contains("my-")) << entry.fileName().toStdString();
    }
    EXPECT_EQ(files, 2) << "the record and its key";

    store.emplace();
    EXPECT_EQ(store->AccessToken(), "my-access");
    // A record that somebody has changed counts for nothing, and so does one whose key is gone.
    QString record = Secrets().GetString("token");
    // An A becomes a B and anything else an A, so the record is sure to differ in one place.
    record[record.size() / 2] = record[record.size() / 2] == 'A' ? 'B' : 'A';
    Secrets().SetString("token", record);
    store.emplace();
    EXPECT_FALSE(store->RefreshToken());
    EXPECT_TRUE(Secrets().HasKey("token"));
}

TEST_F(SignInTest, WhoeverSignsOutStaysOut) {
    struct Connection : ports::Platform {
        void Close() override { Closed++; }
        int Closed = 0;
    } connection;
    struct Publisher : ports::OAuthGate {
        void LogOut() override { Left++; }
        int Left = 0;
    } publisher;
    Options<PublisherOptions>().RestAPIHostName = "publisher.test";
    web.AnswersAtOnce = false;
    IdentityRoom room;
    room.Store.SaveToken({.RefreshToken = "old"});
    const Promise<QString> token = room.Identity.AccessToken();
    // The refresh is still on its way. Signing out rejects whoever waits for it, and the answer
    // that comes afterwards must bring back neither the token nor the record.
    room.Identity.Logout();
    EXPECT_EQ(EndOf(token), "no: Signed out.");
    web.Answer(Token(Mira, 3600));
    EXPECT_FALSE(room.Identity.CheckAccessTokenValid());
    EXPECT_FALSE(Secrets().HasKey("token"));
    EXPECT_EQ(connection.Closed, 1);
    EXPECT_EQ(publisher.Left, 1);
    Options<PublisherOptions>() = {};

    // Nobody asks who they are, before they want to sign in.
    EXPECT_EQ(EndOf(room.Identity.RegisterOrLoginByItself()), "no: Cancel");
    const Promise<QString> wanted = room.Identity.RegisterOrLogin();
    EXPECT_EQ(room.Credentials.Panel()->Current(), "Enter");
    room.Credentials.cancel();
    EXPECT_EQ(EndOf(wanted), "no: Cancel");
    EXPECT_EQ(EndOf(room.Identity.AccessToken()), "no: Cancel");
    const Promise<QString> late = room.Identity.RegisterOrLogin();
    EXPECT_FALSE(late.IsFulfilled());

    // Built after the earlier attempts, so it counts the late sign-in alone. The second call is
    // answered from the token at hand and fetches nothing again.
    struct Menu : ports::MenuScreenManager {
        void SignIn() override { Fetched++; }
        int Fetched = 0;
    } menu;
    room.Credentials.login("mira@example.org", "s3cret");
    web.Answer(Token(Mira, 3600));
    EXPECT_EQ(EndOf(late), "Success");
    EXPECT_EQ(EndOf(room.Identity.RegisterOrLogin()), "Success");
    EXPECT_EQ(menu.Fetched, 1) << "the menu shows what waits for whoever signs in late";
}

TEST_F(SignInTest, WhoeverStopsWaitingForThePlatformStaysOut) {
    LoadingBlockerManager cover;
    IdentityRoom room;
    web.AnswersAtOnce = false;
    const Promise<QString> signedIn = room.Identity.RegisterOrLogin();
    room.Credentials.login("mira@example.org", "s3cret");
    EXPECT_TRUE(cover.IsShown());
    loop.RunFor(5);
    // The button gives up the wait, but the request is still open. Its answer has to be dropped,
    // or people would be signed in after they had cancelled.
    cover.buttonClicked();
    EXPECT_EQ(EndOf(signedIn), "no: Cancel");
    web.Answer(Token(Mira, 3600));
    EXPECT_FALSE(room.Store.RefreshToken());
}

TEST_F(SignInTest, OnlyAnotherPersonIsLedAway) {
    struct Menu : ports::MenuScreenManager {
        bool Shown() const override { return true; }
        void PlayClicked() override { Led++; }
        int Led = 0;
    } menu;
    struct Publisher : ports::OAuthGate {
        void LogOut() override { Left++; }
        int Left = 0;
    } publisher;
    Options<PublisherOptions>().RestAPIHostName = "publisher.test";
    IdentityRoom room;
    const struct {
        const char* Who;
        Guid Account;
        int Led;
    } cases[]{{"a guest", Mira, 0}, {"the same person", Mira, 0}, {"another person", {8, 8}, 1}};
    // The order matters, as a row is compared with the account of the one before: nobody, then
    // Mira, then Mira again, from whom {8, 8} differs. The counts run on through all rows, hence
    // 0, 0, 1.
    for (const auto& [who, account, led] : cases) {
        SCOPED_TRACE(who);
        // Makes the next call ask for name and password although the last token is good for an
        // hour. Who was there is still known, or the third row could not differ.
        room.Identity.ForgetSignIn();
        const Promise<QString> end = room.Identity.RegisterOrLogin();
        web.Reply = Token(account, 3600);
        room.Credentials.login("mira@example.org", "s3cret");
        EXPECT_EQ(EndOf(end), "Success");
        EXPECT_EQ(room.Identity.HalvexId(), account);
        EXPECT_EQ(menu.Led, led);
        EXPECT_EQ(publisher.Left, led);
    }
    Options<PublisherOptions>() = {};
}

TEST_F(SignInTest, WithoutAPlatformItIsSaidOnce) {
    struct Notices : ports::NotificationsManager {
        void NewNotification(const QString&, std::function<void()>) override { Said++; }
        int Said = 0;
    } notices;
    Options<ConnectionOptions>().IdentitySettings.TokenEndpoint.clear();
    IdentityRoom room;
    // A login by itself fails quietly, and must not use up the one notice that the three calls
    // below are owed.
    EXPECT_TRUE(room.Identity.RegisterOrLoginByItself().IsRejected());
    EXPECT_EQ(notices.Said, 0) << "the menu is not disturbed";
    for (int i = 0; i < 3; i++) EXPECT_TRUE(room.Identity.RegisterOrLogin().IsRejected());
    EXPECT_EQ(notices.Said, 1);
    EXPECT_EQ(room.Credentials.Panel()->Current(), "Exit");
    EXPECT_TRUE(web.Sent.empty());
}

TEST_F(SignInTest, TheOptionsChooseTheWay) {
    IdentityRoom room;
    LoginOptions& options = Options<LoginOptions>();
    // The defaults lead to Steam. With DebugMode its failure is first shown to people, and the
    // promise stays open until they confirm it.
    options = {};
    EXPECT_EQ(EndOf(room.Identity.RegisterOrLogin()), "no: Steam is disabled by DISABLESTEAMWORKS.");
    options.DebugMode = true;
    const Promise<QString> shown = room.Identity.RegisterOrLogin();
    EXPECT_EQ(EndOf(shown), "pending") << "until people have read it";
    room.Info.confirm();
    EXPECT_TRUE(shown.IsRejected());
    options = {.DisableSteam = true, .AlwaysNewUser = true};
    EXPECT_EQ(EndOf(room.Identity.RegisterOrLogin()), "no: Steam is disabled by DISABLESTEAMWORKS.")
        << "until people sign out";
    room.Identity.Logout();
    web.AnswersAtOnce = false;
    room.Identity.RegisterOrLogin();
    room.Identity.Logout();
    // Had the sign-in gone on, this answer would have led to a second request, with the new name
    // and password.
    web.Answer({200, R"({"Account":{"Email":"late@platform.test","Password":"made"}})"});
    EXPECT_EQ(web.Sent.size(), 1u) << "who has signed out while the account was made stays out";
    web.Sent.clear();

    // The platform makes one account for this run, and what is stored of it goes with the program.
    const Promise<QString> first = room.Identity.RegisterOrLogin();
    EXPECT_EQ(web.Sent[0].Url, "https://platform.test/api/Account");
    EXPECT_EQ(
        web.Sent[0].Body,
        R"({"Account":null,"AlwaysNewUser":true,"DisplayName":null,"GamePrefix":null,"HttpVerb":1,"Command":"/api/Account"})");
    web.Answer({200, R"({"Account":{"Email":"new@platform.test","Password":"made"}})"});
    web.Answer(Token(Mira, 10, ""));
    EXPECT_EQ(EndOf(first), "Success");
    // The key is not "token" itself, so an account made for one run does not overwrite a record
    // stored under that name.
    EXPECT_TRUE(Secrets().Values().firstKey().endsWith("_token"));
    const Promise<QString> second = room.Identity.RegisterOrLogin();
    web.Answer({400, "expired", "Status Code: 400"});
    EXPECT_TRUE(web.Sent.back().Body.startsWith("grant_type=password&username=new%40platform.test&password=made"));
    // The account, its first sign-in, a request that is refused, and a sign-in with the name and
    // password received before.
    EXPECT_EQ(web.Sent.size(), 4u);
}

/// Vouches for its user as the test says.
struct GamesStandIn : ports::GamesService {
    bool Activate(bool withServerAuthCode) override {
        Calls += withServerAuthCode ? "code " : "plain ";
        return IsThere;
    }
    void Authenticate(std::function<void(const QString&)> done) override {
        // With a null Status, done is not called at all. The login then stays open until its stop
        // token ends it.
        if (Status) done(Status);
    }
    QString GetServerAuthCode() override { return "from-google"; }
    void SignOut() override { Calls += "out "; }

    bool IsThere = true;
    const char* Status = "Success";
    std::string Calls;
};

TEST_F(SignInTest, AnAndroidDeviceVouchesForItsUser) {
    GamesStandIn games;
    TokenStore store;
    TokenDownloader tokens(store);
    AndroidLoginStrategy strategy(games, tokens);
    games.IsThere = false;
    EXPECT_EQ(EndOf(strategy.Login({})), "no: PlayGamesPlatform.Activate failed and returned null.");
    games.IsThere = true;
    games.Status = "NetworkError";
    EXPECT_EQ(EndOf(strategy.SilentPlatformLogin({})), "no: PlayGamesPlatform.Authenticate failed: NetworkError");
    games.Status = nullptr;
    std::stop_source stop;
    const Promise<QString> stopped = strategy.Login(stop.get_token());
    stop.request_stop();
    EXPECT_EQ(EndOf(stopped), "no: Cancellation requested.");

    games.Status = "Success";
    games.Calls.clear();
    web.Reply = Token(Mira, 60);
    // The second round activates nothing, so one "plain " is on record. A login that needs a code
    // cannot build on that and activates once more, and repeating it is free again.
    for (int i = 0; i < 2; i++) EXPECT_TRUE(strategy.SilentPlatformLogin({}).IsResolved());
    EXPECT_EQ(games.Calls, "plain ");
    for (int i = 0; i < 2; i++) EXPECT_TRUE(strategy.Login({}).IsResolved());
    EXPECT_EQ(games.Calls, "plain code ") << "who was there without a code is asked for one";
    EXPECT_TRUE(web.Sent.back().Body.contains("token=from-google"));

    // A device that doesn't vouch for its user any more outweighs a token that is still good.
    AccessTokenCoordinator coordinator(store, tokens, strategy);
    EXPECT_TRUE(coordinator.GetToken().IsResolved());
    // The store still holds the token with which the first coordinator has just succeeded. A
    // strategy that cannot vouch for anybody is enough to withhold it, but not to delete it.
    MissingLoginStrategy other("Not here");
    EXPECT_EQ(EndOf(AccessTokenCoordinator(store, tokens, other).GetToken()), "no: Not here");
    EXPECT_TRUE(store.AccessToken());
}

TEST_F(SignInTest, AmazonIsAskedForATokenAfterItsUser) {
    struct Kit : AmazonAuthorization {
        void Authorize(const QStringList&, Listener listener) override { listener.OnSuccess({}); }
        void GetToken(const QStringList&, Listener listener) override { listener.OnSuccess(Token); }
        QString Token;
    } kit;
    LoginWithAmazonAuthManager amazon(kit);
    QStringList heard;
    QObject::connect(&amazon, &LoginWithAmazonAuthManager::loginOnSuccess, [&] { heard += "in"; });
    QObject::connect(&amazon, &LoginWithAmazonAuthManager::getTokenOnSuccess, [&](const QString& t) { heard += t; });
    QObject::connect(&amazon, &LoginWithAmazonAuthManager::getTokenOnFailure, [&] { heard += "none"; });
    // Nobody is authorized yet, so this call passes without a signal, as does the one after
    // Logout. Between them come "in", "none" while the kit's token is still null, and "token".
    amazon.GetToken();
    amazon.Authorize();
    amazon.GetToken();
    kit.Token = "token";
    amazon.GetToken();
    amazon.Logout();
    amazon.GetToken();
    EXPECT_EQ(heard, (QStringList{"in", "none", "token"}));
}

TEST_F(SignInTest, ProblemsAreRead) {
    ApiClient accounts;
    // The web answers within the call, so problem is filled before it is returned. It would stay
    // empty if the call did not fail.
    const auto problemOf = [&](const WebReply& reply) {
        web.Reply = reply;
        ProblemDetails problem;
        accounts.Call<RegisterAccountReply>(RegisterAccountCommand()).Fail([&](const auto& result) {
            problem = result.Problem;
        });
        return problem;
    };
    const ProblemDetails taken =
        problemOf({400, R"({"title":"Taken","type":"about:blank","status":400})", "Status Code: 400"});
    EXPECT_EQ(taken.Title, "Taken");
    EXPECT_EQ(taken.Status, 400);
    EXPECT_EQ(taken.Extensions["type"], "about:blank");
    // A 500 without words, no connection, and a 200 that is no JSON: none tells what the platform
    // decided, so all three get the sentence that a sign-in would give.
    const WebReply undecided[]{{500, "", "Status Code: 500"}, {.Error = "ConnectionRefusedError"}, {200, "<html>"}};
    for (const WebReply& reply : undecided)
        EXPECT_EQ(problemOf(reply).Title, TokenDownloader::Unreachable().toStdString());
}

}  // namespace
}  // namespace ulvar
