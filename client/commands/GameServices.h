#pragma once

#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/ComputerSeats.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/display/GameMusic.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/foundation/media/CloudAssetRepository.h"
#include "client/ports/online/PushedMessages.h"

namespace ulvar {

/// What games are played with and has no screen of its own. A program makes it once, before its screens; the order is
/// that in which one needs the other. From then on everybody reaches the parts through their types.
struct GameServices {
    GameServices();
    ~GameServices();

    ports::LPManager Messages;
    SavedGames Saves;
    GameHolder Games;
    Dispatcher Queues;
    AutoReplyManager Replies;
    MessageManager Port;
    ComputerSeats Opponents;
    SoundManager Sounds;
    CloudAssetRepository Pictures;
};

}  // namespace ulvar
