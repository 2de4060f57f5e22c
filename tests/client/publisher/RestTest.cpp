/*
 * Drives the publisher's REST calls against a server in the same process and checks three things:
 * the request that arrived, the way the promise ended and what the log kept. The RestTest cases
 * script the server by putting functions into its Routes, send through RestClient or the room's
 * Gate, and let EndOf run the frame loop until the promise ends. They then look at server.Requests
 * and Db::RecentEntries, both of which grow in order, so a test reads the latest entry before it
 * asks for anything else. The record and cipher tests need no server: they parse literal replies,
 * build requests that must be refused, and encrypt literal texts.
 */
#include "publisher/core/StringCipher.h"
#include "publisher/rest/Accounts.h"
#include "publisher/rest/GameData.h"
#include "publisher/rest/Partners.h"
#include "publisher/rest/Search.h"
#include "publisher/rest/Showcase.h"
#include "tests/client/publisher/PublisherTest.h"
#include "tests/publisher/EveryCall.h"

#include <QTemporaryDir>
#include <clocale>
#include <fstream>

namespace ulvar {
namespace {

class RestTest : public PublisherTest {
protected:
    // The base has already registered mira when this body runs, so joe is the second account on
    // the server.
    RestTest() { server.Register("joe@example.org", "old joe", "s3cret"); }
};

// Signing in comes first, because the token read here is the one that all the sample calls must
// carry. Each call has to end before the next is sent, otherwise Requests.back() could belong to
// another one.
TEST_F(RestTest, EveryRequestLooksAsTheServiceExpectsIt) {
    ASSERT_EQ(EndOf(room->Gate.SignIn("mira_k", "s3cret")), "done");
    const std::string personsToken = room->Gate.AccessToken(TokenKind::Private);
    const std::vector<SampleCall> calls = EveryCall(1001, 1002);
    EXPECT_EQ(calls.size(), 55u);
    for (const SampleCall& call : calls) {
        const Promise<> end = call.Send();
        ASSERT_TRUE(Wait([&] { return end.IsFulfilled(); }));
        const WebCall& sent = server.Requests.back();
        // Rebuilds the request in the form of Expected: verb, kind, path, then "?query" and the
        // body if there are any. The word private or public is taken from Expected itself, so this
        // comparison says nothing about the token; the Bearer check below does.
        QString line = sent.Verb + (call.Expected.contains(" private ") ? " private " : " public ") + sent.Path;
        if (!sent.Query.isEmpty()) line += '?' + sent.Query;
        if (!sent.Body.isEmpty()) line += ' ' + sent.Body;
        EXPECT_EQ(line.toStdString(), call.Expected.toStdString());
        EXPECT_TRUE(end.IsResolved()) << line.toStdString();

        // Once somebody is signed in, public calls go out with that person's token as well.
        EXPECT_EQ(sent.Bearer(), personsToken.c_str());
        EXPECT_TRUE(sent.Headers["authorization"].startsWith("bearer "));
        EXPECT_TRUE(sent.Headers["user-agent"].startsWith("Ulvar/"));
        // Every verb but GET must announce JSON, even if its body is empty. For GET both headers
        // have to be missing or empty.
        const bool hasBody = sent.Verb != "GET";
        EXPECT_EQ(sent.Headers["content-type"], hasBody ? "application/json; charset=UTF-8" : "");
        EXPECT_EQ(sent.Headers.value("cache-control"), hasBody ? "no-cache" : "");
    }
}

TEST_F(RestTest, PagesLeadToTheirNeighboursOnTheSameServer) {
    const auto numbersOf = [](const auto& reply) {
        std::string numbers;
        for (const auto& achievement : reply.Value.Elements) numbers += std::to_string(achievement.id) + ' ';
        return numbers;
    };
    // Holds the latest page, since each step starts from the links of the one before. With 50
    // achievements and 20 to a page, the pages begin at 1, 21 and 41, and the last holds 10 and
    // has no Next.
    rest::RestReply<rest::Page<rest::Achievement>> page;
    const auto open = [&](const auto& promise) {
        EXPECT_EQ(EndOf(promise), "done");
        promise.Done([&](const auto& reply) { page = reply; });
    };
    open(RestClient::Instance().Send(rest::GetAchievementList("ulvar", 0, 20)));
    EXPECT_EQ(page.Value.TotalElement, 50);
    EXPECT_FALSE(page.Prev);
    open(page.Next());
    EXPECT_EQ(numbersOf(page).substr(0, 6), "21 22 ");
    open(page.Next());
    EXPECT_FALSE(page.Next);
    EXPECT_EQ(page.Value.Elements.size(), 10u);
    open(page.First());
    EXPECT_EQ(page.Value.Elements.front().id, 1);

    // A list may say what it wants: the token goes nowhere else.
    const quint16 elsewhere = PublisherServer().Host().section(':', 1).toUShort();
    // Three ways to leave the server: its own port and path under another spelling of the host,
    // the port of a second server that is already gone, and a local file. All must be refused, so
    // a link that merely resembles the right address is not followed.
    for (const QString& link :
         {"http://127.0.0.1:" + server.Host().section(':', 1) + "/main/v1/users",
          "http://localhost:" + QString::number(elsewhere) + "/", QString("file:///etc/hostname")}) {
        server.Routes["/main/v1/users"] = [=](const WebCall&) {
            return WebAnswer{.Body = R"({"data":{"total":9,"users":[],"_links":{"next":")" + link.toUtf8() + "\"}}}"};
        };
        // The reply can be seen only inside the callback, so its Next is kept here to be called
        // afterwards.
        std::function<Promise<rest::RestReply<rest::Page<rest::UserSearchResult>>>()> next;
        const auto search = RestClient::Instance().Send(rest::SearchByEmail("mira@example.org", rest::None));
        ASSERT_EQ(EndOf(search), "done");
        search.Done([&](const auto& reply) { next = reply.Next; });
        // The count is taken after the search itself, so an unchanged count proves that the link
        // was refused before anything was sent. The status -1 stands for an error that came from
        // no HTTP answer.
        const std::size_t before = server.Requests.size();
        EXPECT_EQ(EndOf(next()), "Foreign address -1");
        EXPECT_EQ(server.Requests.size(), before);
    }
}

// The reply repeats the password on purpose. The log may give the size of a result, but not its
// text: the body above is 51 bytes long, hence "51 bytes".
TEST_F(RestTest, TheLogTellsOfARequestWithoutItsSecrets) {
    server.Routes["/main/v2/user"] = [](const WebCall&) {
        return WebAnswer{.Body = R"({"data":{"user_id":7,"hint":"s3cret is too short"}})"};
    };
    const auto signUp = rest::UserSignUp("mira_k", "s3cret", "mira@example.org", false);
    EXPECT_EQ(EndOf(RestClient::Instance().Send(signUp)), "done");
    const std::vector<ConsoleLogEntry> log = Db::RecentEntries();
    const std::string request = R"({"method":"POST",)";
    const std::string url = R"("url":"http://)" + server.Host().toStdString() + R"(/main/v2/user"})";
    // A call leaves two entries, one on sending and one on the answer, so the sending is the last
    // but one. Of the four sign-up arguments only the newsletter flag may show.
    EXPECT_EQ(log[log.size() - 2].Condition, "[Info][Endpoint.User.SignUp.sender] Sending Request " + request +
                                                 R"("parameters":{"newsletter":false},)" + url);
    EXPECT_EQ(log.back().Condition, "[Info][Endpoint.User.SignUp.receiver] Request Success {\"http_status\":\"200\"," +
                                        request.substr(1) +
                                        R"("result":"51 bytes",)" + url);

    // An e-mail address that is searched for travels in the query. The quote straight after the
    // path shows that the logged URL ends before it.
    EXPECT_EQ(EndOf(RestClient::Instance().Send(rest::SearchByEmail("mira@example.org", rest::None))), "done");
    EXPECT_NE(Db::RecentEntries().back().Condition.find("/main/v1/users\""), std::string::npos);
}

// A service may quote the login and password back in its error text. Both must be masked in the
// log, whether the request was sent through RestClient or by the Gate during sign-in, while the
// caller still gets the plain error code and status.
TEST_F(RestTest, TheLogHoldsNoPasswordThatAnErrorRepeats) {
    const auto refuse = [](const WebCall&) {
        return WebAnswer{.Status = 400,
                         .Body = R"({"error":"invalid","error_description":"Who is mira_k with s3cret?"})"};
    };
    const auto isLogged = [] {
        return Db::RecentEntries().back().Condition.find("Who is *** with ***?") != std::string::npos;
    };
    server.Routes["/main/v2/user"] = refuse;
    const auto signUp = rest::UserSignUp("mira_k", "s3cret", "mira@example.org", false);
    EXPECT_EQ(EndOf(RestClient::Instance().Send(signUp)), "invalid 400");
    EXPECT_TRUE(isLogged());
    server.Routes["/main/v2/oauth/token"] = refuse;
    EXPECT_EQ(EndOf(room->Gate.SignIn("mira_k", "s3cret")), "invalid 400");
    EXPECT_TRUE(isLogged());
}

TEST_F(RestTest, EveryFailureReachesWhoeverAsked) {
    const auto ask = [&] { return EndOf(RestClient::Instance().Send(rest::RequestGames(rest::Channel::steam, "en"))); };
    ASSERT_EQ(ask(), "done");
    // How an answer becomes an error: the "error" of the body wins, and a "status" in the body
    // replaces the HTTP one, so 404 with 17 ends as "unknown 17". JSON or an empty body without an
    // error gives "Request Failure" if the status is a failure. What cannot be read is
    // "Undecodable reply", even with 200, and that includes an unknown word such as "late". An
    // empty list is a good answer.
    const struct {
        int Status;
        const char* Body;
        const char* End;
    } cases[]{{500, "{}", "Request Failure 500"},
              {503, "", "Request Failure 503"},
              {502, "<html>Bad gateway</html>", "Undecodable reply 502"},
              {200, "<html>Please sign in</html>", "Undecodable reply 200"},
              {200, "{}", "Undecodable reply 200"},
              {404, R"({"error":"unknown","status":17})", "unknown 17"},
              {409, R"({"error":"taken","error_description":"mira@example.org has an account"})", "taken 409"},
              {401, R"({"error":"invalid_token","error_details":"none"})", "invalid_token 401"},
              {200, R"({"data":{"products":[{"id":1,"status":"late"}]}})", "Undecodable reply 200"},
              {200, R"({"data":{"products":[]}})", "done"},
              {0, "", "No response -1"}};
    for (const auto& [status, body, end] : cases) {
        server.Routes["/main/v3/showcase/games/steam/en"] = [&, status, body](const WebCall&) {
            return WebAnswer{.Status = status, .Body = body};
        };
        EXPECT_EQ(ask(), end) << body;
        // The address is cut out of the logged description, so the opening quote stands directly
        // before " has an account".
        if (status == 409) {
            EXPECT_NE(Db::RecentEntries().back().Condition.find("\" has an account\""), std::string::npos);
        }
    }
    // One token was fetched for the first request and one after the 401, which made the client
    // drop the first. The other failures must leave the token alone.
    EXPECT_EQ(CountRequests("/main/v2/oauth/token"), 2) << "a refused token is good for nothing more";

    // The server now takes the request without answering. Running the loop one second past the
    // limit lets the client give up by itself, which ends like a lost connection.
    server.Faults.Silent = 1;
    const auto silent = RestClient::Instance().Send(rest::RequestGames(rest::Channel::steam, "en"));
    loop.RunFor(RestClient::SecondsOfRequest + 1);
    EXPECT_EQ(EndOf(silent), "No response -1");
    server.Faults.Silent = 0;
    // Without the scripted routes the server gives its usual answers again, which shows that no
    // failure leaves the client stuck.
    server.Routes.clear();
    EXPECT_EQ(ask(), "done");

    // The details of an error arrive as typed data beside its code, so a caller can tell which
    // awards were meant.
    ASSERT_EQ(EndOf(room->Gate.SignIn("mira_k", "s3cret")), "done");
    const auto removal = RestClient::Instance().Send(rest::RemoveAwards({{.tag = "cup9"}}));
    EXPECT_EQ(EndOf(removal), "not_owned 400");
    removal.Fail(
        [](const auto& reply) { EXPECT_EQ(reply.Error.Details->not_owned_awards, std::vector<std::string>{"cup9"}); });
}

// Nobody has signed in, so the request has to wait for a public token. Its owner goes during that
// wait; when the token comes, the request must be dropped and its promise stays open for good,
// neither resolved nor failed.
TEST_F(RestTest, NothingIsSentForSomebodyWhoHasGone) {
    auto owner = std::make_unique<QObject>();
    const auto reply = RestClient::Instance().Send(rest::RequestGames(rest::Channel::steam, "en"), owner.get());
    owner.reset();
    ASSERT_EQ(EndOf(room->Gate.GetAccessToken(TokenKind::Public)), "done");
    loop.RunFor(1);
    EXPECT_FALSE(reply.IsFulfilled());
    EXPECT_EQ(CountRequests("/main/v3"), 0);
}

TEST(PublisherRecordsTest, WordsAndTimesAreReadAsTheServiceWritesThem) {
    // Sums up the members that were read, so an absent one leaves no trace in the text. A reply
    // that throws JsonError gives "unreadable".
    const auto user = [](const std::string& members) {
        try {
            const rest::User read = rest::GetUserDetails(0).Read(R"({"data":{"user":{)" + members + "}}}");
            return (read.login_name ? "named " : "") + std::string(read.gender ? NameOf(*read.gender) : "") +
                   (read.join_date ? " joined " + read.join_date->ToString() : "") + (read.birthday ? " born" : "");
        } catch (const JsonError&) {
            return std::string("unreadable");
        }
    };
    // Empty strings count as absent for all three members; they are neither errors nor empty
    // values.
    EXPECT_EQ(user(R"("login_name":"","gender":"","join_date":"")"), "");
    EXPECT_EQ(user(R"("login_name":"mira","gender":"MALE","join_date":"2015-03-04 12:33:11")"),
              "named MALE joined 2015-03-04T12:33:11");
    // The same instant in three spellings: 06:05:06 less two hours and 23:05:06 of the day before
    // plus five hours are both 04:05:06. The offset may lack its colon, and a space may stand for
    // the "T".
    for (const char* moment : {"2019-02-03T04:05:06+0000", "2019-02-03T06:05:06+0200", "2019-02-02 23:05:06-0500"}) {
        const std::optional<DateTime> read = rest::ReadMoment(moment);
        ASSERT_TRUE(read) << moment;
        EXPECT_EQ(read->Ticks, rest::ReadMoment("2019-02-03T04:05:06+00:00")->Ticks) << moment;
    }
    EXPECT_EQ(user(R"("gender":"male")"), "unreadable");
    EXPECT_EQ(user(R"("join_date":"yesterday")"), "unreadable");
    // A bad birthday is passed over, unlike a bad join date, which spoils the whole record.
    EXPECT_EQ(user(R"("birthday":"yesterday")"), "");

    // Whoever is found has a time, or the answer is none.
    const auto find = [](const char* time) {
        return rest::SearchByPartner(1, "a", 0).Read(R"({"data":{"users":[{"boardgames":[{"registered_date":)" +
                                                     std::string(time) + "}]}]}}");
    };
    EXPECT_NO_THROW(find("null"));
    EXPECT_THROW(find("\"\""), JsonError);

    const auto achievement =
        rest::GetAchievementById("ulvar", 1).Read(R"({"data":{"achievement":{"status":"ACTIVE","unicity":"first"}}})");
    EXPECT_EQ(achievement.status, rest::AchievementStatus::Active);
    EXPECT_FALSE(achievement.type);

    // Leaderboards are equal if they hold the same players: neither the order nor the repeated {2,
    // 2} matters, but the additional {3, 3} does.
    rest::GameLeaderboard board{.players = {{1, 1}, {2, 2}}};
    rest::GameLeaderboard turned{.players = {{2, 2}, {1, 1}, {2, 2}}};
    EXPECT_EQ(board, turned);
    turned.players.push_back({3, 3});
    EXPECT_FALSE(board == turned);
}

TEST(PublisherRecordsTest, WordsAreTheSameInEachCountry) {
    // A country like Turkey, where "i" is no small "I". Few systems know Turkey itself.
    const QTemporaryDir countries;
    // Builds a small locale in which the capital "I" becomes "j" in lower case. Code that lowered
    // "ACTIVE" by the locale would get "actjve" and recognise no status.
    const std::string folder = countries.path().toStdString();
    std::ofstream(folder + "/codes") << "CHARMAP\n<U0000>..<U007F> \\x00\nEND CHARMAP\n";
    std::ofstream(folder + "/letters") << "LC_CTYPE\nupper <U0049>\nlower <U006A>\ntolower (<U0049>,<U006A>)\n"
                                       << "END LC_CTYPE\n";
    // localedef may warn about so sparse a locale and still write it because of -c. Its exit code
    // is therefore ignored, and the setlocale below decides whether it worked.
    [[maybe_unused]] const int warnings =
        std::system(("cd " + folder + " && localedef -c -f ./codes -i ./letters ./xx 2>/dev/null").c_str());
    // Copied into a string, because a later setlocale may overwrite the text behind the returned
    // pointer.
    const std::string usual = std::setlocale(LC_CTYPE, nullptr);
    qputenv("LOCPATH", countries.path().toUtf8());
    ASSERT_TRUE(std::setlocale(LC_CTYPE, "xx"));
    const auto achievement =
        rest::GetAchievementById("ulvar", 1).Read(R"({"data":{"achievement":{"status":"ACTIVE"}}})");
    std::setlocale(LC_CTYPE, usual.c_str());
    qunsetenv("LOCPATH");
    EXPECT_EQ(achievement.status, rest::AchievementStatus::Active);
}

TEST(PublisherRecordsTest, WhatTheServiceWouldRefuseIsNotSent) {
    // One byte over the limit of 32.
    const std::string longKey(33, 'k');
    const struct {
        std::function<void()> Make;
        const char* Problem;
    } cases[]{
        {[] { rest::RequestGames(rest::Channel::steam, ""); }, "'lang' argument cannot be null or empty"},
        {[] { rest::AddAwards({}); }, "at least contain one item"},
        {[] {
             rest::AddAwards({{.id = 1}, {}});
         },
         "neither an Id nor a Tag"},
        {[] { rest::GetAwards(1, "", {}, 0, 0, 0); }, "can not be empty if specified"},
        {[&] {
             rest::SetGameData("ulvar", {{QString::fromStdString(longKey), ""}});
         },
         "longer than 32 bytes"},
        {[] { rest::UserSignUp("mira", "", "", true); }, "'email' must not be null or empty"},
        {[] {
             rest::SearchByLogin({"mira", "abc", "a@bcd"}, 0, 0, 0);
         },
         "4 characters long minimum"},
        {[] { rest::SearchByLogin("mira.k", 0, 0, 0); }, "from the following set : ()#|@^*%"},
        {[] { rest::SearchLoginsStartingWith("a%", 0, 0, 0); }, "from the following set"},
        {[] { rest::PublishScore("ulvar", "best", {}); }, "A score must be specified"},
        {[] { rest::ChangeOnlineFeatures({}, {}); }, "both cannot be omitted"},
    };
    // Building the request must already throw, before there is anything to send. ADD_FAILURE is
    // reached only if nothing was thrown, and an exception of another type fails the test too.
    for (const auto& [make, problem] : cases) {
        try {
            make();
            ADD_FAILURE() << problem;
        } catch (const std::invalid_argument& error) {
            EXPECT_NE(std::string(error.what()).find(problem), std::string::npos) << error.what();
        }
    }
    // Validate collects its findings in a list, where the builders above throw.
    rest::User user;
    user.login_name = "a@bc";
    user.name = std::string(81, 'n');
    EXPECT_EQ(rest::Validate(user).size(), 3u);

    // Quoted names with spaces and addresses in brackets are valid. Doubled dots, a dot just
    // before the "@" and a domain without a dot are not.
    for (const char* email : {"mira@x.org", "mira@studio.company", "\"mira k\"@example.org", "m.k@[127.0.0.1]"})
        EXPECT_TRUE(rest::IsValidEmail(email)) << email;
    for (const char* email : {"", "mira.b", "mira..k@example.org", "mira.@example.org", "mira@", "mira@x"})
        EXPECT_FALSE(rest::IsValidEmail(email)) << email;
}

TEST(StringCipherTest, AgreesWithOthersAndKeepsSecrets) {
    const QByteArray zero(32, '\0');
    // Fixed results pin the algorithm down: a change that still decrypts its own output would go
    // unnoticed by the round trips below.
    EXPECT_EQ(StringCipher::EncryptBlock(zero, zero).toHex(),
              "c6227e7740b7e53b5cb77865278eab0726f62366d9aabad908936123a1fc8af3");

    QByteArray counting;
    for (char byte = 0; byte < 64; byte++) counting += byte;
    // With both 32-byte values given, the result is repeatable. Its 128 Base64 characters are 96
    // bytes, 64 in front and one block of 32 for the short text, so the bytes compared next are
    // the start of the encrypted block.
    const QString secret = StringCipher::Encrypt("secret", "ulvarulvarulvar", counting.first(32), counting.last(32));
    EXPECT_EQ(secret.size(), 128);
    EXPECT_EQ(QByteArray::fromBase64(secret.toLatin1()).mid(64, 8).toHex(), "d0893e3d10c353fa");

    for (const QString& text : {QString(), QString("Mira's key §"), QString(32, 'x')}) {
        const QString cipherText = StringCipher::Encrypt(text, "pass");
        // A text of exactly 32 bytes takes a second block for its padding: 64 + 64 = 128 bytes,
        // which are 172 characters in Base64.
        EXPECT_EQ(cipherText.size(), text.size() < 32 ? 128 : 172);
        EXPECT_NE(cipherText, StringCipher::Encrypt(text, "pass"));
        EXPECT_EQ(StringCipher::Decrypt(cipherText, "pass"), text);
        // A wrong password need not be noticed, as the padding may look right by chance. All that
        // is certain is that the text does not come back.
        EXPECT_NE(StringCipher::Decrypt(cipherText, "Pass"), text);
    }
    // Too short or no Base64 at all. The last is cut to 64 characters, 48 bytes, which is less
    // than the 64 that stand before the first block.
    for (const QString& text : {QString("made-up"), QString("§"), secret.left(64)})
        EXPECT_FALSE(StringCipher::Decrypt(text, "pass"));
}

}  // namespace
}  // namespace ulvar
