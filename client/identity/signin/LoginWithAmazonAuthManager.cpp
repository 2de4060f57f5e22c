#include "client/identity/signin/LoginWithAmazonAuthManager.h"

namespace ulvar {

namespace {

const QStringList Scopes{"profile"};

void LogAmazon(const char* text) { Db::Log(QString("LoginWithAmazonAuthManager: ") + text); }

}  // namespace

void LoginWithAmazonAuthManager::Authorize() {
    if (authed_) {
        Q_EMIT loginOnSuccess();
        return;
    }
    kit_.Authorize(Scopes, {.OnSuccess =
                                [this](const QString&) {
                                    LogAmazon("AuthListener onSuccess");
                                    authed_ = true;
                                    Q_EMIT loginOnSuccess();
                                },
                            .OnError =
                                [this](const QString& error) {
                                    LogAmazon("AuthListener onError");
                                    Q_EMIT loginOnFailure(error);
                                },
                            .OnCancel =
                                [this] {
                                    LogAmazon("AuthListener onCancel");
                                    Q_EMIT loginOnCancel();
                                }});
}

void LoginWithAmazonAuthManager::GetToken() {
    if (!authed_) return Db::LogError("Cannot call GetToken before a successful Authorize call!", this);
    kit_.GetToken(Scopes, {.OnSuccess =
                               [this](const QString& token) {
                                   LogAmazon("GetTokenListener onSuccess");
                                   // An empty token counts as a failure, so that every request ends with a signal.
                                   token.isEmpty() ? getTokenOnFailure("There is no token") : getTokenOnSuccess(token);
                               },
                           .OnError =
                               [this](const QString& error) {
                                   LogAmazon("GetTokenListener onError");
                                   Q_EMIT getTokenOnFailure(error);
                               },
                           .OnCancel =
                               [this] {
                                   LogAmazon("GetTokenListener onCancel");
                                   Q_EMIT getTokenOnCancel();
                               }});
}

}  // namespace ulvar
