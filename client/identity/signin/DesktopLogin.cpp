#include "client/identity/signin/DesktopLogin.h"

#include "client/core/Options.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/ports/identity/People.h"

namespace ulvar {

Promise<QString> EmailLoginStrategy::Login(std::stop_token stop) {
    const Deferred<QString> token;
    SignIn(token, stop, panel_.RetrieveCredentials());
    // Nobody needs to sign in any more.
    const auto withdraw = [this] {
        if (!panel_.Panel()->IsOpen()) return;
        Q_EMIT panel_.answered();
        panel_.withdraw();
    };
    token.Always([link = std::make_shared<std::stop_callback<std::function<void()>>>(stop, withdraw)] {});
    return token;
}

void EmailLoginStrategy::SignIn(const Deferred<QString>& token, const std::stop_token& stop,
                                const Promise<Credentials>& typed) {
    const auto explain = [=, this](const QString& error, const Credentials& credentials) {
        if (stop.stop_requested()) {
            token.Reject(error);
            return;
        }
        const bool isTheirs = error != TokenDownloader::Unreachable();
        const QString problem = isTheirs ? Translate("Account/WrongCredentials") : error;
        SignIn(token, stop, panel_.AskOnceMore(problem, credentials));
    };
    const auto cancel = [=, this] {
        panel_.cancel();
        token.Reject(ports::SignInCancelled);
    };
    typed.Fail([token] { token.Reject(ports::SignInCancelled); }).Done([=, this](const Credentials& credentials) {
        std::function<void()> uncover = [] {};
        // What needs the account may wait under a cover of its own.
        if (!ports::LoadingBlockerManager::Instance().IsShown())
            uncover = Cover(nullptr, Translate("Generic/Loading"), cancel, 4);
        tokens_.ByUserNameAndPassword(credentials, stop)
            .Always(uncover)
            .Done([token](const QString& value) { token.Resolve(value); })
            .Fail([=](const QString& error) { explain(error, credentials); });
    });
}

Promise<QString> AlwaysNewUserEmailLoginStrategy::Login(std::stop_token stop) {
    if (!credentials_.UserName.trimmed().isEmpty()) return tokens_.ByUserNameAndPassword(credentials_, stop);

    RegisterAccountCommand command;
    command.AlwaysNewUser = true;
    const Deferred<QString> token;
    EndWhenStopped(token, stop);
    accounts_.Call<RegisterAccountReply>(command)
        .Fail([token](const ApiResult<RegisterAccountReply>& result) { token.Reject(ToQString(result.Problem.Title)); })
        .Done([=, this](const ApiResult<RegisterAccountReply>& result) {
            if (token.IsFulfilled()) return;
            const HalvexAccountBase account = result.Reply.Account.value_or(HalvexAccountBase());
            credentials_ = {ToQString(account.Email), ToQString(account.Password)};
            EndLike(tokens_.ByUserNameAndPassword(credentials_, stop), token);
        });
    return token;
}

ILoginStrategy& SteamOrEmailLoginStrategy::Selected() {
    if (!selected_) {
        const LoginOptions& options = Options<LoginOptions>();
        if (options.AlwaysNewUser)
            selected_ = &newUser_;
        else if (options.DisableSteam)
            selected_ = &email_;
        else
            selected_ = &steam_;
    }
    return *selected_;
}

void SteamOrEmailLoginStrategy::Logout() {
    if (selected_) selected_->Logout();
    selected_ = nullptr;
}

}  // namespace ulvar
