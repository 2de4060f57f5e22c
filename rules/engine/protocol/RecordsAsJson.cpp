/*
 * Applies ULVAR_JSON to the records of accounts, games, lobbies and notifications, so that this is
 * done in one source file and not in the headers that define them. A container such as
 * std::vector<AIActionHolder> is a type of its own and has its own entry.
 */
#include "rules/engine/protocol/CompetitionRecords.h"
#include "rules/engine/protocol/LobbyRecords.h"
#include "rules/engine/protocol/OnlineGames.h"
#include "rules/engine/protocol/ServiceSignals.h"
#include "rules/model/JsonForm.h"

namespace ulvar {

ULVAR_JSON(HalvexAccountInfo, FriendInfo, Profile, IdNamePicTuple, AchievementInfo, AccountMergeKeySet, RankingInfo,
           LocalAiStatistics, DummyStatistics, TwoPlayerGameParameters, ChatThread, ChatThreadWithFriendInfo)

ULVAR_JSON(UlvarAdditionalData, CustomGameDescription, TurnStep, TurnStepAdditionalDataTuple, CompactGame, DummyGame,
           GameEtagPointer, SerializedGamesHolder, GameReplayData, std::vector<AIActionHolder>)

ULVAR_JSON(UlvarAdditionalDataFilter, Lobby, CompactLobby, LobbyPlayer, MatchMakingQueueRequest, MatchMakingQueueInfo,
           KoTournament)

ULVAR_JSON(PushNotification, ConsoleLogEntry)

}  // namespace ulvar
