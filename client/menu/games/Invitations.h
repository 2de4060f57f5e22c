#pragma once

#include "client/menu/games/PlatformGames.h"
#include "client/ports/menu/Games.h"

/// The invitations among the user's games on the platform.
namespace ulvar::Invitations {

/// The invitations to games of exactly these people, whatever computers play there, too.
std::vector<ports::GameInvitation> ToGamesOf(const std::vector<Guid>& people, const PlatformGames& games);

/// Answers an invitation. If that fails, the list says whether the user is still invited, and the promise is rejected
/// with it: the answer may have arrived, also from another device, and the host may have called the game off.
Promise<bool> Answer(const Guid& invitation, bool accept, PlatformGames& games);
/// Accepts an invitation. Resolves with the id of the game. Rejected with an empty id if the invitation is gone.
Promise<Guid> Accept(const Guid& invitation, PlatformGames& games);

}  // namespace ulvar::Invitations
