#pragma once

#include "client/core/Promise.h"
#include "client/ports/online/Web.h"
#include "client/stage/FrameLoop.h"
#include "rules/model/Json.h"
#include "rules/protocol/WebReplies.h"

#include <QString>

namespace ulvar {

/// Sends the platform's web commands. A command that fails for a moment is sent up to four times, each time with a
/// fresh token. After that the user is asked whether to try again.
///
///     web.ApiCall<EmptyApiReply>(UploadLogApiCommand{...}).Done(this, [this](const auto& result) { ... });
class WebServiceHelper : public QObject {
public:
    static constexpr int MostRetries = 3;

    struct Options {
        /// Whether the command is sent with the account's token.
        bool Authorised = true;
        /// Whether the call resolves without a reply even if the command fails.
        bool IgnoreErrors = false;
        double Seconds = 60;
    };

    template <class Reply, class Command>
    Promise<ApiReplyWrapper<Reply>> ApiCall(const Command& command, const Options& options = {}) {
        const Deferred<ApiReplyWrapper<Reply>> result;
        const auto reply = std::make_shared<ApiReplyWrapper<Reply>>();
        Call call{.Route = QString::fromStdString(command.Command()),
                  .Json = QByteArray::fromStdString(ToJson(command)),
                  .Settings = options};
        call.Asks = std::is_same_v<Command, TokenByCredsApiCommand>     ? Question::Password
                    : std::is_same_v<Command, TokenByRefreshApiCommand> ? Question::Refresh
                    : std::is_same_v<Command, RegisterOrLoginUserWithAppleAccountApiCommand> ||
                            std::is_same_v<Command, RegisterOrLoginUserWithGoogleAccountApiCommand>
                        ? Question::Store
                        : Question::Other;
        call.Read = [reply](const QByteArray& body) {
            reply->Reply = FromJson<Reply>(body.toStdString());
            return QString::fromStdString(reply->Reply->Refusal());
        };
        call.End = [reply, result](const QString& error) {
            if (error.isEmpty()) return void(result.Resolve(*reply));
            reply->ClientError = error.toStdString();
            result.Reject(*reply);
        };
        Start(std::make_shared<Call>(std::move(call)));
        return result;
    }

    /// Ends all calls that are under way, without another attempt.
    void Logout() { ++generation_; }

    /// Makes a request with the account's token, or with an empty one. It isn't sent yet.
    static WebRequest CreateHttpRequest(const QString& token, const QString& url, const QByteArray& json);

private:
    /// What a command asks for. Commands that sign the user in can't ask for a token themselves.
    enum class Question { Other, Password, Refresh, Store };

    struct Call {
        QString Route;
        QByteArray Json;
        Options Settings;
        Question Asks = Question::Other;
        /// Reads the reply, and returns why the platform has refused; empty if it hasn't. Throws if it can't be read.
        std::function<QString(const QByteArray& body)> Read;
        std::function<void(const QString& error)> End;
        int Retries = 0;
    };
    using CallPtr = std::shared_ptr<Call>;

    void Start(const CallPtr& call);
    void SendWithFreshToken(const CallPtr& call);
    void Send(const CallPtr& call, const QString& token);
    void Take(const CallPtr& call, const WebReply& reply);
    void Retry(const CallPtr& call, int status, const QString& error);
    void AskWhetherToRetry(const CallPtr& call, const QString& error);

    int generation_ = 0;
};

}  // namespace ulvar
