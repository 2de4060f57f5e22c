#pragma once

#include "client/ports/Port.h"

namespace ulvar::ports {

/// The sign-in to an account of the publisher.
class OAuthGate : public Port<OAuthGate> {
public:
    virtual void LogOut() {}
};

}  // namespace ulvar::ports
