#pragma once

#include "client/core/Options.h"
#include "client/online/hub/CoreHub.h"
#include "client/online/news/NewMessageReceiver.h"
#include "client/ports/identity/People.h"
#include "rules/engine/RecordedGame.h"
#include "tests/client/support/GameTest.h"
#include "tests/platform/PlatformServer.h"

#include <QCoreApplication>
#include <QThread>

namespace ulvar {

/// A client and a platform that talk over real sockets, in a time that the test turns. Nothing secret that they say to
/// each other stands in the log afterwards.
class OnlineTest : public GameTest {
protected:
    OnlineTest() {
        Options<ConnectionOptions>().ApiSettings.CoreHub = platform.HubUrl();
        Db::RecentEntries();
    }
    ~OnlineTest() override {
        for (const ConsoleLogEntry& entry : Db::RecentEntries()) ExpectNothingSecretIn(entry.Condition);
    }

    void ExpectNothingSecretIn(const std::string& text) {
        for (const std::string& secret : {std::string("whisper"), std::string("s3cret"), std::string("example.org"),
                                          identity.Token.isEmpty() ? "secret token" : identity.Token.toStdString()}) {
            EXPECT_EQ(text.find(secret), std::string::npos) << text;
        }
    }

    /// Ann is signed in. Like on a device, her token stays the same until it is refused.
    struct Identity : ports::HalvexIdentityManager {
        explicit Identity(PlatformServer& server) : platform(server) {}
        Guid HalvexId() const override { return Me->Profile.HalvexId; }
        Promise<QString> RegisterOrLogin() override { return AccessToken(); }
        Promise<QString> AccessToken() override {
            ++TokensAsked;
            if (Token.isEmpty()) Token = platform.People.Issue(HalvexId(), QDateTime::currentSecsSinceEpoch());
            return Resolved(Token);
        }
        void TokenRefused() override {
            ++TokensRefused;
            Token.clear();
        }

        PlatformServer& platform;
        Account* Me = platform.People.Register("ann@example.org", "s3cret", "Ann");
        QString Token;
        int TokensAsked = 0;
        int TokensRefused = 0;
    };

    /// A new game of Ann's.
    Game& ShowGame(bool isLocal = false) {
        HostedGame& host = platform.Games.StartCustomGame({.Id = identity.HalvexId()}, RequestFor(2, 0, 1));
        return Show(RebuildGame(host.Stored(), FrameLoop::UtcNow), identity.HalvexId(), isLocal);
    }

    /// Lets both talk until it is so. Time runs faster than theirs: a minute passes in an instant.
    bool Until(const std::function<bool()>& isSo, double seconds = 30) {
        for (const double end = loop.Now() + seconds; loop.Now() < end;) {
            // Sockets need a few rounds for each word.
            for (int round = 0; round < 4; ++round) QCoreApplication::processEvents();
            QThread::usleep(microsecondsOfFrame);
            loop.RunFrame();
            if (isSo()) return true;
        }
        return false;
    }
    void RunFor(double seconds) {
        Until([] { return false; }, seconds);
    }

    /// Some parts of the network have threads of their own, which need real time.
    unsigned long microsecondsOfFrame = 0;
    PlatformServer platform;
    Identity identity{platform};
    NewMessageReceiver news;
    CoreHub hub{news};
};

}  // namespace ulvar
