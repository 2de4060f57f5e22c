#pragma once

#include "client/core/ProtectedKey.h"
#include "rules/protocol/IdentityRecords.h"

namespace ulvar {

/// The one record of a sign-in. It outlives the program, locked up so that nobody else can use it. While the program
/// talks to another platform than the one that gave the token, there is no record.
class TokenStore {
public:
    TokenStore();
    /// An account of this run alone leaves nothing behind.
    ~TokenStore();

    /// Nothing when it expires within half a minute.
    std::optional<QString> AccessToken() const;
    /// Even one that is empty, as long as there is a record.
    std::optional<QString> RefreshToken() const;
    /// Whose token it is; nobody's without a record.
    Guid Owner() const { return IsFromHere() ? info_->HalvexId : Guid(); }

    void SaveToken(TokenInfo info);
    void Clear();

private:
    const QString& TokenKey();
    bool IsFromHere() const;

    ProtectedKey key_;
    std::optional<TokenInfo> info_;
    QString preference_;
};

}  // namespace ulvar
