#pragma once

#include "ai/RandomPlayer.h"
#include "tests/support/platform/Platform.h"

namespace ulvar {

/// The clock of all hosted games. Tests turn it.
inline DateTime platformTime{638'396'640'000'000'000, DateTimeKind::Utc};
inline DateTime PlatformTime() { return platformTime; }

/// Computer players that do not think.
inline std::shared_ptr<ComputerPlayer> PlayAtRandom(int /*level*/) { return std::make_shared<RandomPlayer>(); }

PlayerIdNamePic Creator();
/// What a client sends to start a game between people and computer players, in any setting that the seed brings.
CustomGameDescription RequestFor(int people, int computers, int seed);
HostedGame& StartRankedGame(Platform& platform, const std::vector<HalvexAccountInfo>& players);

}  // namespace ulvar
