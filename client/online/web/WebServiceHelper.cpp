/*
 * Carries a platform command from its first sending to exactly one kind of end: a reply, a refusal
 * or an error. Start sends it with or without a token, and Take sorts the answer. Failures that
 * may pass go to Retry, which waits and sends again, while others go to the user through
 * AskWhetherToRetry. The shared Call holds the count of retries along the way, and a change of
 * generation_ ends calls that were sent before it.
 */
#include "client/online/web/WebServiceHelper.h"

#include "client/commands/core/Lifecycle.h"
#include "client/core/Options.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "rules/base/HalvexConstants.h"
#include "rules/model/RulesVersion.h"

namespace ulvar {

namespace {

/// Whether a status stands for a failure that may pass. A refused token may only have expired.
bool MayPass(int status) {
    constexpr std::array passing{401, 408, 423, 429, 444, 500, 502, 503, 504, 509};
    return std::ranges::find(passing, status) != passing.end();
}

}  // namespace

void WebServiceHelper::Start(const CallPtr& call) {
    call->Settings.Authorised ? SendWithFreshToken(call) : Send(call, {});
}

void WebServiceHelper::SendWithFreshToken(const CallPtr& call) {
    // An empty error has to be replaced, because End takes an empty text as success.
    ports::HalvexIdentityManager::Instance()
        .AccessToken()
        .Done(this, [=, this](const QString& token) { Send(call, token); })
        .Fail(this, [call](const QString& error) { call->End(error.isEmpty() ? "Offline" : error); });
}

void WebServiceHelper::Send(const CallPtr& call, const QString& token) {
    // Only the size of the JSON is logged, because a sign-in command can hold credentials.
    Db::Log("Sends " + call->Route + ", " + QString::number(call->Json.size()) + " bytes");
    const QString base = ulvar::Options<ConnectionOptions>().IdentitySettings.AccountApi;
    // The generation is copied at sending, so an answer that arrives after Logout no longer
    // matches and is dropped. IgnoreErrors is checked before that, so such a call resolves even
    // then, and its answer is never read.
    const auto take = [=, this, generation = generation_](const WebReply& reply) {
        if (call->Settings.IgnoreErrors) return call->End({});
        if (generation != generation_) return call->End("Aborted");
        Take(call, reply);
    };
    WebRequest request = CreateHttpRequest(token, base + '/' + call->Route, call->Json);
    request.Headers.emplace_back(QByteArray::fromStdString(HalvexConstants::HTTPHalvexVersionHeader()),
                                 QByteArray::number(GameLogicController::LogicVersion));
    request.Seconds = call->Settings.Seconds;
    // Success and failure both go to Take, which tells them apart by the reply's status and error.
    ports::Web::Instance().Send(request).Always(this, take);
}

WebRequest WebServiceHelper::CreateHttpRequest(const QString& token, const QString& url, const QByteArray& json) {
    return {
        .Url = url,
        .Verb = "POST",
        .Headers = {{"Content-Type", "application/json; charset=utf-8"}, {"Authorization", "Bearer " + token.toUtf8()}},
        .Body = json};
}

void WebServiceHelper::Take(const CallPtr& call, const WebReply& reply) {
    const QString error = call->Route + ": " + reply.Error;
    // Retries counts from 0, so with MostRetries at 3 the fourth sending is the last.
    const bool isLast = call->Retries >= MostRetries;
    // Without an HTTP status there was no answer. Once the retries are used up, the call ends
    // without a question to the user.
    if (reply.Status == 0) return isLast ? call->End(error) : Retry(call, 0, error);

    if (!reply.Error.isEmpty()) {
        Db::LogError(error);
        // The same password would be refused again, so neither a retry nor a question follows. For
        // other commands a 401 may be retried.
        const bool isWrongPassword = call->Asks == Question::Password && reply.Status == 401;
        if (isWrongPassword) return call->End(error);
        // A 503 is retried until the last attempt, but a 404 leads to the question at once.
        if (!isLast && MayPass(reply.Status)) return Retry(call, reply.Status, error);
        return AskWhetherToRetry(call, error);
    }
    QString refusal;
    try {
        // A refusal is a readable answer, so it ends the call without a retry. An empty one
        // resolves it.
        refusal = call->Read(reply.Body);
    } catch (...) {
        Db::LogException("The answer to " + call->Route + " cannot be read", std::current_exception());
        return AskWhetherToRetry(call, call->Route + ": unreadable");
    }
    // The log gets only the refusal, because the whole answer can hold a password.
    if (!refusal.isEmpty()) Db::LogError("Server API Error: " + call->Route + "\n" + refusal);
    call->End(refusal);
}

void WebServiceHelper::Retry(const CallPtr& call, int status, const QString& error) {
    // The count is also the delay: the retries wait 1, 2 and 3 seconds. A Logout during the wait
    // ends the call.
    FrameLoop::Instance().After(++call->Retries, this, [=, this, generation = generation_] {
        const bool isSigningIn = call->Asks != Question::Other;
        if (generation != generation_) return call->End("Aborted");
        // Ends without a reply, so that the user has to sign in anew.
        if (call->Asks == Question::Refresh && status == 401) return call->End({});
        // Sign-in commands stop here when no answer came, and store sign-ins also when the
        // platform refused them with 401.
        if (isSigningIn && (status == 0 || (call->Asks == Question::Store && status == 401))) return call->End(error);
        // The identity manager has to hear of the refusal before it is asked for a token again.
        if (status == 401 && call->Settings.Authorised) ports::HalvexIdentityManager::Instance().TokenRefused();
        SendWithFreshToken(call);
    });
}

void WebServiceHelper::AskWhetherToRetry(const CallPtr& call, const QString& error) {
    ports::YesNoActionPanelManager& dialog = ports::YesNoActionPanelManager::Instance();
    // The dialog shows another question already, and would never ask this one.
    if (dialog.Active()) return call->End(error);
    dialog
        .Show({Translate("Menu/NetworkError")})
        // The dialog has closed without an answer, such as when a game opens by itself.
        .Fail(this, [=] { call->End(error); })
        .Done(this, [=, this](bool again) {
            if (!again) {
                call->End(error);
                return Lifecycle::RestartApp();
            }
            // The user's consent allows a full new round of four sendings.
            call->Retries = 0;
            SendWithFreshToken(call);
        });
}

}  // namespace ulvar
