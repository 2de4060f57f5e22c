#pragma once

#include "client/ports/Port.h"

namespace ulvar::ports {

/// Where people sign in with an account of the publisher.
class OAuthGate : public Port<OAuthGate> {
public:
    virtual void LogOut() {}
};

}  // namespace ulvar::ports
