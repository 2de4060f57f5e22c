#pragma once

#include "client/core/Visit.h"
#include "client/online/hub/HubSocket.h"
#include "client/ports/online/Platform.h"
#include "rules/protocol/ServiceSignals.h"

namespace ulvar {

class NewMessageReceiver;

/// The one connection to the platform. It opens with the first call, and all calls share it. A lost connection is
/// opened anew: up to three times soon after the loss, and then every half a minute. Users who look at another window
/// wait for news, too.
///
/// A platform in trouble may fail at anything, also on an open connection. So after a failed call the hub asks for the
/// own profile, which no account is refused. If that fails, too, or if a call gets no answer at all, failing calls
/// count as lost until the platform answers that question, and for some seconds new calls wait for that. Then all goes
/// on as after a lost connection.
class CoreHub : public QObject, public ports::Platform {
    Q_OBJECT

public:
    static constexpr double SecondsOfCall = 60;
    static constexpr double SecondsBetweenTries = 30;
    static constexpr std::size_t BlockSize = 4096;

    explicit CoreHub(NewMessageReceiver& news) : news_(news) {}

    bool IsOnline() const override { return socket_ && socket_->IsOpen(); }
    /// Resolves when the platform has received the report. The value of a rejection says why not.
    Promise<QString> ReportBug(ReportBugSignal report);

Q_SIGNALS:
    /// The connection has opened, for the first time or again after a loss.
    void connected();
    void loggedOut();

protected:
    Promise<> Send(const HubRequest& request) override;
    void Close() override;

private:
    /// Opens the connection. The value of a rejection says why it can't be opened. Calls that come while it opens, or
    /// while the platform has just got into trouble, share one promise.
    Promise<QString> Connect();
    void AskForToken();
    void Open(const QString& token);
    void OnOpened();
    void OnClosed(const QString& error, bool mayComeBack);
    void ComeBack();
    /// Ends the attempt to open the connection.
    void GiveUp(const QString& error);
    void TryNowAndThen();
    /// Does and asks for what was missed without the platform, and lets the waiting calls go.
    void CatchUp(bool isBack);
    Promise<HubAnswer> AskForProfile();
    /// Counts failing calls as lost from now on, and goes on as after a lost connection once the platform answers.
    /// Further calls wait for that, but only for some seconds, because the platform may fail at nothing but the
    /// profile.
    void NoteTrouble(double pause);
    /// Asks a platform in trouble after this pause, and then after longer ones.
    void AskUntilAnswered(double pause);

    struct Forget {
        void operator()(HubSocket* socket) const { socket->Forget(); }
    };

    NewMessageReceiver& news_;
    std::unique_ptr<HubSocket, Forget> socket_;
    std::optional<Deferred<QString>> connecting_;
    /// The latest token that was asked for. It is awaited as long as the user signs in.
    Promise<QString> token_ = Rejected(QString());
    /// The present attempt to open the connection. Tokens that were asked for in an earlier attempt are ignored.
    Visit attempt_;
    /// Whether the connection has been open since the user signed in.
    bool hadLine_ = false;
    bool isComingBack_ = false;
    /// The seconds to wait before each further attempt to open a lost connection.
    std::vector<int> delays_;
    FrameTask retry_;
    /// The next question to a platform in trouble.
    FrameTask trouble_;
};

}  // namespace ulvar
