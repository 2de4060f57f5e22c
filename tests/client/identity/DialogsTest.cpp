#include "client/core/Texts.h"
#include "client/foundation/dialogs/LoadingBlockerManager.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/stage/Modal.h"
#include "tests/client/identity/IdentityTest.h"
#include "tests/client/support/PlatformStandIn.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QTest>

namespace ulvar {
namespace {

class IdentityDialogsTest : public IdentityTestOf<ScreenTest> {
protected:
    IdentityDialogsTest() {
        scene.Window().resize(1920, 1080);
        for (const ScenePart& part : room.Parts()) scene.Add(part);
        loop.RunFrame();
    }
    // Sets the whole text at once, whatever has the focus. Use TypeByKeys where it matters which
    // field the keys reach and whether they replace or append.
    void Type(const char* field, const char* text) { Find(field)->setProperty("text", text); }
    // The keys go to the window and so to whatever has the focus there. "\t" arrives as Tab and
    // "\r" as Return.
    void TypeByKeys(const std::string& text) {
        for (const char letter : text) QTest::keyClick(&scene.Window(), letter);
    }
    /// The platform refuses the sign-in of a device, and "Sign in" opens.
    Promise<QString> AskAnew() {
        web.Reply = {401, "", "Status Code: 401"};
        room.Store.SaveToken({.RefreshToken = "refresh-me", .HalvexId = {7, 9}});
        const Promise<QString> token = room.Identity.AccessToken();
        loop.RunFor(1);
        return token;
    }
    /// Both arrangements, to look at.
    void SavePictures(const QString& name) {
        loop.RunFor(0.5);
        SavePicture(name);
        scene.Theme().setProperty("compact", true);
        scene.Window().resize(1280, 720);
        SavePicture(name + "-mobile");
        // Theme and size go back to the wide arrangement, so that a test can go on clicking after
        // its pictures.
        scene.Theme().setProperty("compact", false);
        scene.Window().resize(1920, 1080);
    }

