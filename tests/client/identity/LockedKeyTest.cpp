/*
 * Checks that people with a locked store of secrets are asked to unlock it, and are asked to sign
 * in only if they don't. Desktop runs a message bus of its own and answers the calls for secrets
 * there from a second thread. The test locks it through IsLocked, waits until Dialogs has counted
 * a prompt, and then plays the user with CloseDialog.
 */
#include "tests/client/identity/IdentityTest.h"

#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusVirtualObject>
#include <QProcess>
#include <QTest>
#include <QThread>
#include <atomic>

namespace ulvar {
namespace {

/// A desktop with a store of secrets for one secret, and with the message bus that leads there.
class Desktop : public QDBusVirtualObject {
public:
    Desktop() {
        bus_.start("dbus-daemon", {"--session", "--nofork", "--print-address"});
        bus_.waitForReadyRead();
        // The daemon prints its address as one line. It has to be in the environment before the
        // client first looks for the session bus.
        const QByteArray address = bus_.readLine().trimmed();
        qputenv("DBUS_SESSION_BUS_ADDRESS", address);
        service_ = QDBusConnection::connectToBus(address, "desktop");
        service_.registerVirtualObject("/", this, QDBusConnection::SubPath);
        // Calls are handled in a thread of their own; a client that blocks the test's thread while
        // it waits could otherwise never be answered.
        moveToThread(&thread_);
        thread_.start();
        EXPECT_TRUE(service_.registerService("org.freedesktop.secrets"));
    }
    ~Desktop() override {
        qunsetenv("DBUS_SESSION_BUS_ADDRESS");
        // The thread must have ended before the members it uses are destroyed.
        thread_.quit();
        thread_.wait();
        bus_.kill();
        bus_.waitForFinished();
    }

    /// What its user does with the dialog that asks for the password.
    void CloseDialog(bool unlocks) {
        // Set before the signal goes out, so whoever reacts to the signal already finds the new
        // state.
        IsLocked = !unlocks;
        QDBusMessage closed = QDBusMessage::createSignal("/dialog", "org.freedesktop.Secret.Prompt", "Completed");
        // The first argument says whether the dialog was dismissed, hence the negation.
        closed.setArguments({!unlocks, QVariant::fromValue(QDBusVariant(QString()))});
        service_.send(closed);
    }

    // Both are used by the test and by the thread that answers calls, so they are atomic.
    std::atomic<bool> IsLocked = false;
    std::atomic<int> Dialogs = 0;

private:
    QString introspect(const QString&) const override { return {}; }

    bool handleMessage(const QDBusMessage& call, const QDBusConnection& service) override {
        return service.send(call.createReply(Answer(call.member(), call.arguments())));
    }

    QVariantList Answer(const QString& method, const QVariantList& arguments) {
        const auto path = [](const char* name) { return QVariant::fromValue(QDBusObjectPath(name)); };
        const auto paths = [](bool any) {
            return QVariant::fromValue(any ? QList{QDBusObjectPath("/secret")} : QList<QDBusObjectPath>());
        };
        if (method == "OpenSession") return {QVariant::fromValue(QDBusVariant(QString())), path("/session")};
        // The reply has two lists, unlocked items first and locked ones second. The one secret
        // stands in at most one of them.
        if (method == "SearchItems") return {paths(isStored_ && !IsLocked), paths(isStored_ && IsLocked)};
        if (method == "ReadAlias") return {path("/all")};
        // Nothing is unlocked right away: the caller gets the dialog to show, or "/" if none is
        // needed.
        if (method == "Unlock") return {paths(false), path(IsLocked ? "/dialog" : "/")};
        // Only counted, and then answered with an empty reply. The outcome follows later, from
        // CloseDialog.
        if (method == "Prompt") Dialogs++;
        if (method == "CreateItem") {
            if (IsLocked) return {path("/"), path("/dialog")};
            const auto secret = arguments[1].value<QDBusArgument>();
            QDBusObjectPath session;
            QByteArray parameters;
            secret.beginStructure();
            // The fields must be read in the order of the structure: session, parameters, value.
            // The content type after them isn't needed.
            secret >> session >> parameters >> secret_;
            isStored_ = true;
            return {path("/secret"), path("/")};
        }
        if (method == "GetSecret") {
            QDBusArgument secret;
            secret.beginStructure();
            secret << QDBusObjectPath("/session") << QByteArray() << secret_ << QString("text/plain");
            secret.endStructure();
            return {QVariant::fromValue(secret)};
        }
        return {};
    }

    QThread thread_;
    QProcess bus_;
    QDBusConnection service_{QString()};
    bool isStored_ = false;
    QByteArray secret_;
};

class LockedKeyTest : public IdentityTestOf<ClientTest> {};

TEST_F(LockedKeyTest, UsersAreAskedToUnlockItBeforeTheyAreAskedToSignIn) {
    Desktop desktop;
    web.Reply = Token({7, 9}, 3600);
    // This room lives for one statement. It signs in and leaves the token in the store, so the
    // rooms below begin as after a new start.
    IdentityRoom().Tokens.ByAndroid("code");
    const QString stored = Secrets().GetString("token");
    ASSERT_TRUE(stored.startsWith("desktop:"));

    // Refusal comes first. It must leave the stored token untouched, or the second round would
    // have nothing to unlock.
    for (const bool unlocks : {false, true}) {
        desktop.IsLocked = true;
        desktop.Dialogs = 0;
        IdentityRoom room;
        const Promise<QString> token = room.Identity.AccessToken();
        EXPECT_TRUE(QTest::qWaitFor([&] { return desktop.Dialogs == 1; }));
        const auto isAsked = [&] { return room.Credentials.Panel()->Current() == "Enter"; };
        EXPECT_FALSE(token.IsFulfilled() || isAsked());

        desktop.CloseDialog(unlocks);
        EXPECT_TRUE(QTest::qWaitFor([&] { return token.IsFulfilled() || isAsked(); }));
        EXPECT_EQ(token.IsResolved(), unlocks);
        room.Credentials.withdraw();
        // Asking once more must lead to the same result without a second dialog.
        room.Identity.AccessToken();
        EXPECT_EQ(isAsked(), !unlocks);
        EXPECT_EQ(desktop.Dialogs, 1) << "once is enough";
        EXPECT_EQ(Secrets().GetString("token"), stored);
    }
    // The one request is that of the sign-in at the top; unlocking brings the token back without
    // the web.
    EXPECT_EQ(web.Sent.size(), 1u) << "the sign-in was still good";
}

}  // namespace
}  // namespace ulvar
