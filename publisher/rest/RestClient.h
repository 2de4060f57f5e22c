#pragma once

#include "client/core/Singleton.h"
#include "client/ports/online/Web.h"
#include "publisher/rest/RestCall.h"

namespace ulvar {

class OAuthGate;

/// Sends requests to the publisher's service.
///
///     RestClient::Instance()
///         .Send(rest::RequestGames(channel, "en"), this)
///         .Done(this, [this](const auto& reply) { Show(reply.Value); })
///         .Fail(this, [this](const auto& reply) { Say(reply.Error); });
///
/// A request is rejected if there is no answer within 20 seconds. Before it is sent, the user may have to sign in.
class RestClient : public QObject, public Singleton<RestClient> {
public:
    static constexpr double SecondsOfRequest = 20;

    explicit RestClient(OAuthGate& gate) : gate_(gate) {}

    /// Sends a request. If the owner is deleted before that, for example while the user signs in, nothing is sent.
    template <class Result>
    Promise<rest::RestReply<Result>> Send(const rest::RestCall<Result>& call, const QObject* owner = nullptr) {
        return Read(call, [&](const Take& take) { SendWithToken(call, owner, take); });
    }
    /// Sends a request with this access token, without waiting for another one.
    template <class Result>
    Promise<rest::RestReply<Result>> SendAtOnce(const rest::RestCall<Result>& call, const std::string& token) {
        return Read(call, [&](const Take& take) { Exchange(call, BaseUrl() + call.Route, token, take); });
    }

private:
    /// Takes the answer of the service or, if `error` isn't null, the reason why there is none.
    using Take = std::function<void(const WebReply& answer, const rest::WebError* error)>;

    template <class Result, class Start>
    Promise<rest::RestReply<Result>> Read(const rest::RestCall<Result>& call, const Start& start) {
        const Deferred<rest::RestReply<Result>> reply;
        start([=, this](const WebReply& answer, const rest::WebError* error) {
            if (error) return void(reply.Reject({.Error = *error}));
            rest::RestReply<Result> read;
            try {
                read.Value = call.Read({answer.Body.data(), static_cast<std::size_t>(answer.Body.size())});
            } catch (const JsonError& problem) {
                return void(reply.Reject({.Error = Unreadable(call, problem, answer)}));
            }
            if constexpr (requires { read.Value.Links; }) {
                const rest::Links& links = read.Value.Links;
                read.Next = PageAt(call, links.next);
                read.Prev = PageAt(call, links.prev);
                read.First = PageAt(call, links.first);
                read.Last = PageAt(call, links.last);
            }
            reply.Resolve(std::move(read));
        });
        return reply;
    }

    template <class Result>
    typename rest::RestReply<Result>::Page PageAt(const rest::RestCall<Result>& call, const rest::Text& link) {
        if (link.value_or("").empty()) return {};
        return [call, url = QString::fromStdString(*link)] {
            RestClient& client = Instance();
            return client.Read(call,
                               [&](const Take& take) { client.Exchange(call, url, client.TokenFor(call), take); });
        };
    }

    static QString BaseUrl();
    static rest::WebError Unreadable(const rest::RestRequest& request, const JsonError& problem,
                                     const WebReply& answer);
    void SendWithToken(const rest::RestRequest& request, const QObject* owner, const Take& take);
    std::string TokenFor(const rest::RestRequest& request) const;
    void Exchange(const rest::RestRequest& request, const QString& url, const std::string& token, const Take& take);

    OAuthGate& gate_;
};

}  // namespace ulvar
