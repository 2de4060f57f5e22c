#pragma once

#include "client/core/Options.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/identity/People.h"

namespace ulvar {

/// What a page says after a failed sign-in: `notSignedIn`, unless the platform can't be reached. Then the user may
/// still be signed in.
inline QString WhyNotSignedIn(const QString& reason, const char* notSignedIn) {
    return reason == Translate("Account/Unreachable") ? reason : Translate(notSignedIn);
}

/// Tells the user why the sign-in has failed. Shows nothing if the user cancelled, or if this copy has no platform.
inline void TellWhyNotSignedIn(const QString& reason) {
    if (reason == ports::SignInCancelled || !HasPlatform()) return;
    const QString text = WhyNotSignedIn(reason, "Account/NotSignedIn");
    ShowMessage(text == reason ? text : (text + ' ' + reason).trimmed());
}

}  // namespace ulvar
