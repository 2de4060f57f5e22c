#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/economy/Power.h"
#include "rules/model/Game.h"

/// Power tokens that are paid: from bowl 3 back to bowl 1, or out of the bowls altogether. The brainstone is a token
/// that is worth three when it pays from bowl 3, and that its owner gives up only by choice or in need.
namespace ulvar::ActionController {

/// The resource that counts the tokens of bowl 1, 2 or 3, by index from 0.
constexpr Resource Bowl(int index) { return static_cast<Resource>(+Resource::Power1 + index); }

/// What is spent goes from bowl 3 back to bowl 1.
void SpendFromBowl3(Player& player, const PlayerController::SpentPower& spent, IUlvarMessageManager& messageManager);

/// Where tokens go that leave the bowls.
enum class TokensGo { OutOfPlay, ToVessaArea };

/// Takes tokens out of the bowls, bowl 1 first. Once only the brainstone is left in its bowl, it goes too when the
/// other tokens are too few; else the player is asked, and the rest is taken after the answer.
void TakeTokens(Game& game, Player& player, int owed, TokensGo destination, IUlvarMessageManager& messageManager);
/// Takes the rest after that answer, from the given bowl on. A brainstone that is still there stays.
void TakeTokensBesideBrainstone(Player& player, int owed, int firstBowl, TokensGo destination,
                                IUlvarMessageManager& messageManager);

}  // namespace ulvar::ActionController