    // The room comes last, so these four are built before it and outlive it.
    ports::TransitionQueueManager transitions;
    InputTypeHelper input;
    FocusManager focus;
    Steering steering;
    IdentityRoom room;
};

TEST_F(IdentityDialogsTest, PeopleRegisterAndSignIn) {
    web.AnswersAtOnce = false;
    const Promise<QString> signedIn = room.Identity.RegisterOrLogin();
    SavePictures("sign-in");
    Click("Register");
    loop.RunFor(0.5);
    Type("Email", "mira@example.org");
    // Only the ending differs, .com instead of .org. That has to be enough to keep the request
    // from being sent.
    Type("Email2", "mira@example.com");
    Type("NewPassword", "s3cret");
    Type("NewPassword2", "s3cret");
    Click("SubmitRegistration");
    SavePictures("register");
    EXPECT_TRUE(web.Sent.empty()) << "the addresses differ";
    // No field is named here: the keys land where the refused submission has put the focus. They
    // must replace the wrong address, not lengthen it, or the next submission would be held back
    // as well.
    for (const char letter : std::string("mira@example.org")) QTest::keyClick(&scene.Window(), letter);
    EXPECT_FALSE(room.Registration.property("emailsDiffer").toBool()) << "they have corrected it";
    Click("SubmitRegistration");
    // Only the start is compared, so the rest of the id is left open.
    EXPECT_TRUE(web.Sent.at(0).Body.startsWith(
        R"({"Account":{"Email":"mira@example.org","Password":"s3cret","HalvexUserId":"00000000-0000-)"));
    // While the request is out, the address can't be changed.
    EXPECT_FALSE(Find("Email")->isEnabled());

    // What people hear of is what the platform has registered.
    web.Answer({200, R"({"Account":{"Email":"mira@platform.test"}})"});
    SavePictures("registered");
    Click("InfoOk");
    loop.RunFor(0.5);
    EXPECT_EQ(Find("UserName")->property("text"), "mira@platform.test");
    Type("Password", "s3cret");
    Click("SignIn");
    web.Answer(Token({7, 9}, 3600));
    EXPECT_TRUE(signedIn.IsResolved());
    EXPECT_TRUE(web.Sent.at(1).Body.contains("username=mira%40platform.test&password=s3cret"));
    loop.RunFor(0.5);
    EXPECT_FALSE(room.Credentials.Panel()->IsShown());
}

TEST_F(IdentityDialogsTest, WhatPeopleTypedStaysWhenNobodyAnswers) {
    web.AnswersAtOnce = false;
    const Promise<QString> signedIn = room.Identity.RegisterOrLogin();
    loop.RunFor(0.5);
    Type("UserName", "mira@example.org");
    Type("Password", "s3cret");
    Click("SignIn");
    loop.RunFor(0.5);
    web.Answer({.Error = "ConnectionRefusedError"});
    SavePictures("sign-in-unreachable");
    EXPECT_EQ(Find("SignInProblem")->property("text"), Translate("Account/Unreachable"));
    Click("SignIn");
    web.Answer(Token({7, 9}, 3600));
    // Nothing was typed between the two clicks, so equal bodies show that both name and password
    // outlasted the failure.
    EXPECT_EQ(web.Sent.at(1).Body, web.Sent.at(0).Body);
    EXPECT_TRUE(signedIn.IsResolved());
}

TEST_F(IdentityDialogsTest, TheNextPasswordIsHiddenHoweverSoonTheAnswerComes) {
    web.AnswersAtOnce = false;
    room.Identity.RegisterOrLogin();
    loop.RunFor(0.5);
    focus.GoTo(Find("UserName"));
    // Tab leads from the name to the password, and Return sends both. The refusal follows without
    // a single frame in between, which is the soonest it can come.
    TypeByKeys("mira@example.org\tsecret\r");
    web.Answer({400, R"({"error":"invalid_grant"})", "Status Code: 400"});
    loop.RunFor(1);
    // Again no field is named. The keys must reach the password and replace "secret" there; if
    // they went to the name or were appended, one of the two checks below would fail.
    TypeByKeys("s3cret");
    EXPECT_EQ(Find("UserName")->property("text"), "mira@example.org");
    EXPECT_EQ(Find("Password")->property("text"), "s3cret");
}

TEST_F(IdentityDialogsTest, TheQuestionForAPasswordClosesWhenNobodyNeedsItButNotUnderTheHands) {
    const Promise<QString> token = AskAnew();
    loop.RunFor(60);
    // AskAnew sends the first request and runs for 1 second. The 60 seconds here add one renewal
    // at about 30 and one at about 60.
    EXPECT_EQ(web.Sent.size(), 3u) << "one renewal each half a minute";
    web.Reply = Token({7, 9}, 3600);
    focus.GoTo(Find("UserName"));
    // Three pauses of 200 seconds make 600 in all, but never more than 200 since the last key. The
    // dialog must stay, although a renewal would succeed by now.
    for (const char* part : {"mira@", "example.org", "\ts3c"}) {
        TypeByKeys(part);
        loop.RunFor(200);
    }
    EXPECT_EQ(Find("UserName")->property("text"), "mira@example.org");
    EXPECT_EQ(Find("Password")->property("text"), "s3c");
    EXPECT_FALSE(token.IsFulfilled());
    // Now 400 seconds have passed since the last key. The question is withdrawn and the waiting
    // token is fulfilled by renewal instead.
    loop.RunFor(200);
    EXPECT_FALSE(room.Credentials.Panel()->IsShown());
    EXPECT_TRUE(token.IsResolved());
    AskAnew();
    // The half-typed "s3c" must not turn up in the next question.
    EXPECT_EQ(Find("Password")->property("text"), "");
}

TEST_F(IdentityDialogsTest, OnlyWhoeverIsThereIsAskedOverARefusedToken) {
    web.Reply = Token({7, 9}, 3600);
    room.Store.SaveToken({.RefreshToken = "refresh-me"});
    // Tells whether a refusal of the current token leads to the dialog within a second.
    const auto asksAfterRefusal = [this] {
        room.Identity.TokenRefused();
        room.Identity.AccessToken();
        loop.RunFor(1);
        return room.Credentials.Panel()->IsOpen();
    };
    room.Identity.AccessToken();
    for (int visit = 0; visit < 2; visit++) {
        // Only the first visit begins with a token whose renewal hasn't been tried. By the second
        // visit a renewed token has been refused already, so the first refusal asks at once.
        if (visit == 0) {
            EXPECT_FALSE(asksAfterRefusal()) << "the refresh token may still be good";
        }
        EXPECT_TRUE(asksAfterRefusal()) << "a fresh token is refused, too";
        // Longer than the half minute between renewals, so the question that nobody touched closes
        // by itself.
        loop.RunFor(35);
        for (int hour = 0; hour < 9; hour++) EXPECT_FALSE(asksAfterRefusal()) << "nobody has seen the last question";
        // Shift types nothing, but it shows that somebody is there. Without it the second visit
        // would stay as silent as the nine refusals before.
        Press(Qt::Key_Shift);
    }
}

TEST_F(IdentityDialogsTest, ALateRenewalChangesNothingThatTheUserHasDecidedMeanwhile) {
    const struct {
        const char* Meanwhile;
        std::function<void()> Happens;
        // The refresh token that must be in the store at the end, or none after signing out.
        // Cancelling only turns the question down, so there the renewed token still counts.
        std::optional<QString> Kept;
    } cases[]{{"signs out", [&] { room.Identity.Logout(); }, {}},
              {"cancels", [&] { Press(Qt::Key_Escape); }, "renewed"},
              {"signs in with another account", [&] { Click("SignIn"); }, "other"}};
    for (const bool isRenewalFirst : {true, false}) {
        for (const auto& [meanwhile, happens, kept] : cases) {
            SCOPED_TRACE(meanwhile);
            room.Credentials.AskAgain();
            web.AnswersAtOnce = true;
            AskAnew();
            // The first refusal had to come at once to open the dialog. The renewal after half a
            // minute is held back, so that the user can act while it is out.
            web.AnswersAtOnce = false;
            loop.RunFor(30);
            ASSERT_EQ(web.Waiting.size(), 1u);
            happens();
            // Answer serves the oldest request first. Taking the list out lets the test resolve
            // the requests in either order.
            const auto asked = std::exchange(web.Waiting, {});
            const auto renew = [&] { asked.front().Resolve(Token({7, 9}, 3600, "renewed")); };
            if (isRenewalFirst) renew();
            // A second request exists only if the user has signed in. In the first round the order
            // is renewal, sign-in, renewal again; in the second the renewal comes only after the
            // sign-in.
            if (asked.size() > 1) asked.back().Resolve(Token({8, 8}, 3600, "other"));
            renew();
            loop.RunFor(60);
            EXPECT_EQ(room.Store.RefreshToken(), kept);
            EXPECT_FALSE(room.Credentials.Panel()->IsShown());
        }
    }
}

TEST_F(IdentityDialogsTest, ANewAccountHasNothingOfTheAttemptBefore) {
    web.Reply = {400, R"({"error":"invalid_grant"})", "Status Code: 400"};
    room.Identity.RegisterOrLogin();
    loop.RunFor(0.5);
    Type("UserName", " mira@example.org ");
    Type("Password", " old ");
    Click("SignIn");
    loop.RunFor(0.5);
    // The spaces around the name are cut off, but those of the password belong to it and are sent
    // as %20.
    EXPECT_TRUE(web.Sent.at(0).Body.contains("username=mira%40example.org&password=%20old%20"));
    EXPECT_TRUE(Find("SignInProblem"));

    web.Reply = {200, R"({"Account":{"Email":"mira@example.org"}})"};
    Click("Register");
    loop.RunFor(0.5);
    for (const char* field : {"Email", "Email2"}) Type(field, "mira@example.org ");
    Click("SubmitRegistration");
    loop.RunFor(0.5);
    EXPECT_TRUE(web.Sent.at(1).Body.contains(R"("Email":"mira@example.org")"));
    Click("InfoOk");
    loop.RunFor(0.5);
    EXPECT_EQ(Find("Password")->property("text"), "");
    // Neither the old password nor the old complaint may greet the new account.
    EXPECT_EQ(room.Credentials.property("problem"), "");
}

TEST_F(IdentityDialogsTest, AControllerGoesOnInTheSignInAfterARegistration) {
    web.Reply = {400, R"({"title":"Taken"})", "Status Code: 400"};
    room.Identity.RegisterOrLogin();
    loop.RunFor(0.5);
    // The stick is moved for one frame and let go, so that the gamepad is in use before its first
    // button is pressed.
    input.Pad().Stick = {0, -1};
    loop.RunFrame();
    input.Pad().Stick = {};
    // Presses a button by gamepad and returns the name of what is selected a second later, which
    // is where a player without a mouse would go on.
    const auto press = [this](const char* button) {
        focus.GoTo(Find(button));
        input.Pad().Press(Gamepad::Button::A);
        loop.RunFor(1);
        return focus.GetCurrentSelected()->objectName().toStdString();
    };
    press("Register");
    for (const char* field : {"Email", "Email2", "NewPassword", "NewPassword2"}) Type(field, "mira");
    press("SubmitRegistration");
    // The registration was refused, so the sign-in starts at the name. After the successful one
    // below the name is known, and the selection is on the password.
    EXPECT_EQ(press("InfoOk"), "UserName");
    EXPECT_EQ(press("Register"), "Email");
    web.Reply = {200, R"({"Account":{"Email":"mira@example.org"}})"};
    press("SubmitRegistration");
    EXPECT_EQ(press("InfoOk"), "Password");

    // Made only now, so it can hear nothing but what follows from cancel().
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { Said = text; }
        QString Said;
    } notices;
    room.Credentials.cancel();
    EXPECT_EQ(notices.Said, "") << "the new account was told of already";
}

TEST_F(IdentityDialogsTest, ACancelledRegistrationSaysNothingMore) {
    web.AnswersAtOnce = false;
    room.Identity.RegisterOrLogin();
    loop.RunFor(0.5);
    Type("UserName", "mira@example.org");
    Click("Register");
    loop.RunFor(0.5);
    EXPECT_EQ(Find("Email")->property("text"), "mira@example.org") << "people have typed it already";
    Type("Email2", "mira@example.org");
    Click("SubmitRegistration");
    Click("CancelRegistration");
    loop.RunFor(0.5);
    EXPECT_EQ(Find("UserName")->property("text"), "mira@example.org");
    // The refusal reaches a registration that was cancelled while its request was out. It must not
    // open the info dialog over the sign-in.
    web.Answer({400, R"({"title":"Taken"})", "Status Code: 400"});
    loop.RunFor(0.5);
    EXPECT_FALSE(room.Info.Panel()->IsShown());
    Press(Qt::Key_Escape);
    loop.RunFor(0.5);
    EXPECT_FALSE(room.Credentials.Panel()->IsShown());
}

TEST_F(IdentityDialogsTest, WhatPeopleTypeWaitsForThemAndForNobodyElse) {
    const auto ask = [this] {
        room.Identity.RegisterOrLogin();
        loop.RunFor(0.5);
        return Find("UserName")->property("text").toString();
    };
    const auto seeRegistration = [this] {
        Click("Register");
        loop.RunFor(0.5);
        QStringList typed;
        for (const char* field : {"Email", "Email2", "NewPassword", "NewPassword2"})
            typed << Find(field)->property("text").toString();
        // Four fields are joined by three spaces, so empty fields show as bare spaces: with only
        // the first one filled, the result is the address and three spaces.
        return typed.join(' ');
    };
    ask();
    Type("UserName", "mira@example.org");
    EXPECT_EQ(seeRegistration(), "mira@example.org   ");
    Type("Email2", "mira@example.org");
    Type("NewPassword", "s3cret");
    // A game opens by itself.
    Modal::LeaveScreen();
    loop.RunFor(0.5);
    // Leaving the screen is no decision of the user, so all of it is still there, even the
    // password. Signing out further down clears it, as somebody else may come next.
    EXPECT_EQ(ask(), "mira@example.org");
    EXPECT_EQ(seeRegistration(), "mira@example.org mira@example.org s3cret ");
    Modal::LeaveScreen();
    room.Identity.Logout();
    loop.RunFor(0.5);
    EXPECT_EQ(ask(), "");
    EXPECT_EQ(seeRegistration(), "   ");
}

TEST_F(IdentityDialogsTest, AccountsAreMergedByAKeyOfTheRightForm) {
    LoadingBlockerManager blocker;
    PlatformStandIn hub;
    std::string merged;
    const char* const ownKey = "5F0C9A3E-7D41-4B86-A2C9-E1F83D60B7A5-7KD2QX9TB";
    hub.On(SocialCalls::MergeKey, [=](const EmptySignal&) { return Resolved(StringSignal(ownKey)); });
    // Notes the key it was given and refuses every merge, so the first attempt ends in the message
    // for a failure.
    hub.On(SocialCalls::MergeAccountIntoThisAccount, [&](const StringSignal& key) {
        merged = key.String.value_or("");
        return Rejected(EmptySignal());
    });
    room.Merger.Show();
    SavePictures("merge");
    // The wide arrangement comes last and is the one the clicks below work with.
    for (const bool isCompact : {true, false}) {
        scene.Theme().setProperty("compact", isCompact);
        loop.RunFrame();
        const QQuickItem* key = Find("OwnKey");
        EXPECT_LE(key->property("contentWidth").toDouble(), key->width()) << "all of it can be read";
    }
    Click("Copy");
    EXPECT_EQ(QGuiApplication::clipboard()->text(), ownKey);
    // The accepted key has nine characters after its last hyphen; eight, ten or a missing first
    // part are refused. Their own key ends in nine as well, but nobody can merge an account with
    // itself. Spaces around a key don't count, and the merge below receives it without them.
    const std::pair<const char*, bool> keys[] = {
        {"", false},     {"123456789", false},       {"ZOE-12345678", false}, {"ZOE-1234567890", false},
        {ownKey, false}, {" ZOE-X-123456789 ", true}};
    for (const auto& [key, isAccepted] : keys) {
        Type("OtherKey", key);
        EXPECT_EQ(Find("Merge")->isEnabled(), isAccepted) << key;
    }
    // Qt's default handler takes the messages logged while the merges fail; the handler of the
    // tests returns afterwards.
    const QtMessageHandler strict = qInstallMessageHandler(nullptr);
    Click("Merge");
    EXPECT_EQ(merged, "ZOE-X-123456789");
    EXPECT_EQ(blocker.property("text"), Translate("Account/MergeFail"));
    blocker.buttonClicked();
    // Without a connection nobody has judged the key, so the text must differ from that of a
    // refusal.
    hub.Online = false;
    room.Merger.merge("ZOE-X-123456789");
    qInstallMessageHandler(strict);
    EXPECT_EQ(blocker.property("text"), Translate("Account/MergeNotAnswered")) << "the key may be right";
    loop.RunFor(0.5);
    EXPECT_FALSE(room.Merger.Panel()->IsShown());
}

}  // namespace
}  // namespace ulvar
