#pragma once

#include "rules/base/DateTime.h"

namespace ulvar {

/// The tokens that the publisher's service returns for a successful sign-in.
struct AuthenticationTokens {
    std::optional<std::string> access_token;
    std::optional<std::string> refresh_token;
    /// How long the access token is valid, in seconds.
    int expires_in = 0;
    std::optional<std::string> scope;
    ULVAR_RECORD(AuthenticationTokens, access_token, refresh_token, expires_in, scope)

    /// When the access token becomes invalid, by this device's clock.
    DateTime expirationDate = {};
};

}  // namespace ulvar
