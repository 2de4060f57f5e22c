#pragma once

#include "client/ports/online/Web.h"
#include "rules/model/Json.h"
#include "rules/protocol/WebReplies.h"

#include <QVariantMap>

namespace ulvar {

/// Why the account service refuses a command, as RFC 7807 has it.
struct ProblemDetails {
    int Status = 0;
    Text Title;
    Text Details;
    /// The problem's other members, by name.
    QVariantMap Extensions;
};

template <class T>
struct ApiResult {
    T Reply;
    ProblemDetails Problem;
};

/// Sends commands to the account service:
///
///     accounts.Call<RegisterAccountReply>(command).Done([](const ApiResult<RegisterAccountReply>& result) { … });
///
/// The promise resolves with the service's reply, and is rejected with the problem.
class ApiClient {
public:
    template <class Reply, class Command>
    Promise<ApiResult<Reply>> Call(const Command& command) {
        const Deferred<ApiResult<Reply>> ended;
        Send(command, ToJson(command))
            .Fail([ended](const WebReply& reply) { ended.Reject({.Problem = ProblemOf(reply)}); })
            .Done([ended](const WebReply& reply) {
                ApiResult<Reply> result;
                try {
                    result.Reply = FromJson<Reply>(reply.Body.toStdString());
                } catch (const JsonError&) {
                    result.Problem.Title = Undecided("its reply is not understood");
                }
                result.Problem.Title ? ended.Reject(result) : ended.Resolve(result);
            });
        return ended;
    }

private:
    static Promise<WebReply> Send(const IHalvexApiCommandV2& command, const std::string& json);
    static ProblemDetails ProblemOf(const WebReply& reply);
    /// The title of a problem that the service itself hasn't named. The technical reason goes to the log.
    static std::string Undecided(const QString& why);
};

}  // namespace ulvar
