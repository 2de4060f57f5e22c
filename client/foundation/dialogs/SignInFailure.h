#pragma once

#include "client/core/Options.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/identity/People.h"

namespace ulvar {

/// Tells the user why the sign-in has failed. Shows nothing if the user cancelled, or if this copy has no platform.
inline void TellWhyNotSignedIn(const QString& reason) {
    if (reason == ports::SignInCancelled || !HasPlatform()) return;
    ShowMessage((Translate("Account/NotSignedIn") + ' ' + reason).trimmed());
}

}  // namespace ulvar
