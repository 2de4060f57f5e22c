#pragma once

#include "rules/protocol/CompetitionRecords.h"
#include "tests/platform/PlatformServer.h"

/// How lobbies, queues and tournaments begin games for people who have agreed to play.
namespace ulvar::GameStarts {

/// Of one turn. Clients open a game at once whose turns are shorter than an hour.
inline constexpr int UsualMinutes = 1440;
inline constexpr int FastMinutes = 15;

/// What a game without a host is played with.
UlvarAdditionalData UsualSettings(int players);
/// The person as one of a new game's seats.
FriendInfo SeatFor(PlatformServer& platform, const Guid& account);

HostedGame& StartRanked(PlatformServer& platform, int matchMaker, const std::vector<Guid>& players,
                        UlvarAdditionalData settings, int minutes);
/// Computer players have seats, too.
HostedGame& StartCasual(PlatformServer& platform, const Guid& host, const std::vector<FriendInfo>& seats,
                        const UlvarAdditionalData& settings, int minutes, bool haveAccepted = true);
HostedGame& StartMatch(PlatformServer& platform, const KoTournament& tournament, const Match& match);

/// Tells everybody who plays that the game was found for them.
void TellOfMatch(PlatformServer& platform, const HostedGame& game, bool isFromFastQueue);
/// Tells them that it has begun, wherever they are, and lets it go on.
void TellOfStart(PlatformServer& platform, HostedGame& game);

}  // namespace ulvar::GameStarts
