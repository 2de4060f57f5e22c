/*
 * Walks AccountFlow through signing in, signing up, resetting a password and leaving half-way,
 * against the fixture's server, whose routes, faults and token lifetime the tests set. A test
 * calls the flow as the pages would, then reads Step() or Problem(), which first wait until the
 * flow is no longer busy. Login() hands out a promise that resolves on signing in and is rejected
 * when people leave or merely sign up. Faults and routes stay in force until a test resets them,
 * so their order among the calls matters.
 */
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "tests/client/publisher/PublisherTest.h"

namespace ulvar {
namespace {

using enum AccountFlow::Step;

class AccountFlowTest : public PublisherTest {
protected:
    // Looks the flow up anew at each call, because a test may rebuild the room; a kept reference
    // would then point into the destroyed one.
    AccountFlow& Flow() { return room->Account; }
    /// Lets the service answer.
    void Settle() {
        EXPECT_TRUE(Wait([&] { return !Flow().IsBusy(); }));
    }
    /// The problem that people read, by its term.
    std::string Problem() {
        // Compares translations, so the tests hold in whatever language is loaded: the text of
        // "Publisher/NobodyFound" comes back as "NobodyFound". A text that matches no term, such
        // as a message from the service, is returned whole, and no problem gives "".
        Settle();
        for (const QString& term : TermsOf("Publisher"))
            if (Translate(term) == Flow().Problem()) return term.section('/', 1).toStdString();
        return Flow().Problem().toStdString();
    }
    AccountFlow::Step Step() {
        Settle();
        return Flow().CurrentStep();
    }
};

TEST_F(AccountFlowTest, LeadsPeopleToTheirAccount) {
    const Promise<QString> login = Flow().Login();
    EXPECT_EQ(Step(), DoYouHaveAnAccount);
    // A second Login() while the first is open must not displace it: the first promise is the one
    // expected to resolve below.
    Flow().Login();
    Flow().answer(true);

    for (const char* nobody : {"", "abc", "mira.b", "nobody", "nobody@example.org"}) {
        Flow().search(nobody);
        EXPECT_EQ(Problem(), "NobodyFound") << nobody;
        EXPECT_EQ(Step(), SearchLoginOrEmail);
    }
    Flow().search("mira@example.org");
    EXPECT_EQ(Step(), EnterPassword);
    // The search was by email, yet Person() gives the login name from the service's answer.
    EXPECT_EQ(Flow().Person(), "mira_k");

    Flow().enterPassword("wrong");
    EXPECT_EQ(Problem(), "The login name or the password is wrong.");
    QString email;
    server.OnEmail = [&](const QString& address, const QString&) { email = address; };
    Flow().resetPassword();
    EXPECT_EQ(Step(), PasswordReset);
    EXPECT_EQ(email, "mira@example.org");
    Flow().back();
    Flow().enterPassword(mira.Password);
    EXPECT_EQ(Step(), Logged);
    EXPECT_TRUE(login.IsResolved());
    Flow().back();
    EXPECT_EQ(Step(), Closed);

    // The next start knows them, without a question.
    room.reset();
    // The new room shares nothing with the old one in memory, so Resume() has to find the sign-in
    // in what was kept outside it.
    room.emplace();
    const Promise<QString> next = Flow().Resume();
    ASSERT_TRUE(Wait([&] { return next.IsResolved(); }));
    EXPECT_TRUE(Flow().IsSignedIn());
    EXPECT_EQ(Flow().Person(), "mira_k");
    Flow().logout();
    EXPECT_FALSE(Flow().IsSignedIn());
    EXPECT_EQ(Flow().Person(), "");
    // Checked without waiting: with nobody remembered, the promise is already rejected on return,
    // and no question is opened.
    EXPECT_TRUE(Flow().Resume().IsRejected());
    EXPECT_EQ(Step(), Closed);
}

TEST_F(AccountFlowTest, MakesNewAccounts) {
    const Promise<QString> login = Flow().Login();
    Flow().answer(false);
    Flow().enterEmail("nonsense");
    EXPECT_EQ(Problem(), "InvalidEmail");
    Flow().enterEmail("mira@example.org");
    // An email that already has an account leads from the sign-up to the password page, with the
    // address kept as the typed name.
    EXPECT_EQ(Step(), EnterPassword);
    EXPECT_EQ(Flow().TypedName(), "mira@example.org");
    Flow().back();
    Flow().back();
    Flow().answer(false);
    Flow().enterEmail("joe@studio.company");
    EXPECT_EQ(Step(), ChooseLoginName);

    // Only the name that stands there is judged, however late the answer about another.
    server.Routes["/main/v1/users"] = [](const WebCall& call) {
        // The answer about mira_k takes 100 ms and the one about joe_k none, so the older question
        // would be answered last.
        const bool isTaken = call.Query.contains("mira_k");
        return WebAnswer{.Body = isTaken ? R"({"data":{"users":[{"user_id":1001}]}})" : R"({"data":{"users":[]}})",
                         .Milliseconds = isTaken ? 100 : 0};
    };
    Flow().checkName("mira_k");
    Flow().checkName("joe_k");
    Settle();
    EXPECT_TRUE(Flow().NameIsFree());
    // Outlasts the 100 ms above; a late "taken" that was wrongly applied would show as NameTaken
    // by now.
    QTest::qWait(150);
    EXPECT_EQ(Problem(), "");
    server.Routes.clear();
    Flow().checkName("mira_k");
    EXPECT_EQ(Problem(), "NameTaken");
    EXPECT_FALSE(Flow().NameIsFree());
    for (const char* name : {"joe.k", "joek"}) {
        Flow().checkName(name);
        EXPECT_EQ(Problem(), "InvalidLoginName");
        // Typing elsewhere clears passing problems, but a verdict on the name stands as long as
        // the name does.
        Flow().forgetProblem();
        EXPECT_EQ(Problem(), "InvalidLoginName") << "the password is being typed";
    }

    // A check that fails leaves the decision to the sign-up.
    server.Faults.RefusesWith = 500;
    Flow().checkName("joe_k");
    EXPECT_EQ(Problem(), "Trouble");
    // NameIsFree() therefore means "not known to be taken", not "confirmed as free".
    EXPECT_TRUE(Flow().NameIsFree());
    server.Faults.RefusesWith = 0;

    Flow().signUp("joe_k", "s3cret", true);
    EXPECT_EQ(Step(), SignedUp);
    // Signing up does not sign anybody in, so whoever waits for the login is turned down and has
    // to call Login() again.
    EXPECT_TRUE(login.IsRejected());
    Flow().back();

    // The next one starts with the question again.
    const Promise<QString> next = Flow().Login();
    EXPECT_EQ(Step(), DoYouHaveAnAccount);
    Flow().answer(true);
    Flow().search("joe_k");
    EXPECT_EQ(Step(), EnterPassword);
    Flow().enterPassword("s3cret");
    EXPECT_EQ(Step(), Logged);
    EXPECT_TRUE(next.IsResolved());
    Flow().logout();

    // Whoever goes back while the answer is awaited is told of the account all the same.
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { Said = text; }
        QString Said;
    } notices;
    Flow().Login();
    Flow().answer(false);
    Flow().enterEmail("ann@studio.company");
    EXPECT_EQ(Step(), ChooseLoginName);
    // No Settle() here: back() has to come before the answer, which leaves the notification as the
    // way to tell people.
    Flow().signUp("ann_k", "s3cret", true);
    Flow().back();
    EXPECT_TRUE(Wait([&] { return notices.Said == Translate("Publisher/SignedUp"); }));
}

TEST_F(AccountFlowTest, CanAlwaysBeLeftAndTriedAgain) {
    for (int attempt = 0; attempt < 2; attempt++) {
        const Promise<QString> login = Flow().Login();
        EXPECT_EQ(Step(), DoYouHaveAnAccount);
        Flow().back();
        EXPECT_TRUE(login.IsRejected());
        EXPECT_EQ(Step(), Closed);
    }

    // The order matters: each action starts from the step where the one before it ended, beginning
    // at SearchLoginOrEmail.
    const struct {
        AccountFlow::Step Reached;
        std::function<void()> Act;
    } steps[]{{EnterPassword, [&] { Flow().search("mira_k"); }},
              {PasswordReset, [&] { Flow().resetPassword(); }},
              {Logged, [&] { Flow().enterPassword(mira.Password); }}};
    Flow().Login();
    Flow().answer(true);
    for (const auto& [reached, act] : steps) {
        // Refusal, nonsense and silence in turn must show a problem and keep this step, so that
        // the same action succeeds once the service recovers.
        const AccountFlow::Step before = Step();
        server.Faults.RefusesWith = 500;
        act();
        EXPECT_EQ(Problem(), "Trouble");
        server.Faults.RefusesWith = 0;
        server.TalksNonsense = 1;
        act();
        EXPECT_EQ(Problem(), "Trouble");
        server.TalksNonsense = 0;
        server.Faults.Silent = 1;
        act();
        // Leaves time for two requests to run out one after the other, plus a second.
        loop.RunFor(2 * RestClient::SecondsOfRequest + 1);
        EXPECT_EQ(Problem(), "NoAnswer");
        server.Faults.Silent = 0;
        EXPECT_EQ(Step(), before);
        act();
        EXPECT_EQ(Step(), reached);
        // Returns to the password page, which the last action needs.
        if (reached == PasswordReset) Flow().back();
    }

    // Whoever goes back while an answer is on its way stays signed out.
    Flow().logout();
    // The delay of 50 ms keeps the answer on its way long enough for back() to overtake it.
    server.Routes["/main/v1/user/me"] = [](const WebCall&) { return WebAnswer{.Body = "{}", .Milliseconds = 50}; };
    Flow().Login();
    Flow().answer(true);
    // Entering a password makes both requests, first for the token and then for the person, so
    // going back is tried during each.
    for (const char* request : {"/main/v2/oauth", "/main/v1/user/me"}) {
        Flow().search("mira_k");
        Settle();
        // Earlier sign-ins have already made these requests, so the wait needs a count that goes
        // beyond them.
        const int before = CountRequests(request);
        Flow().enterPassword(mira.Password);
        ASSERT_TRUE(Wait([&] { return CountRequests(request) > before; }));
        Flow().back();
        QTest::qWait(100);
        EXPECT_FALSE(Flow().IsSignedIn()) << request;
        EXPECT_FALSE(room->Gate.RemembersSomebody()) << request;
        EXPECT_EQ(Step(), SearchLoginOrEmail);
    }
}

TEST_F(AccountFlowTest, AsksNobodyWhoHasLeftThePage) {
    server.SecondsOfToken = 60;
    Flow().Login();
    Flow().answer(true);
    Flow().search("mira_k");
    Settle();
    Flow().enterPassword(mira.Password);
    EXPECT_EQ(Step(), Logged);
    Flow().back();
    loop.RunFor(61);
    server.Faults.Silent = 1;
    // The token of 60 seconds ran out after 61, so Login() has to ask the silent service first. If
    // the page is left meanwhile, no question may appear; the second round shows that it does
    // appear when people stay.
    for (const bool leaves : {true, false}) {
        room->Games.Panel()->Enter();
        room->Games.Open();
        Flow().Login();
        if (leaves) room->Games.Panel()->Exit();
        loop.RunFor(RestClient::SecondsOfRequest + 1);
        EXPECT_EQ(Flow().CurrentStep(), leaves ? Closed : DoYouHaveAnAccount);
    }
    room->Games.Panel()->Exit();
    EXPECT_EQ(Flow().CurrentStep(), Closed);
}

TEST_F(AccountFlowTest, GoingBackSignsNobodyOut) {
    server.Register("joe@example.org", "joe_k", "s3cret");
    server.SecondsOfToken = 60;
    // Expects the question to be open and returns with the password request still under way. Both
    // accounts are entered with the same password, so mira's has to be "s3cret" too.
    const auto enter = [&](const char* name) {
        Flow().answer(true);
        Flow().search(name);
        Settle();
        Flow().enterPassword("s3cret");
    };
    Flow().Login();
    enter("mira_k");
    EXPECT_EQ(Step(), Logged);

    // While the service renews the sign-in
    loop.RunFor(61);
    // The token has expired, so this starts a renewal, and back() then closes the page without
    // cancelling it.
    const auto renewed = room->Gate.GetAccessToken(TokenKind::Private);
    Flow().back();
    EXPECT_EQ(EndOf(renewed), "done");
    EXPECT_EQ(Flow().Person(), "mira_k");

    // Or while it looks up somebody else, who was asked for when it did not answer
    loop.RunFor(61);
    server.Faults.Silent = 1;
    const Promise<QString> login = Flow().Login();
    // The renewal runs out of time, so the flow asks its question although mira_k is still
    // remembered.
    loop.RunFor(RestClient::SecondsOfRequest + 1);
    server.Faults.Silent = 0;
    server.Routes["/main/v1/user/me"] = [](const WebCall&) { return WebAnswer{.Body = "{}", .Milliseconds = 50}; };
    const int before = CountRequests("/main/v1/user/me");
    enter("joe_k");
    ASSERT_TRUE(Wait([&] { return CountRequests("/main/v1/user/me") > before; }));
    // Three steps lead out: from the password to the search, to the question, to closed.
    for (int steps = 0; steps < 3; steps++) Flow().back();
    EXPECT_TRUE(login.IsRejected());
    QTest::qWait(100);
    EXPECT_EQ(Flow().Person(), "mira_k");
    // Brings back the server's own answers, so that the renewal below proves mira_k's sign-in
    // still works after the abandoned one of joe_k.
    server.Routes.clear();
    EXPECT_EQ(EndOf(room->Gate.GetAccessToken(TokenKind::Private)), "done");
    EXPECT_EQ(Flow().Person(), "mira_k");
}

}  // namespace
}  // namespace ulvar
