/*
 * Turns a proof of identity into form fields, posts them to the token endpoint and saves the token
 * that comes back. The public sign-in methods only build the fields; Download sends them, sorts
 * refusals into final and passing ones, and fills the token store before it resolves the promise.
 * A renewal reads its refresh token from that store and compares the two again when the answer
 * arrives, to notice that the account has changed meanwhile. The order of the fields matters:
 * Download recognises a renewal by the value of the first field and finds the old refresh token in
 * the last.
 */
#include "client/identity/signin/TokenDownloader.h"

#include "client/core/Db.h"
#include "client/core/DeviceClock.h"
#include "client/core/Options.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/identity/signin/LoginStrategy.h"
#include "client/ports/online/Web.h"
#include "client/stage/FrameLoop.h"
#include "rules/model/Json.h"

#include <QFile>
#include <QUrl>

namespace ulvar {

namespace {

// In seconds since 1970, the unit of a token's exp claim.
constexpr std::int64_t EndOfYear9999 = 253'402'300'799;

bool IsBlank(const QString& text) { return text.trimmed().isEmpty(); }

/// The claims in an access token: its owner and when it expires. They stand in the middle one of the token's three
/// parts. The signature is the platform's business.
AccessTokenClaims ClaimsOf(const std::string& token) {
    // The parts are parted by dots, so "a.b.c" gives b. For a token without a dot, value(1) is an
    // empty array instead of an access out of range.
    const QByteArrayList parts = QByteArray::fromStdString(token).split('.');
    const auto payload = QByteArray::fromBase64Encoding(
        parts.value(1), QByteArray::Base64UrlEncoding | QByteArray::AbortOnBase64DecodingErrors);
    return FromJson<AccessTokenClaims>(payload.decoded.toStdString());
}

/// The token in the endpoint's answer. Nothing when the answer isn't that of a token endpoint.
std::optional<TokenInfo> ReadAnswer(const QByteArray& body) {
    try {
        const auto answer = FromJson<IdentityServerTokenAnswer>(body.toStdString());
        const AccessTokenClaims claims = ClaimsOf(answer.access_token.value_or(""));
        const std::optional<Guid> account = Guid::Parse(claims.halvexuserid.value_or(""));
        // The range is checked before the seconds become milliseconds, so the multiplication by
        // 1000 can't overflow. An account that isn't a Guid makes the whole answer worthless,
        // because the token could not be assigned to an owner.
        if (!account || claims.exp < 0 || claims.exp > EndOfYear9999) return {};
        return TokenInfo{answer.access_token, answer.refresh_token, UtcTimeOf(claims.exp * 1000), *account};
    } catch (const JsonError&) {
        // Broken JSON counts as no answer, which Download treats as a passing trouble and not as a
        // refusal.
        return {};
    }
}

/// Whether the token endpoint itself has refused the user. A server that is out of order, or a hotel network's sign-in
/// page, decides nothing about the user.
bool IsDecision(const WebReply& refusal) {
    // A 400 with a JSON body is a decision. A 403 whose body begins with "<" is a web page and is
    // none, and neither is a 408, a 429, a 500 or the status 0 of a request without an answer.
    constexpr int RequestTimeout = 408, TooManyRequests = 429;
    const bool isRefused = refusal.Status >= 400 && refusal.Status < 500;
    return isRefused && refusal.Status != RequestTimeout && refusal.Status != TooManyRequests &&
           !refusal.Body.trimmed().startsWith('<');
}

}  // namespace

/// An endpoint that fails over an old token would do so for ever. But most errors of a server pass.
bool TokenDownloader::FailsForGood(int status) {
    constexpr int InternalError = 500;
    // NoteFailure writes to the store, so it runs only after the status has been found to be 500.
    // The first failure returns about the present moment and gives false; one that comes five
    // minutes or more after the first noted one gives true.
    return status == InternalError && FrameLoop::UtcNow() - store_.NoteFailure() >= TimeSpan::FromMinutes(5);
}

QString TokenDownloader::Unreachable() { return Translate("Account/Unreachable"); }

Promise<QString> TokenDownloader::ByRefreshToken(std::stop_token stop) {
    const std::optional<QString> token = store_.RefreshToken();
    if (!token) return Rejected(QString("No valid refreshtoken"));
    // No scope is added here. Download takes the last field for the old refresh token, and a scope
    // would stand in its place.
    return Download({{"grant_type", "refresh_token"}, {"refresh_token", *token}}, std::move(stop));
}

Promise<QString> TokenDownloader::ByUserNameAndPassword(const Credentials& credentials, std::stop_token stop) {
    Fields fields{{"grant_type", "password"}, {"username", credentials.UserName}, {"password", credentials.Password}};
    return Download(WithScope(std::move(fields)), std::move(stop));
}

Promise<QString> TokenDownloader::ByAndroid(const QString& serverAuthCode, std::stop_token stop) {
    Fields fields{{"grant_type", "googleplaygames"}, {"token", serverAuthCode}, {"prefix", ParameterHolder::Prefix}};
    return Download(WithScope(std::move(fields)), std::move(stop));
}

Promise<QString> TokenDownloader::BySteam(const QString& ticket, std::stop_token stop) {
    // The path is relative, so the file is looked for in the working directory. If it can't be
    // opened, nothing is sent.
    QFile file("steam_appid.txt");
    if (!file.open(QFile::ReadOnly)) return Rejected(QString("Cannot read steam_appid.txt"));
    Fields fields{{"grant_type", "steam"},
                  {"token", ticket},
                  {"steam_appid", QString::fromUtf8(file.readAll())},
                  {"prefix", ParameterHolder::Prefix}};
    return Download(WithScope(std::move(fields)), std::move(stop));
}

Promise<QString> TokenDownloader::ByGameCenter(const AppleIdentityVerificationData& proof, std::stop_token stop) {
    Fields fields{{"grant_type", "applegamecenter"},
                  {"prefix", ParameterHolder::Prefix},
                  {"playerid", ToQString(proof.PlayerId)},
                  {"teamplayerid", ToQString(proof.TeamPlayerId)},
                  {"bundleid", ToQString(proof.BundleId)},
                  {"publickeyurl", ToQString(proof.PublicKeyUrl)},
                  {"signature", ToQString(proof.Signature)},
                  {"salt", ToQString(proof.Salt)},
                  {"timestamp", QString::number(proof.Timestamp)}};
    return Download(WithScope(std::move(fields)), std::move(stop));
}

TokenDownloader::Fields TokenDownloader::WithScope(Fields fields) {
    const QString& scope = Options<ConnectionOptions>().IdentitySettings.Scope;
    // The scope goes to the end, so that grant_type stays the first field. A blank scope is left
    // out instead of being sent as an empty value.
    if (!IsBlank(scope)) fields.emplace_back("scope", scope);
    return fields;
}

Promise<QString> TokenDownloader::Download(const Fields& fields, std::stop_token stop) {
    const auto& settings = Options<ConnectionOptions>().IdentitySettings;
    if (IsBlank(settings.ClientId)) return Rejected(QString("There is no client id."));
    const QString client = settings.ClientId + ':' + settings.ClientSecret;
    QByteArrayList form;
    // Only the values are encoded, since the names are plain words from this class. A password
    // "a&b" is sent as "a%26b"; unencoded, the "&" would begin a new field.
    for (const auto& [name, value] : fields) form += name + '=' + QUrl::toPercentEncoding(value);

    const bool isRenewal = fields.front().second == "refresh_token";
    const Deferred<QString> token;
    EndWhenStopped(token, stop);
    // If the stop has come before the request, the promise may have ended already, and then
    // nothing is sent.
    if (token.IsFulfilled()) return token;
    // The detail goes to the log. The caller gets the fixed text of Unreachable, by which it can
    // tell this case from a refusal.
    const auto tryLater = [token](const QString& why) {
        Db::Log("The token endpoint has given no token: " + why);
        token.Reject(Unreachable());
    };
    // The stop token isn't handed to the request. A stop ends the promise alone, while the answer
    // is still awaited, because a renewal may bring a new refresh token that has to be kept.
    ports::Web::Instance()
        .Send({.Url = settings.TokenEndpoint,
               .Verb = "POST",
               .Headers = {{"Content-Type", "application/x-www-form-urlencoded"},
                           {"Authorization", "Basic " + client.toUtf8().toBase64()}},
               .Body = form.join('&'),
               .Seconds = SecondsOfRequest})
        .Fail(this,
              [=, this](const WebReply& reply) {
                  if (token.IsFulfilled()) return;
                  // FailsForGood is asked only for a renewal that got no decision, as it notes the
                  // failure against the stored token. A 500 after a password therefore always
                  // means to try later.
                  if (!IsDecision(reply) && !(isRenewal && FailsForGood(reply.Status))) return tryLater(reply.Error);
                  const QString said = QString::fromUtf8(reply.Body);
                  // The server's own words are preferred to the general error. They may repeat a
                  // field of the request, so they pass through WithoutSent first.
                  token.Reject(WithoutSent(IsBlank(said) ? reply.Error : said, fields));
              })
        .Done(this, [=, this](const WebReply& reply) {
            const std::optional<TokenInfo> info = ReadAnswer(reply.Body);
            // The old refresh token is used up. So the new one is kept even if nobody waits for it, unless somebody has
            // signed in or out meanwhile.
            const bool isLate = isRenewal ? store_.RefreshToken() != fields.back().second : token.IsFulfilled();
            if (isLate) return void(token.Reject(QString("Signed out.")));
            if (!info) {
                tryLater("its answer is not understood");
            } else {
                // Saving comes first, so that whoever waits for the promise finds the new token in
                // the store.
                store_.SaveToken(*info);
                token.Resolve(ToQString(info->AccessToken));
            }
        });
    return token;
}

}  // namespace ulvar
