#include "tests/platform/Accounts.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QUuid>

namespace ulvar {

namespace {

QByteArray PartOfToken(const QJsonObject& json) {
    return QJsonDocument(json)
        .toJson(QJsonDocument::Compact)
        .toBase64(QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals);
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

QByteArray Accounts::Issue(const Guid& account, qint64 now, int seconds) {
    const QString id = QString::fromStdString(account.ToString());
    const QByteArray token = PartOfToken({{"alg", "none"}, {"typ", "JWT"}}) + '.' +
                             PartOfToken({{"exp", now + seconds}, {"sub", id}, {"halvexuserid", id}}) + '.' +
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
        if (refresh.isEmpty() || issued.Refresh != refresh) continue;
        issued.Refresh.clear();
        return issued.Account;
    }
    return {};
}

}  // namespace ulvar
