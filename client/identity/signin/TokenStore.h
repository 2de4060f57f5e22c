#pragma once

#include "client/core/ProtectedKey.h"
#include "rules/protocol/IdentityRecords.h"

namespace ulvar {

/// Keeps the token of the signed-in account. It is stored encrypted, so the user stays signed in after a restart. While
/// the program talks to another platform than the one that gave the token, the store acts as if it were empty.
class TokenStore {
public:
    TokenStore();
    /// Deletes the stored token of an account that was made for this run alone.
    ~TokenStore();

    /// The access token. Nothing when it expires within half a minute.
    std::optional<QString> AccessToken() const;
    /// The refresh token, which may be an empty text. Nothing when no token is stored.
    std::optional<QString> RefreshToken() const;
    /// The account that the stored token belongs to; empty when no token is stored.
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
