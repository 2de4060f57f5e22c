#include "publisher/core/OAuthGate.h"

#include "client/core/Options.h"
#include "client/core/Preferences.h"
#include "client/stage/FrameLoop.h"
#include "publisher/core/Introduction.h"
#include "publisher/core/PublisherLog.h"
#include "publisher/core/StringCipher.h"
#include "publisher/rest/Accounts.h"
#include "publisher/rest/RestClient.h"

namespace ulvar {

namespace {

const QString RefreshTokenKey = QStringLiteral("RefreshToken");
const QString NoUser = QStringLiteral("null");

const rest::WebError GaveUp{.error = "Abort", .error_description = "User didn't complete the SSO"};

/// Whether the tokens are valid and allow requests of this kind.
bool Do(const std::optional<AuthenticationTokens>& tokens, TokenKind kind) {
    const char* const scope = kind == TokenKind::Public ? "public" : "private";
    return tokens && tokens->expirationDate.Ticks >= FrameLoop::UtcNow().Ticks &&
           tokens->scope.value_or("").find(scope) != std::string::npos;
}

QString ClientSecret() {
    const PublisherOptions& options = Options<PublisherOptions>();
    return StringCipher::Decrypt(options.ClientSecret, options.ClientSecretPassPhrase).value_or(options.ClientSecret);
}

/// The address of the service, which is stored with the sign-in, so that the sign-in isn't sent to another service.
QByteArray Owner() { return Options<PublisherOptions>().GetApiBaseUrl().toUtf8() + '\n'; }

rest::WebError WhyNoAnswer(const WebReply& reply) {
    if (reply.Error == "Timeout") return {.error = "timeout", .error_description = "The request timed out"};
    return {.error = "no_response", .error_description = "There was no response"};
}

/// Reads the tokens in an answer. Empty when there is no access token in it, whatever the answer's status is.
std::optional<AuthenticationTokens> ReadTokens(const WebReply& reply) {
    if (!reply.Error.isEmpty()) return {};
    try {
        auto tokens = FromJson<AuthenticationTokens>(reply.Body.toStdString());
        if (tokens.access_token.value_or("").empty()) return {};
        tokens.expirationDate = FrameLoop::UtcNow() + TimeSpan::FromSeconds(tokens.expires_in);
        return tokens;
    } catch (const JsonError&) {
        return {};
    }
}

}  // namespace

Promise<rest::WebError> OAuthGate::GetAccessToken(TokenKind kind) {
    const bool isThere = Do(private_, kind) || (kind == TokenKind::Public && Do(public_, kind));
    if (isThere) return Resolved(rest::WebError());
    if (const auto waiting = waiting_.find(kind); waiting != waiting_.end()) return waiting->second;

    const Deferred<rest::WebError> end;
    waiting_.emplace(kind, end);
    kind == TokenKind::Public ? FetchPublicToken() : FetchPrivateToken();
    return end;
}

std::string OAuthGate::AccessToken(TokenKind kind) const {
    const bool isPersons = Do(private_, kind) || kind == TokenKind::Private;
    const std::optional<AuthenticationTokens>& tokens = isPersons ? private_ : public_;
    return tokens ? tokens->access_token.value_or("") : std::string();
}

void OAuthGate::TokenRefused(const std::string& accessToken) {
    for (std::optional<AuthenticationTokens>* tokens : {&private_, &public_}) {
        // Only the access token counts as invalid. The refresh token can still fetch a new one.
        if (*tokens && (*tokens)->access_token == accessToken) (*tokens)->expirationDate = {};
    }
}

void OAuthGate::FetchPublicToken() {
    RequestTokens("client_credentials", {})
        .Done(this,
              [this](const TokenReply& reply) {
                  public_ = reply.Value;
                  End(TokenKind::Public, {});
              })
        .Fail(this, [this](const TokenReply& reply) { End(TokenKind::Public, reply.Error); });
}

void OAuthGate::FetchPrivateToken() {
    const QString refreshToken = RefreshToken();
    if (refreshToken.isEmpty()) return Ask();
    RequestTokens("refresh_token", {{"refresh_token", refreshToken}})
        .Done(person_,
              [this](const TokenReply& reply) {
                  // Stores the new refresh token at once, because the old one can't be used a second time.
                  Keep(reply.Value);
                  AskWhoHas(reply.Value).Always(person_, [this](const UserReply& details) { Welcome(details); });
              })
        .Fail(person_, [this](const TokenReply& reply) {
            constexpr int LeastRefusal = 400;
            if (reply.Error.status >= LeastRefusal) Forget();
            Ask();
        });
}

void OAuthGate::Ask() {
    if (ask_) return ask_();
    End(TokenKind::Private, rest::WebError{.error = "SetSSOHandler() must be called first"});
}

Promise<rest::WebError> OAuthGate::SignIn(const QString& login, const QString& password) {
    const Deferred<rest::WebError> end;
    RequestTokens("password", {{"username", login}, {"password", password}})
        .Done(this,
              [=, this, attempt = attempt_](const TokenReply& reply) {
                  // The new tokens are stored only after the account's details have arrived. Until then the user can go
                  // back, and the last account stays signed in.
                  AskWhoHas(reply.Value).Always(this, [=, this](const UserReply& details) {
                      if (attempt != attempt_) return void(end.Reject(GaveUp));
                      Keep(reply.Value);
                      user_.reset();
                      Welcome(details);
                      end.Resolve();
                  });
              })
        .Fail(this, [=](const TokenReply& reply) { end.Reject(reply.Error); });
    return end;
}

Promise<OAuthGate::UserReply> OAuthGate::AskWhoHas(const AuthenticationTokens& tokens) {
    return RestClient::Instance().SendAtOnce(rest::GetUserDetails(rest::AllExtras), tokens.access_token.value_or(""));
}

void OAuthGate::Keep(const AuthenticationTokens& tokens) {
    private_ = tokens;
    StoreRefreshToken();
}

void OAuthGate::Welcome(const UserReply& details) {
    // The user is signed in even if the details couldn't be loaded.
    if (!details.Error.error) user_ = details.Value;
    Prefs().SetString(pref::PublishersUser, user_ ? QString::number(user_->user_id) : NoUser);
    Q_EMIT personChanged();
    End(TokenKind::Private, {});
}

void OAuthGate::GiveUp() {
    StopSignIn();
    End(TokenKind::Private, GaveUp);
}

void OAuthGate::LogOut() {
    person_.Begin();
    Forget();
    GiveUp();
}

void OAuthGate::Forget() {
    private_.reset();
    user_.reset();
    Secrets().DeleteKey(RefreshTokenKey);
    Prefs().SetString(pref::PublishersUser, NoUser);
    Q_EMIT personChanged();
}

void OAuthGate::End(TokenKind kind, const std::optional<rest::WebError>& error) {
    // The promise is taken out first, so that a callback can ask for a token again.
    const auto waiting = waiting_.extract(kind);
    if (waiting.empty()) return;
    error ? waiting.mapped().Reject(*error) : waiting.mapped().Resolve();
}

Promise<OAuthGate::TokenReply> OAuthGate::RequestTokens(const QString& grant, const Fields& secrets) {
    const PublisherOptions& options = Options<PublisherOptions>();
    Fields fields{{"grant_type", grant}, {"client_id", options.ClientId}, {"client_secret", ClientSecret()}};
    fields.insert(fields.end(), secrets.begin(), secrets.end());
    QStringList form;
    for (const auto& [name, value] : fields) form += rest::Field(name, value);

    const QString url = options.GetApiBaseUrl() + "/main/v2/oauth/token";
    QJsonObject details{{"url", url}, {"grant_type", grant}, {"client_id", options.ClientId}};
    PublisherLog::Write(Severity::Info, "OAuthGate.sender", "Getting access token", details);
    const Deferred<TokenReply> end;
    ports::Web::Instance()
        .Send({.Url = url,
               .Verb = "POST",
               .Headers = {{"User-Agent", Introduction::UserAgent()},
                           {"Cache-Control", "no-cache"},
                           {"Content-Type", "application/x-www-form-urlencoded"}},
               .Body = form.join('&').toLatin1(),
               .Seconds = RestClient::SecondsOfRequest,
               .PinnedKeys = options.RestAPIPinPublicKeys})
        .Always(this, [=](const WebReply& reply) mutable {
            const std::optional<AuthenticationTokens> tokens = ReadTokens(reply);
            if (tokens) return void(end.Resolve({*tokens}));
            const rest::WebError error =
                reply.Status == 0 ? WhyNoAnswer(reply) : rest::WebError::From(reply.Status, reply.Body.toStdString());
            error.Describe(details, fields);
            PublisherLog::Write(Severity::Error, "OAuthGate.receiver", "Access token failure", details);
            end.Reject({.Error = error});
        });
    return end;
}

QString OAuthGate::RefreshToken() {
    if (private_ && !private_->refresh_token.value_or("").empty())
        return QString::fromStdString(*private_->refresh_token);
    const std::optional<QByteArray> stored = key_.Unlock(Secrets().GetString(RefreshTokenKey));
    const QByteArray owner = Owner();
    return stored && stored->startsWith(owner) ? QString::fromUtf8(stored->sliced(owner.size())) : QString();
}

void OAuthGate::StoreRefreshToken() {
    const std::string token = private_->refresh_token.value_or("");
    if (token.empty()) return;
    const QString locked = key_.Lock(Owner() + QByteArray::fromStdString(token));
    locked.isEmpty() ? Secrets().DeleteKey(RefreshTokenKey) : Secrets().SetString(RefreshTokenKey, locked);
}

}  // namespace ulvar
