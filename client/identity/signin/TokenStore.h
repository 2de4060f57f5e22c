#pragma once

#include "client/core/Promise.h"
#include "client/core/ProtectedKey.h"
#include "rules/protocol/IdentityRecords.h"

namespace ulvar {

/// Keeps the token of the signed-in account. It is stored encrypted, so the user stays signed in after a restart. While
/// the program talks to another platform than the one that gave the token, the store acts as if it were empty.
class TokenStore : public QObject {
public:
    TokenStore() { Read(); }
    /// Deletes the stored token of an account that was made for this run alone.
    ~TokenStore();

    /// Lets the user unlock the desktop's store of secrets if the stored token can't be read without it. Ends when that
    /// is over, whether the token can be read or not. The user is asked at most once.
    Promise<> Open();
    /// The access token. Nothing when it expires within half a minute.
    std::optional<QString> AccessToken() const;
    /// The refresh token, which may be an empty text. Nothing when no token is stored.
    std::optional<QString> RefreshToken() const;
    /// The account that the stored token belongs to; empty when no token is stored.
    Guid Owner() const { return IsFromHere() ? info_->HalvexId : Guid(); }

    void SaveToken(TokenInfo info);
    /// Notes that the endpoint has failed to renew the stored token, and returns when it first did so.
    DateTime NoteFailure();
    /// Keeps only the refresh token.
    void ForgetAccessToken();
    void Clear();

private:
    void Read();
    const QString& TokenKey();
    bool IsFromHere() const;

    ProtectedKey key_;
    std::optional<TokenInfo> info_;
    QString preference_;
    std::optional<Promise<>> opened_;
};

}  // namespace ulvar
