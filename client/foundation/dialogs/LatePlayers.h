#pragma once

#include "client/core/Promise.h"

#include <QString>

namespace ulvar {

/// Asks before the user ends a game because somebody is late, whose name is given as sentences have it. While nobody
/// may do that, the dialog only says until when, and the answer is no.
Promise<bool> AskToClaimVictory(const QString& late);

}  // namespace ulvar
