#pragma once

#include "rules/base/Guid.h"
#include "rules/base/Record.h"

/// Leagues: what people have achieved in a division, and where they play next season.
namespace ulvar {

ULVAR_ENUM(LeagueStatus, Uninitialized, Initializing, Running, Ended)

struct PlayerLeagueResult {
    Guid Player;
    int Points = 0;
    int FirstPlaceCount = 0;
    int SecondPlaceCount = 0;
    int ThirdPlaceCount = 0;
    ULVAR_RECORD(PlayerLeagueResult, Player, Points, FirstPlaceCount, SecondPlaceCount, ThirdPlaceCount)
};

/// Who moves up, stays and moves down.
struct DivisionRanking {
    std::optional<std::vector<PlayerLeagueResult>> PromotedPlayers;
    std::optional<std::vector<PlayerLeagueResult>> OtherPlayers;
    std::optional<std::vector<PlayerLeagueResult>> RelegatedPlayers;
    ULVAR_RECORD(DivisionRanking, PromotedPlayers, OtherPlayers, RelegatedPlayers)
};

struct UserLeagueState {
    bool WantsToParticipateNextSeason = false;
    int TotalScore = 0;
    /// -1 for none.
    int QualifiedForDivisionNumber = -1;
    ULVAR_RECORD(UserLeagueState, WantsToParticipateNextSeason, TotalScore, QualifiedForDivisionNumber)
};

}  // namespace ulvar
