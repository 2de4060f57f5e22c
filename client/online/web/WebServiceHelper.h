#pragma once

#include "client/core/Promise.h"
#include "client/ports/online/Web.h"
#include "client/stage/FrameLoop.h"
#include "rules/model/Json.h"
#include "rules/protocol/WebReplies.h"

#include <QString>

namespace ulvar {

/// Sends the platform's web commands. Short troubles pass unnoticed: a command is sent up to four times, each time with
/// a fresh token. Then people are asked whether to try again.
///
///     web.ApiCall<EmptyApiReply>(UploadLogApiCommand{...}).Done(this, [this](const auto& result) { ... });
class WebServiceHelper : public QObject {
public:
    static constexpr int MostRetries = 3;

    struct Options {
        /// With the account's token.
        bool Authorised = true;
        /// Whatever comes of it is a success without a reply.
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

    /// Nothing that runs is sent again.
    void Logout() { ++generation_; }

    /// A call in somebody's name, or in nobody's. It is not sent yet.
    static WebRequest CreateHttpRequest(const QString& token, const QString& url, const QByteArray& json);

private:
    /// What a command asks for. Those that sign people in cannot ask for a token themselves.
    enum class Question { Other, Password, Refresh, Store };

    struct Call {
        QString Route;
        QByteArray Json;
        Options Settings;
        Question Asks = Question::Other;
        /// Why the platform has refused, or nothing. Throws for a reply that cannot be read.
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
