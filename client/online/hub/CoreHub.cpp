/*
 * Carries calls from Send through Connect to the socket, and their answers back into the requests.
 * Connect leads over AskForToken and Open to OnOpened, whose CatchUp resolves the promise in
 * connecting_, while GiveUp rejects it. As long as connecting_ holds a promise, new calls wait for
 * it, even if the socket is open, and that is how NoteTrouble holds them back. Two timers drive
 * the recovery: retry_ opens a lost line again, and trouble_ questions a platform that fails on an
 * open one.
 */
#include "client/online/hub/CoreHub.h"

#include "client/commands/core/MessageManager.h"
#include "client/core/Numbers.h"
#include "client/core/Options.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/core/WithoutSent.h"
#include "client/online/news/NewMessageReceiver.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/Workers.h"
#include "rules/model/JsonTree.h"

#include <QRandomGenerator>
#include <algorithm>

namespace ulvar {

namespace {

QString HubUrl() { return Options<ConnectionOptions>().ApiSettings.CoreHub; }

ports::HalvexIdentityManager& Identity() { return ports::HalvexIdentityManager::Instance(); }

/// The first pause before a platform in trouble is asked again, and the longest during which calls still wait.
constexpr double ShortestPause = 3, LongestPatience = 6;

// HubSocket brings the error of a refused connection into this form, so the two texts have to stay
// alike.
bool IsTokenRefused(const QString& error) { return error.contains("Status Code: 401"); }

std::vector<int> DrawDelays() {
    QRandomGenerator& random = *QRandomGenerator::global();
    // The upper bounds are excluded: 2 to 4, 5 to 9 and 10 to 19 seconds. The number of entries is
    // the number of quick attempts.
    return {random.bounded(2, 5), random.bounded(5, 10), random.bounded(10, 20)};
}

/// Logs why the platform has refused a call, without what the reason repeats of the call, such as a key. That is no
/// error: platforms refuse what has become impossible.
void LogRefusal(const QString& call, const QString& reason, const std::string& argument) {
    // Unpacks the argument again to gather its string values, which are what WithoutSent has to
    // look for in the reason.
    const Bytes packed = FromJson<EmptySignal>(argument).C.value_or(Bytes());
    SentFields sent;
    for (const json::Tree& value : json::Parse(ZipHelper::UnzipText(packed)).flatten())
        if (value.is_string()) sent.emplace_back(QByteArray(), QString::fromStdString(value.get<std::string>()));
    Db::LogInfo(call + " is refused: " + WithoutSent(reason, sent));
}

}  // namespace

// Opening the connection

Promise<QString> CoreHub::Connect() {
    // This comes before the question whether the hub is online: with a platform in trouble the
    // socket is open, and calls still have to wait.
    if (connecting_) return *connecting_;
    if (IsOnline()) return Resolved(QString());
    if (HubUrl().isEmpty()) return Rejected(QStringLiteral("Offline"));
    // Keeps a copy, because a failure in AskForToken can empty connecting_ before this method
    // returns.
    const Deferred<QString> pending = connecting_.emplace();
    retry_.Cancel();
    AskForToken();
    return pending;
}

void CoreHub::AskForToken() {
    attempt_.Begin();
    try {
        token_ = Identity().AccessToken();
        token_.Done(attempt_, [this](const QString& token) { Open(token); })
            .Fail(attempt_, [this](const QString& error) {
                // Someone who cancels the sign-in isn't asked again by the quick attempts.
                OnClosed(error.isEmpty() ? "Offline" : error, error != ports::SignInCancelled);
            });
    } catch (...) {
        GiveUp(QString::fromStdString(ErrorText(std::current_exception())));
    }
}

void CoreHub::Open(const QString& token) {
    const QUrl url(HubUrl());
    if (!IsSafeForSecrets(url)) return GiveUp("The platform's address is not safe");
    // An earlier socket ends in Forget, which cuts its signals, so its end can't be mistaken for
    // that of the new one.
    socket_.reset(new HubSocket(url, token));
    connect(socket_.get(), &HubSocket::opened, this, &CoreHub::OnOpened);
    connect(socket_.get(), &HubSocket::closed, this, &CoreHub::OnClosed);
    connect(socket_.get(), &HubSocket::pushed, this, [this](const QString& method, const QJsonValue& argument) {
        if (method.compare("NewMessages", Qt::CaseInsensitive) == 0) news_.Receive(argument.toObject());
    });
}

void CoreHub::OnOpened() {
    const bool isBack = std::exchange(hadLine_, true);
    Db::LogInfo((isBack ? "The hub is open again: " : "The hub is open: ") + HubUrl());
    // After a loss the remaining delays stay as they are. Only an answered call draws new ones, in
    // Send.
    if (!isBack) delays_ = DrawDelays();
    isComingBack_ = false;
    CatchUp(isBack);
    Q_EMIT connected();
}

void CoreHub::CatchUp(bool isBack) {
    // Delayed reports, such as leaving a lobby, are sent before the waiting calls, which may enter the same lobby
    // again.
    const std::optional<Deferred<QString>> waiting = std::exchange(connecting_, {});
    // By now connecting_ is empty and the socket open, so calls made from here on go out without
    // waiting.
    SendDelayed();
    if (MessageManager* port = MessageManager::InstanceOrNull()) port->CaughtUp = Resolved();
    news_.AskForMissingMessages();
    if (isBack) {
        FrameLoop::Instance().NextFrame(this,
                                        [] { ports::LPManager::Instance().HandleMessage(ports::LineIsBack(), false); });
    }
    if (waiting) waiting->Resolve();
}

// Losing the connection

void CoreHub::OnClosed(const QString& error, bool mayComeBack) {
    Db::LogWarning("The hub is closed: " + error);
    // A promise in connecting_ normally means that the line was still being opened. While trouble_
    // waits, however, the line was open, and its end is a loss.
    const bool isLost = !connecting_ || trouble_.IsWaiting();
    trouble_.Cancel();
    // Calls that come during the way back wait for this promise instead of starting an attempt of
    // their own.
    if (!connecting_) connecting_.emplace();
    isComingBack_ |= isLost;
    // The next attempt gets another token.
    if (IsTokenRefused(error)) Identity().TokenRefused();
    // If the very first opening fails, isComingBack_ is false, and the waiting calls are rejected
    // at once. After a loss it stays true through failed attempts, until the line opens or GiveUp
    // ends the series.
    if (isComingBack_ && mayComeBack) return ComeBack();
    GiveUp(error);
}

void CoreHub::ComeBack() {
    // With delays of 3, 7 and 15, the attempts come 3 seconds after the loss, 7 after the first
    // failure and 15 after the second. The third failure ends here.
    if (delays_.empty()) return GiveUp(HubUrl() + " closed");
    const int delay = delays_.front();
    delays_.erase(delays_.begin());
    // Connect would only return the promise that is already in connecting_, and open nothing.
    retry_ = FrameLoop::Instance().After(delay, this, [this] { AskForToken(); });
}

void CoreHub::GiveUp(const QString& error) {
    isComingBack_ = false;
    // The promise is taken out, and the next try planned, before the rejection. A listener that
    // calls again then starts a new attempt, and Connect cancels the planned one.
    const std::optional<Deferred<QString>> pending = std::exchange(connecting_, {});
    socket_.reset();
    TryNowAndThen();
    if (pending) pending->Reject(error);
}

void CoreHub::TryNowAndThen() {
    retry_.Cancel();
    // A user who has never been online misses no news.
    if (!hadLine_) return;
    retry_ = FrameLoop::Instance().After(SecondsBetweenTries, this, [this] { Connect(); });
}

void CoreHub::Close() {
    attempt_.Begin();
    // Has to be false before GiveUp runs below, or TryNowAndThen would plan a new connection after
    // the logout.
    hadLine_ = false;
    retry_.Cancel();
    trouble_.Cancel();
    if (const auto socket = std::move(socket_)) {
        // Without this, OnClosed would take the wanted end for a loss. The socket is forgotten at
        // the end of this block, after its closing message is sent.
        socket->disconnect(this);
        socket->Close(HubUrl() + " closed");
    }
    if (connecting_) GiveUp(HubUrl() + " closed");
    Q_EMIT loggedOut();
}

// A platform in trouble

Promise<HubAnswer> CoreHub::AskForProfile() {
    // Goes to the socket directly. Send would wait for connecting_, which in trouble may depend on
    // this very answer.
    const auto& [hub, method, stamp] = SocialCalls::MyProfile;
    return socket_->Call(method, PackForHub(EmptySignal(), stamp, ParameterHolder::Prefix));
}

void CoreHub::NoteTrouble(double pause) {
    // A closed line is left to OnClosed, and trouble that is already noted keeps its series of
    // questions.
    if (!IsOnline() || trouble_.IsWaiting()) return;
    connecting_.emplace();
    // A turn that ends now may be old when the platform hears of it.
    if (MessageManager* port = MessageManager::InstanceOrNull()) port->CaughtUp = Rejected();
    AskUntilAnswered(pause);
}

void CoreHub::AskUntilAnswered(double pause) {
    // After a time-out the pauses are 0, 3, 3.6, 4.32, 5.18 and 6.22 seconds, and they grow up to
    // 30. The one of 6.22 is the first above LongestPatience, so waiting calls are let go after
    // about 22 seconds.
    trouble_ = FrameLoop::Instance().After(pause, this, [=, this] {
        if (pause > LongestPatience && connecting_) std::exchange(connecting_, {})->Resolve();
        // Planned before the question is asked, so that silence, too, leads to another question.
        AskUntilAnswered(std::clamp(1.2 * pause, ShortestPause, SecondsBetweenTries));
        AskForProfile().Done(this, [this] {
            // Several questions may be open at once. The first answer ends the trouble, and later
            // ones find nothing to do.
            if (!trouble_.IsWaiting()) return;
            trouble_.Cancel();
            CatchUp(true);
        });
    });
}

// Calls

Promise<> CoreHub::Send(const HubRequest& request) {
    const Deferred<> end;
    // Reply is held by reference, so what it refers to has to outlive the call. The error is
    // written before the rejection, so that listeners find it there.
    const auto fail = [end, &reply = request.Reply](const QString& why) {
        if (end.IsFulfilled()) return;
        reply.Error = why.toStdString();
        end.Reject();
    };
    const QString method = request.Method;
    const auto timeOut = [=, this] {
        if (end.IsFulfilled()) return;
        Db::LogError(method + ": Timeout");
        NoteTrouble(0);
        fail("Timeout");
    };
    // If the token arrives after 100 seconds, the call times out at 160, not at 60.
    FrameTask limit = FrameLoop::Instance().After(SecondsOfCall, this, [=, this] {
        if (token_.IsFulfilled()) return timeOut();
        // The user is signing in, which may take longer.
        token_.Always(this, [=, this] { FrameLoop::Instance().After(SecondsOfCall, this, timeOut); });
    });
    end.Always([limit]() mutable { limit.Cancel(); });

    const auto unpack = [=, this, read = request.Unpack](const HubAnswer& answer) mutable {
        // The limit covers the wait for the platform, not the unpacking, which may take long for a
        // big answer.
        limit.Cancel();
        // A platform in trouble opens lines, too, on which it answers nothing. It isn't called every two seconds.
        delays_ = DrawDelays();
        if (end.IsFulfilled()) return;
        Workers::Instance().Run(
            this,
            [read, answer](std::stop_token) {
                read(answer.Packed());
                return true;
            },
            [end](bool) { end.Resolve(); },
            [fail, method](const std::exception_ptr& exception) {
                Db::LogException("The answer to " + method + " cannot be read", exception);
                fail(QString::fromStdString(ErrorText(exception)));
            });
    };
    // Packed before the wait for the line: the call sends what was true when it was made, and the
    // later steps need only copies.
    const std::string argument = request.Pack(ParameterHolder::Prefix);
    const Guid& game = request.Signal.GameId;
    const QString about = game.IsEmpty() ? method : method + " for " + ToShortText(game);
    if (!IsOnline()) Identity().AskAgainForCall();
    Connect().Fail(this, fail).Done(this, [=, this] {
        if (end.IsFulfilled()) return;
        Db::Log("Calls " + about + ", " + QString::number(argument.size()) + " bytes");
        socket_->Call(method, argument).Done(this, unpack).Fail(this, [=, this](const HubAnswer& refusal) {
            // A refusal has three meanings. If the line has closed, its error is passed on. In
            // known trouble the call counts as lost. Otherwise the profile decides: if it is
            // answered, the refusal was meant for this call, and if not, the trouble begins here.
            if (!IsOnline()) return fail(refusal.Error);
            if (trouble_.IsWaiting()) return fail("Timeout");
            AskForProfile()
                .Done(this,
                      [=] {
                          LogRefusal(about, refusal.Error, argument);
                          fail(refusal.Error);
                      })
                .Fail(this, [=, this](const HubAnswer& trouble) {
                    Db::LogWarning("The platform fails at everything: " + trouble.Error);
                    NoteTrouble(ShortestPause);
                    fail("Timeout");
                });
        });
    });
    return end;
}

Promise<QString> CoreHub::ReportBug(ReportBugSignal report) {
    const Bytes packed = Pack(report).C.value();
    const Deferred<QString> end;
    const auto fail = [=, this](const QString& why) {
        // Users understand the platform's reasons and those of the sign-in, but not those of the network.
        const bool isRefused = IsOnline() || token_.IsRejected();
        end.Reject(isRefused ? why : Translate("Account/Unreachable"));
    };
    Connect().Fail(this, fail).Done(this, [=, this] {
        // A report of 10000 bytes goes out in blocks of 4096, 4096 and 1808.
        socket_->Upload("StreamBug", SplitIntoBlocks(packed, BlockSize))
            .Done([end] { end.Resolve(); })
            .Fail([fail](const HubAnswer& answer) { fail(answer.Error); });
    });
    return end;
}

}  // namespace ulvar
