/*
 * Names the account, game, lobby and competition records for which ULVAR_JSON is expanded, apart
 * from the signals, which have a list of their own. The headers come first because each type must
 * be declared before it is named here.
 */
#include "rules/model/JsonForm.h"
#include "rules/protocol/CompetitionRecords.h"
#include "rules/protocol/GameSummary.h"
#include "rules/protocol/LeagueRecords.h"
#include "rules/protocol/LobbyRecords.h"
#include "rules/protocol/OnlineGames.h"
#include "rules/protocol/ServiceSignals.h"

namespace ulvar {

// Being a member of a listed record is no reason to be listed: CompactGame is here, its
// CompactGameState is not.
ULVAR_JSON(HalvexAccountInfo, FriendInfo, Profile, IdNamePicTuple, AchievementInfo, AccountMergeKeySet, RankingInfo,
           LocalAiStatistics, DummyStatistics, TwoPlayerGameParameters, ChatThread, ChatThreadWithFriendInfo)

ULVAR_JSON(UlvarAdditionalData, CustomGameDescription, TurnStep, TurnStepAdditionalDataTuple, CompactGame,
           LocalGameSummary, DummyGame, GameEtagPointer, SerializedGamesHolder, GameReplayData,
           std::vector<AIActionHolder>)

ULVAR_JSON(UlvarAdditionalDataFilter, Lobby, CompactLobby, LobbyPlayer, MatchMakingQueueRequest, MatchMakingQueueInfo,
           KoTournament, DivisionRanking, UserLeagueState)

ULVAR_JSON(PushNotification, ConsoleLogEntry)

}  // namespace ulvar
