#pragma once

#include "client/core/Options.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/identity/People.h"

namespace ulvar {

/// Tells people who wanted to go online why they are not signed in. Whoever has cancelled knows it, and whoever has no
/// platform has heard of that.
inline void TellWhyNotSignedIn(const QString& reason) {
    if (reason == ports::SignInCancelled || !HasPlatform()) return;
    ShowMessage((Translate("Account/NotSignedIn") + ' ' + reason).trimmed());
}

}  // namespace ulvar
