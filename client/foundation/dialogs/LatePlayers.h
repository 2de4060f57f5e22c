#pragma once

#include "client/core/Promise.h"

#include <QString>

namespace ulvar {

/// Asks whether to end an online game because a player is late, and resolves with the answer. `late` is the player's
/// name as from NameInSentence. The question goes when `isLate` says that the player has moved after all. While the
/// platform forbids this, the dialog says until when, and the answer is no.
Promise<bool> AskToClaimVictory(const QString& late, const std::function<bool()>& isLate);

}  // namespace ulvar
