#pragma once

#include "rules/base/DateTime.h"

namespace ulvar {

/// What the service gives to whoever has shown who they are.
struct AuthenticationTokens {
    std::optional<std::string> access_token;
    std::optional<std::string> refresh_token;
    /// Seconds.
    int expires_in = 0;
    std::optional<std::string> scope;
    ULVAR_RECORD(AuthenticationTokens, access_token, refresh_token, expires_in, scope)

    /// By this machine's clock.
    DateTime expirationDate = {};
};

}  // namespace ulvar
