/*
 * An identity manager that answers at once: signing in succeeds without asking anybody, and the id
 * and token are whatever a test has put there.
 */
#pragma once

#include "client/ports/identity/People.h"

namespace ulvar {

/// Somebody whom the platform knows already.
struct SignedIn : ports::HalvexIdentityManager {
    Guid HalvexId() const override { return Id; }
    Promise<QString> RegisterOrLogin() override { return Resolved(QString()); }
    // Goes through the virtual method, so overriding RegisterOrLogin changes both.
    Promise<QString> RegisterOrLoginByItself() override { return RegisterOrLogin(); }
    Promise<QString> AccessToken() override { return Resolved(Token); }
    Guid Id;
    QString Token;
};

}  // namespace ulvar
