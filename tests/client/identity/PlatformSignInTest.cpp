#include "client/core/Texts.h"
#include "client/online/web/WebClient.h"
#include "tests/client/identity/IdentityTest.h"
#include "tests/platform/PlatformServer.h"

#include <QTest>

namespace ulvar {
namespace {

class PlatformSignInTest : public IdentityTestOf<ClientTest> {
protected:
    PlatformSignInTest() {
        // The base class has already entered addresses that lead nowhere, so these must replace
        // them before a room sends anything.
        Options<ConnectionOptions>().IdentitySettings.TokenEndpoint = platform.Url() + "/connect/token";
        Options<ConnectionOptions>().IdentitySettings.AccountApi = platform.Url();
    }
    // Each look is preceded by a frame, so that what has arrived is also handled. It gives up
    // after the time limit of qWaitFor.
    bool Comes(const std::function<bool()>& state) {
        return QTest::qWaitFor([&] {
            loop.RunFrame();
            return state();
        });
    }
    bool HasEnded(const Promise<>& promise) {
        return Comes([&] { return promise.IsFulfilled(); });
    }

    PlatformServer platform;
    /// In place of the stand-in.
    WebClient client;
};

TEST_F(PlatformSignInTest, ARegistrationIsGoodForManyStarts) {
    {
        IdentityRoom room;
        const Promise<QString> registered = room.Registration.Register();
        room.Registration.submit("mira@example.org", "mira@example.org", "s3cret", "s3cret");
        ASSERT_TRUE(HasEnded(registered));
        registered.Done([](const QString& email) { EXPECT_EQ(email, "mira@example.org"); });

        const Promise<QString> signedIn = room.Identity.RegisterOrLogin();
        room.Credentials.login("mira@example.org", "secret");
        ASSERT_TRUE(Comes([&] { return room.Credentials.Panel()->Current() == "Enter"; })) << "a slip is no end";
        EXPECT_EQ(room.Credentials.property("problem"), Translate("Account/WrongCredentials"));
        room.Credentials.login("mira@example.org", "s3cret");
        ASSERT_TRUE(HasEnded(signedIn));
        EXPECT_TRUE(signedIn.IsResolved());
        // One for the wrong password and one for the right one; the registration isn't a token
        // request.
        EXPECT_EQ(platform.Count.TokenRequests, 2);
    }
    // A second room on the same store, as after a new start. The token is there at once, without
    // waiting and without a request.
    IdentityRoom room;
    EXPECT_TRUE(room.Identity.AccessToken().IsResolved());
    EXPECT_EQ(platform.Count.TokenRequests, 2);
    const Guid account = room.Identity.HalvexId();
    EXPECT_FALSE(account.IsEmpty());

    // One that has run out is renewed.
    room.Store.SaveToken({.RefreshToken = room.Store.RefreshToken()->toStdString()});
    const Promise<QString> renewed = room.Identity.AccessToken();
    ASSERT_TRUE(HasEnded(renewed));
    EXPECT_TRUE(renewed.IsResolved());
    EXPECT_EQ(room.Identity.HalvexId(), account);
    EXPECT_EQ(platform.Count.TokenRequests, 3);
}

TEST_F(PlatformSignInTest, NobodyRegistersWithNonsense) {
    int status = 0;
    // Sent past the dialogs, which would never produce such a body: a single brace is no complete
    // JSON, and the platform has to answer 400.
    client.Send({.Url = platform.Url() + "/api/Account", .Verb = "POST", .Body = "{"}).Fail([&](const WebReply& reply) {
        status = reply.Status;
    });
    EXPECT_TRUE(QTest::qWaitFor([&] {
        loop.RunFrame();
        return status == 400;
    }));
}

}  // namespace
}  // namespace ulvar
