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

/// The parts of the program that games need and that have no screen. A program makes them once, before its screens.
/// Each part comes after those that it needs. Callers reach a part through its type, as in Dispatcher::Instance().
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
