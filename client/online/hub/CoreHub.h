#pragma once

#include "client/core/Visit.h"
#include "client/online/hub/HubSocket.h"
#include "client/ports/online/Platform.h"
#include "rules/protocol/ServiceSignals.h"

namespace ulvar {

class NewMessageReceiver;

/// The one connection to the platform. It opens with the first call, and all calls share it. A line that breaks is
/// mended: three times soon, and then now and then, as long as somebody may wait for news.
class CoreHub : public QObject, public ports::Platform {
    Q_OBJECT

public:
    static constexpr double SecondsOfCall = 60;
    static constexpr double SecondsBetweenTries = 30;
    static constexpr std::size_t BlockSize = 4096;

    explicit CoreHub(NewMessageReceiver& news) : news_(news) {}

    bool IsOnline() const override { return socket_ && socket_->IsOpen(); }
    /// Resolves when the platform has confirmed it. The value of a rejection says why.
    Promise<QString> ReportBug(ReportBugSignal report);

Q_SIGNALS:
    /// Again after every loss.
    void connected();
    void loggedOut();

protected:
    Promise<> Send(const HubRequest& request) override;
    void Close() override;

private:
    /// The value of a rejection says why. Whoever asks while it is under way waits for the same end.
    Promise<QString> Connect();
    void AskForToken();
    void Open(const QString& token);
    void OnOpened();
    void OnClosed(const QString& error, bool mayComeBack);
    void ComeBack(const QString& error);
    /// Without an error, the line is open.
    void Settle(const std::optional<QString>& error);
    void TryNowAndThen();

    struct Forget {
        void operator()(HubSocket* socket) const { socket->Forget(); }
    };

    NewMessageReceiver& news_;
    std::unique_ptr<HubSocket, Forget> socket_;
    std::optional<Deferred<QString>> connecting_;
    /// What an earlier one brings comes too late.
    Visit attempt_;
    QString token_;
    bool isTokenNew_ = false;
    bool wasOpen_ = false;
    /// Since somebody has signed in.
    bool hadLine_ = false;
    bool isComingBack_ = false;
    /// In seconds, before each time that a lost line is opened anew.
    std::vector<int> delays_;
    FrameTask retry_;
};

}  // namespace ulvar
