#pragma once

#include "rules/model/PlatformRecords.h"

/// What the platform's token endpoint answers, and what its tokens say. Times are seconds since 1970.
namespace ulvar {

struct IdentityServerTokenAnswer {
    Text access_token;
    int expires_in = 0;
    Text token_type;
    Text refresh_token;
    ULVAR_RECORD(IdentityServerTokenAnswer, access_token, expires_in, token_type, refresh_token)
};

/// All that an access token says.
struct JWTToken {
    std::int64_t nbf = 0;
    std::int64_t exp = 0;
    Text iss;
    std::optional<std::vector<std::string>> aud;
    Text client_id;
    Text sub;
    std::int64_t auth_time = 0;
    Text idp;
    /// The account.
    Text halvexuserid;
    std::optional<std::vector<std::string>> scope;
    std::optional<std::vector<std::string>> amr;
    ULVAR_RECORD(JWTToken, nbf, exp, iss, aud, client_id, sub, auth_time, idp, halvexuserid, scope, amr)
};

/// The part of it that a client reads, whatever form the rest has.
struct AccessTokenClaims {
    std::int64_t exp = 0;
    Text sub;
    Text halvexuserid;
    ULVAR_RECORD(AccessTokenClaims, exp, sub, halvexuserid)
};

/// A client's record of a sign-in.
struct TokenInfo {
    Text AccessToken;
    Text RefreshToken;
    DateTime ExpiresOn;
    Guid HalvexId;
    /// The address that gave it. Nobody else may see the tokens.
    Text TokenEndpoint;
    /// When it first failed to renew the token, by an error of its own. Nothing if it never has.
    std::optional<DateTime> FailsSince;
    ULVAR_RECORD(TokenInfo, AccessToken, RefreshToken, ExpiresOn, HalvexId, TokenEndpoint, FailsSince)
};

/// The account to which a sign-in with somebody else's account belongs.
struct ThirdPartyLoginInfo {
    Text HalvexAccountId;
    ULVAR_RECORD(ThirdPartyLoginInfo, HalvexAccountId)
};

}  // namespace ulvar
