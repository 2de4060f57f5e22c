/*
 * Keeps accounts, the store logins that lead to them and the issued tokens in maps in memory.
 * Logins and tokens hold the id of an account, not its address, so whoever has a token looks the
 * account up by that id. Finding a token compares no times; the caller has to look at its expiry.
 */
#include "tests/platform/Accounts.h"

#include "rules/model/Json.h"

#include <QUuid>

namespace ulvar {

namespace {

QByteArray PartOfToken(const std::string& json) {
    // This alphabet has no dot, so the dots between the parts stay unambiguous.
    return QByteArray::fromStdString(json).toBase64(QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals);
}

}  // namespace

Account* Accounts::Register(const QString& email, const QString& password, const std::string& name) {
    for (const auto& [id, account] : accounts_)
        if (account.Email == email) return nullptr;
    const Guid id = Guid::NewGuid();
    Account& account = accounts_[id];
    account.Email = email;
    account.Password = password;
    account.Profile.HalvexId = id;
    account.Profile.DisplayName = name;
    // Stays valid while others register, as a map does not move its entries.
    return &account;
}

Account* Accounts::Find(const Guid& id) {
    const auto found = accounts_.find(id);
    return found == accounts_.end() ? nullptr : &found->second;
}

Account* Accounts::FindByPassword(const QString& email, const QString& password) {
    for (auto& [id, account] : accounts_)
        if (account.Email == email && account.Password == password) return &account;
    return nullptr;
}

Account& Accounts::FindOrRegister(const std::string& proof) {
    // A reference into the map: the first use of a proof makes an empty entry, which is filled
    // below. An id whose account is gone leads to a new account, too.
    Text& id = logins_[proof].HalvexAccountId;
    if (Account* known = id ? Find(*Guid::Parse(*id)) : nullptr) return *known;
    const QString email = QUuid::createUuid().toString(QUuid::Id128) + "@example.org";
    Account& account = *Register(email, QUuid::createUuid().toString(), "Player " + email.first(4).toStdString());
    id = account.Profile.HalvexId.ToString();
    return account;
}

QByteArray Accounts::Issue(const Guid& account, qint64 now, int seconds) {
    const std::string id = account.ToString();
    const JWTToken claims{.nbf = now, .exp = now + seconds, .sub = id, .auth_time = now, .halvexuserid = id};
    // The random last part keeps tokens apart that one account gets within the same second.
    const QByteArray token = PartOfToken(R"({"alg":"none","typ":"JWT"})") + '.' + PartOfToken(ToJson(claims)) + '.' +
                             QUuid::createUuid().toByteArray(QUuid::Id128);
    tokens_[token] = {account, now + seconds, QUuid::createUuid().toByteArray(QUuid::Id128)};
    return token;
}

const IssuedToken* Accounts::FindToken(const QByteArray& token) const {
    const auto found = tokens_.find(token);
    return found == tokens_.end() ? nullptr : &found->second;
}

std::optional<Guid> Accounts::UseRefreshToken(const QByteArray& refresh) {
    for (auto& [token, issued] : tokens_) {
        // Used refresh tokens are left empty, so an empty one would match them.
        if (refresh.isEmpty() || issued.Refresh != refresh) continue;
        issued.Refresh.clear();
        return issued.Account;
    }
    return {};
}

}  // namespace ulvar
