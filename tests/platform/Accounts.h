#pragma once

#include "rules/protocol/AccountRecords.h"
#include "rules/protocol/IdentityRecords.h"

#include <QByteArray>
#include <QString>
#include <map>
#include <optional>

namespace ulvar {

/// An account as the platform keeps it.
struct Account {
    QString Email;
    QString Password;
    HalvexAccountInfo Profile;
    bool IsAdministrator = false;
    bool IsLookingForGame = false;
    /// Counts as online without a device.
    bool IsAlwaysOnline = false;
};

struct IssuedToken {
    Guid Account;
    qint64 ExpiresOn = 0;
    QByteArray Refresh;
};

/// Who may sign in, and the tokens that they have got. Times are seconds since 1970.
class Accounts {
public:
    static constexpr int SecondsOfToken = 3600;

    /// Nothing when there is one with this e-mail already.
    Account* Register(const QString& email, const QString& password, const std::string& name);
    Account* Find(const Guid& id);
    Account* FindByPassword(const QString& email, const QString& password);
    /// Of somebody for whom a store vouches. The first time makes one.
    Account& FindOrRegister(const std::string& proof);
    std::map<Guid, Account>& All() { return accounts_; }

    /// A token in three parts, of which clients read the second.
    QByteArray Issue(const Guid& account, qint64 now, int seconds = SecondsOfToken);
    const IssuedToken* FindToken(const QByteArray& token) const;
    /// Each refresh token serves once.
    std::optional<Guid> UseRefreshToken(const QByteArray& token);
    void RevokeAll() { tokens_.clear(); }

private:
    std::map<Guid, Account> accounts_;
    std::map<std::string, ThirdPartyLoginInfo> logins_;
    std::map<QByteArray, IssuedToken> tokens_;
};

}  // namespace ulvar
