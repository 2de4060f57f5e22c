#pragma once

#include "client/core/Promise.h"

#include <QString>

namespace ulvar {

/// Asks whether to end an online game because a player is late, and resolves with the answer. `late` is the player's
/// name as from NameInSentence. While the platform forbids this, the dialog says until when, and the answer is no.
Promise<bool> AskToClaimVictory(const QString& late);

}  // namespace ulvar
