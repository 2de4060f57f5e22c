#pragma once

#include "client/identity/signin/WebClient.h"
#include "rules/model/Json.h"
#include "rules/protocol/WebReplies.h"

#include <QVariantMap>

namespace ulvar {

/// Why the account service refuses, as RFC 7807 has it.
struct ProblemDetails {
    int Status = 0;
    Text Title;
    Text Details;
    /// Everything else that it says.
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
/// A promise resolves with the reply and is rejected with the problem.
class ApiClient {
public:
    template <class Reply, class Command>
    Promise<ApiResult<Reply>> Call(const Command& command, std::stop_token stop = {}) {
        const Deferred<ApiResult<Reply>> ended;
        Send(command, ToJson(command), std::move(stop))
            .Fail([ended](const WebAnswer& answer) { ended.Reject({.Problem = ProblemOf(answer)}); })
            .Done([ended](const WebAnswer& answer) {
                ApiResult<Reply> result;
                try {
                    result.Reply = FromJson<Reply>(answer.Body.toStdString());
                } catch (const JsonError&) {
                    result.Problem.Title = "The reply of the account service is not understood.";
                }
                result.Problem.Title ? ended.Reject(result) : ended.Resolve(result);
            });
        return ended;
    }

private:
    Promise<WebAnswer> Send(const IHalvexApiCommandV2& command, const std::string& json, std::stop_token stop);
    static ProblemDetails ProblemOf(const WebAnswer& answer);

    WebClient web_;
};

}  // namespace ulvar
