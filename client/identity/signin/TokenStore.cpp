/*
 * Holds one token in memory and a locked copy of it in the secret preferences. Read unlocks the
 * copy and parses it into info_, and SaveToken takes the opposite way. The getters look only at
 * info_, and only if it came from the endpoint in the present options. TokenKey depends on whether
 * info_ is set, so the order in which the methods ask for the name and change info_ matters.
 */
#include "client/identity/signin/TokenStore.h"

#include "client/core/Db.h"
#include "client/core/Options.h"
#include "client/core/Preferences.h"
#include "client/core/SecretService.h"
#include "client/core/ToQString.h"
#include "client/stage/FrameLoop.h"
#include "rules/model/Json.h"

namespace ulvar {

namespace {

constexpr TimeSpan LeastValidity = TimeSpan::FromSeconds(30);

std::string TokenEndpoint() { return Options<ConnectionOptions>().IdentitySettings.TokenEndpoint.toStdString(); }

std::optional<TokenInfo> ReadToken(const std::optional<QByteArray>& json) {
    try {
        if (json) return FromJson<TokenInfo>(json->toStdString());
    } catch (const JsonError&) {
        // The error isn't logged, because its text may quote the token.
    }
    // A copy that couldn't be unlocked ends here, too, just as one that is no valid JSON.
    Db::LogWarning("TokenInfo could not be deserialized.");
    return {};
}

}  // namespace

Promise<> TokenStore::Open() {
    // The first promise is kept and handed out again, so later calls don't ask the user once more.
    if (!opened_) {
        opened_ = info_ || !Secrets().HasKey(TokenKey()) ? Resolved() : SecretService::Unlock();
        opened_->Done(this, [this] { Read(); });
    }
    return *opened_;
}

void TokenStore::Read() {
    // A token that was saved while the user was still being asked is not replaced by the older
    // stored one. TokenKey also sets preference_, so it has to run before GetString.
    if (!info_ && Secrets().HasKey(TokenKey())) info_ = ReadToken(key_.Unlock(Secrets().GetString(preference_)));
}

TokenStore::~TokenStore() {
    if (Options<LoginOptions>().AlwaysNewUser) Secrets().DeleteKey(TokenKey());
}

/// The name under which the token is stored. It stays the same as long as a token is stored.
const QString& TokenStore::TokenKey() {
    if (!info_) {
        const bool isNew = Options<LoginOptions>().AlwaysNewUser;
        preference_ = isNew ? QString::fromStdString(Guid::NewGuid().ToString()) + "_token" : QStringLiteral("token");
    }
    return preference_;
}

bool TokenStore::IsFromHere() const { return info_ && info_->TokenEndpoint == TokenEndpoint(); }

std::optional<QString> TokenStore::AccessToken() const {
    // At 12:00:00 a token that expires at 12:00:30 is no longer given out, but one that expires at
    // 12:00:31 is.
    if (!IsFromHere() || info_->ExpiresOn.Ticks <= (FrameLoop::UtcNow() + LeastValidity).Ticks) return {};
    return ToQString(info_->AccessToken);
}

std::optional<QString> TokenStore::RefreshToken() const {
    if (!IsFromHere()) return {};
    return ToQString(info_->RefreshToken);
}

void TokenStore::SaveToken(TokenInfo info) {
    info.TokenEndpoint = TokenEndpoint();
    // Taken before info_ is set. From then on TokenKey keeps returning this name.
    const QString preference = TokenKey();
    const QString locked = key_.Lock(QByteArray::fromStdString(ToJson(info)));
    if (locked.isEmpty()) {
        Db::LogWarning("There is no safe place for the sign-in. It lasts until the end of the program.");
        // An older copy must not survive, or the next start would read an outdated token.
        Secrets().DeleteKey(preference);
    } else {
        Secrets().SetString(preference, locked);
    }
    info_ = std::move(info);
}

DateTime TokenStore::NoteFailure() {
    const DateTime now = FrameLoop::UtcNow();
    if (!IsFromHere()) return now;
    // The device's clock may have been set back since.
    if (!info_->FailsSince || info_->FailsSince->Ticks > now.Ticks) {
        info_->FailsSince = now;
        SaveToken(*info_);
    }
    return *info_->FailsSince;
}

void TokenStore::ForgetAccessToken() {
    info_->AccessToken.reset();
    // With no expiry left, AccessToken returns nothing. A token must be held when this is called.
    info_->ExpiresOn = {};
    SaveToken(*info_);
}

void TokenStore::Clear() {
    // The key is deleted before info_ is reset. Without info_, TokenKey would invent another name
    // for an AlwaysNewUser run, and the stored token would stay behind.
    Secrets().DeleteKey(TokenKey());
    info_.reset();
}

}  // namespace ulvar
