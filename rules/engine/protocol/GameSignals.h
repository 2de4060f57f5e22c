#pragma once

#include "rules/engine/protocol/ChatRecords.h"
#include "rules/engine/protocol/OnlineGames.h"
#include "rules/engine/protocol/Signal.h"

/// What the game hub is asked about running games, and its replies.
namespace ulvar {

/// A player's answers of one turn, in the order in which they were given.
struct EndTurnSignal : HalvexBaseSignal {
    std::vector<std::shared_ptr<HalvexBaseSignal>> Signals;
    ULVAR_DERIVED_RECORD(EndTurnSignal, HalvexBaseSignal, Signals)
};

struct GameCommandReplySignal : HalvexBaseSignal {
    int CurrentMessageSequence = 0;
    ULVAR_DERIVED_RECORD(GameCommandReplySignal, HalvexBaseSignal, CurrentMessageSequence)
};

struct CompactGameReplySignal : HalvexBaseSignal {
    std::optional<ulvar::CompactGame> CompactGame;
    ULVAR_DERIVED_RECORD(CompactGameReplySignal, HalvexBaseSignal, CompactGame)
};

struct ChatThreadSignal : HalvexBaseSignal {
    std::optional<ulvar::ChatThread> ChatThread;
    ULVAR_DERIVED_RECORD(ChatThreadSignal, HalvexBaseSignal, ChatThread)
};

}  // namespace ulvar
