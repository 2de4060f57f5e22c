#include "client/identity/signin/AccessTokenCoordinator.h"

#include "client/core/Db.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

AccessTokenCoordinator::AccessTokenCoordinator(TokenStore& store, TokenDownloader& tokens, ILoginStrategy& strategy)
    : store_(store), tokens_(tokens), strategy_(strategy) {
    if (const InputTypeHelper* input = InputTypeHelper::InstanceOrNull())
        QObject::connect(input, &InputTypeHelper::pressed, &store_, [this] { pressed_ = FrameLoop::Instance().Now(); });
}

Promise<QString> AccessTokenCoordinator::GetToken(std::stop_token stop) {
    if (pending_) return *pending_;
    const Deferred<QString> token;
    pending_ = token;
    stop_ = std::stop_source();
    token.Always([this] {
        pending_.reset();
        // A token for a password that comes after the user has cancelled is not kept.
        stop_.request_stop();
    });
    const auto stopToo = [own = stop_]() mutable { own.request_stop(); };
    token.Always([link = std::make_shared<std::stop_callback<std::function<void()>>>(stop, stopToo)] {});
    store_.Open().Always(&store_, [=, this, ended = stop_.get_token()] {
        try {
            Retrieve(token, ended);
        } catch (const std::exception& error) {
            Db::LogException("signing in", std::current_exception());
            token.Reject(QString::fromUtf8(error.what()));
        }
    });
    return token;
}

void AccessTokenCoordinator::Retrieve(const Deferred<QString>& token, const std::stop_token& stop) {
    if (const std::optional<QString> stored = store_.AccessToken()) {
        // The stored token counts only while the device still vouches for its user.
        strategy_.SilentPlatformLogin(stop).Done([=] { token.Resolve(*stored); }).Fail([=](const QString& error) {
            token.Reject(error);
        });
        return;
    }
    if (std::exchange(mustAsk_, false)) return Ask(token, stop);
    tokens_.ByRefreshToken(stop)
        .Done([=](const QString& refreshed) { token.Resolve(refreshed); })
        .Fail([=, this](const QString& error) {
            // The user isn't asked to sign in after a sign-out, or while the platform is out of reach.
            const bool isLater = stop.stop_requested() || error == TokenDownloader::Unreachable();
            isLater ? void(token.Reject(error)) : Ask(token, stop);
        });
}

void AccessTokenCoordinator::Ask(const Deferred<QString>& token, const std::stop_token& stop) {
    pressed_ = -HUGE_VAL;
    EndLike(strategy_.Login(stop), token);
    RenewMeanwhile(token, stop);
}

void AccessTokenCoordinator::RenewMeanwhile(const Deferred<QString>& token, const std::stop_token& stop) {
    FrameLoop::Instance().After(SecondsBetweenRenewals, &store_, [=, this] {
        if (token.IsFulfilled()) return;
        const auto goOn = [=, this] { RenewMeanwhile(token, stop); };
        const std::optional<QString> stored = store_.AccessToken();
        (stored ? Resolved(*stored) : tokens_.ByRefreshToken(stop)).Fail(goOn).Done([=, this](const QString& renewed) {
            IsTyping() ? goOn() : void(token.Resolve(renewed));
        });
    });
}

/// Whether the user may be filling in the form, or has just sent it. Whoever goes on typing after a pause would
/// otherwise type the password into what lies below.
bool AccessTokenCoordinator::IsTyping() const {
    constexpr double secondsOfPause = 300;
    return FrameLoop::Instance().Now() - pressed_ < secondsOfPause;
}

void AccessTokenCoordinator::TokenRefused() {
    if (!store_.AccessToken()) return;
    store_.ForgetAccessToken();
    constexpr double secondsOfFreshToken = 60;
    const double now = FrameLoop::Instance().Now();
    mustAsk_ = now - std::exchange(refused_, now) < secondsOfFreshToken && pressed_ >= 0;
}

void AccessTokenCoordinator::SignOut() {
    if (const auto pending = std::exchange(pending_, {})) pending->Reject("Signed out.");
}

}  // namespace ulvar
