/*
 * Answers both yes-or-no questions about the brainstone at once, from the present state of the
 * switches, without opening a panel or waiting for the player.
 */
#include "client/game/decisions/BrainstoneSwitches.h"

#include "client/commands/core/MessageManager.h"

namespace ulvar {

void BrainstoneSwitches::DoSpendBrainstone(const Guid& playerId) const {
    MessageManager::Instance().RequestCompleteBoolean(playerId, Spends, MessageManager::Instance().GameId());
}

void BrainstoneSwitches::DoUseBrainstoneAsTokenLost(const Guid& playerId) const {
    MessageManager::Instance().RequestCompleteBoolean(playerId, Burns, MessageManager::Instance().GameId());
}

}  // namespace ulvar
