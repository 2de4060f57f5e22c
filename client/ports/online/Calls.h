#pragma once

#include "client/ports/online/Platform.h"
#include "rules/protocol/AccountSignals.h"
#include "rules/protocol/ChatSignals.h"
#include "rules/protocol/CompetitionSignals.h"
#include "rules/protocol/GameSignals.h"
#include "rules/protocol/GeneralSignals.h"
#include "rules/protocol/LobbySignals.h"
#include "rules/protocol/ServiceSignals.h"

/// Every call of the platform that the client makes: what is sent, and what comes back.
namespace ulvar::GameCalls {

inline constexpr HubCall<EmptySignal, AchievementsInfoSignal> MyAchievementsForGame{"Game", "MyAchievementsForGame"};
inline constexpr HubCall<GuidSignal, AchievementsInfoSignal> Achievements{"Game", "Achievements"};
inline constexpr HubCall<ListSignal<Text>, EmptySignal> UnlockAchievements{"Game", "UnlockAchievements"};
inline constexpr HubCall<EndTurnSignal, GameCommandReplySignal> EndTurn{"Game", "EndTurn"};
inline constexpr HubCall<GuidSignal, GameAsTurnStepsReplySignal> GameAsTurnSteps{"Game", "GameAsTurnSteps"};
inline constexpr HubCall<GuidSignal, GameCommandReplySignal> SurrenderGame{"Game", "SurrenderGame"};
inline constexpr HubCall<CustomGameReplySignal, EmptySignal> CustomGameReply{"Game", "CustomGameReply"};
inline constexpr HubCall<CustomGameSignal, GuidSignal> CustomGame{"Game", "CustomGame"};
inline constexpr HubCall<GuidSignal, GameCommandReplySignal> EndGameBecauseOfDueTime{"Game", "EndGameBecauseOfDueTime"};
inline constexpr HubCall<GuidSignal, RankingReplySignal> Ranking{"Game", "Ranking"};
inline constexpr HubCall<StatisticsSignal, StatisticsReplySignal> Statistics{"Game", "Statistics"};
inline constexpr HubCall<ChatInGameSignal, EmptySignal> ChatInGame{"Game", "ChatInGame"};
inline constexpr HubCall<GuidSignal, ChatThreadSignal> RequestChatThreadForGame{"Game", "RequestChatThreadForGame"};
inline constexpr HubCall<EmptySignal, IntegerSignal> MyRunningGamesWithMyTurnCount{"Game",
                                                                                   "MyRunningGamesWithMyTurnCount"};
inline constexpr HubCall<GuidSignal, EmptySignal> ArchiveGame{"Game", "ArchiveGame"};
inline constexpr HubCall<IntegerSignal, EmptySignal> RequestGameMessages{"Game", "RequestGameMessages"};
inline constexpr HubCall<EmptySignal, MyGamesCompactReplySignal> MyGamesCompact{"Game", "MyGamesCompact"};
inline constexpr HubCall<GuidSignal, CompactGameReplySignal> CompactGame{"Game", "CompactGame"};
inline constexpr HubCall<GuidAndPrefixSignal, LocalAiStatisticsReplySignal> LocalAiStatistics{"Game",
                                                                                              "LocalAiStatistics"};
inline constexpr HubCall<InsertLocalAiStatisticsSignal, EmptySignal> InsertLocalAiStatistics{"Game",
                                                                                             "InsertLocalAiStatistics"};
inline constexpr HubCall<GuidSignal, CompactGameReplySignal> GetNextGame{"Game", "GetNextGame"};
inline constexpr HubCall<SendOfflineActionsSignal, EmptySignal> SendOfflineActions{"Game", "SendOfflineActions"};
inline constexpr HubCall<EmptySignal, StringSignal> GetNotesForGame{"Game", "GetNotesForGame"};
inline constexpr HubCall<StringSignal, EmptySignal> SetNotesForGame{"Game", "SetNotesForGame"};
inline constexpr HubCall<ListSignal<FileAndTime>, ListSignal<Text>> GetChangedFiles{"Game", "CheckLastModified"};

}  // namespace ulvar::GameCalls

namespace ulvar::SocialCalls {

inline constexpr HubCall<DoubleStringSignal, EmptySignal> ReportClientIdForOneSignal{"Social",
                                                                                     "ReportClientIdForOneSignal"};
inline constexpr HubCall<SignPrivacyPolicySignal, EmptySignal> SignPrivacyPolicy{"Social", "SignPrivacyPolicy"};
inline constexpr HubCall<StringSignal, EmptySignal> ReportOnline{"Social", "ReportOnline"};
inline constexpr HubCall<SetProfileNameAndImageSignal, IsSuccessSignal> SetProfileImage{"Social", "SetProfileImage"};
inline constexpr HubCall<EmptySignal, AvailableProfilePicsSignal> AvailableProfilePics{"Social",
                                                                                       "AvailableProfilePics"};
inline constexpr HubCall<GuidAndPrefixSignal, ReplaysSignal> Replays{"Social", "Replays"};
inline constexpr HubCall<GuidSignal, GameReplayDataSignal> ConcreteReplay{"Social", "ConcreteReplay"};
inline constexpr HubCall<RemoveReplayFromAccountSignal, EmptySignal> RemoveReplayFromAccount{"Social",
                                                                                             "RemoveReplayFromAccount"};
inline constexpr HubCall<SetProfileNameAndImageSignal, SetDisplayNameAnswerSignal> SetDisplayName{"Social",
                                                                                                  "SetDisplayName"};
inline constexpr HubCall<StringSignal, SearchForUsersWithDisplayNameAnswerSignal> SearchForUsersWithDisplayName{
    "Social", "SearchForUsersWithDisplayName"};
inline constexpr HubCall<GuidSignal, FriendInfosSignal> Friends{"Social", "Friends"};
inline constexpr HubCall<GuidSignal, AccountInfoSignal> Profile{"Social", "Profile"};
inline constexpr HubCall<ChatToUserSignal, StringSignal> ChatToUser{"Social", "ChatToUser"};
inline constexpr HubCall<MarkChatThreadReadSignal, EmptySignal> MarkChatThreadRead{"Social", "MarkChatThreadRead"};
inline constexpr HubCall<RemovePersistedNotificationSignal, EmptySignal> RemovePersistedNotification{
    "Social", "RemovePersistedNotification"};
inline constexpr HubCall<EmptySignal, ChatThreadInfosWithFriendsSignal> MyChatThreadInfosWithFriends{
    "Social", "MyChatThreadInfosWithFriends"};
inline constexpr HubCall<FriendInfoSignal, BoolSignal> PublishFriendRequest{"Social", "PublishFriendRequest"};
inline constexpr HubCall<AnswerFriendRequestSignal, EmptySignal> AnswerFriendRequest{"Social", "AnswerFriendRequest"};
inline constexpr HubCall<GuidSignal, EmptySignal> RemoveFriend{"Social", "RemoveFriend"};
inline constexpr HubCall<GuidSignal, ChatThreadSignal> RequestChatThreadForUser{"Social", "RequestChatThreadForUser"};
inline constexpr HubCall<EmptySignal, BoolSignal> DeleteAccount{"Social", "DeleteAccount"};
inline constexpr HubCall<EmptySignal, EmptySignal> Heartbeat{"Social", "Heartbeat"};
inline constexpr HubCall<EmptySignal, AccountInfoSignal> MyProfile{"Social", "MyProfile"};
inline constexpr HubCall<EmptySignal, BoolSignal> IsAdminAccount{"Social", "IsAdminAccount"};
inline constexpr HubCall<StringSignal, EmptySignal> MergeAccountIntoThisAccount{"Social",
                                                                                "MergeAccountIntoThisAccount"};
inline constexpr HubCall<EmptySignal, StringSignal> MergeKey{"Social", "MergeKey"};
inline constexpr HubCall<EmptySignal, ListSignal<Text>> GetAllUnlockableAvatarElements{
    "Social", "GetAllUnlockableAvatarElements"};
inline constexpr HubCall<ListSignal<Text>, EmptySignal> UnlockAvatarElements{"Social", "UnlockAvatarElements"};
inline constexpr HubCall<EmptySignal, ListSignal<Text>> GetAvailableAvatarElements{"Social",
                                                                                   "GetAvailableAvatarElements"};
inline constexpr HubCall<ListSignal<Text>, EmptySignal> SetAvatarElements{"Social", "SetAvatarElements"};

}  // namespace ulvar::SocialCalls

namespace ulvar::LobbyCalls {

inline constexpr HubCall<EmptySignal, LobbysInfoReplySignal> LobbysInfo{"Lobby", "LobbysInfo"};
inline constexpr HubCall<EmptySignal, PlayerListReplySignal> OnlinePlayers{"Lobby", "OnlinePlayers"};
inline constexpr HubCall<BoolSignal, EmptySignal> SetLookingForGame{"Lobby", "SetLookingForGame"};
inline constexpr HubCall<EmptySignal, ChatThreadSignal> GlobalChat{"Lobby", "GlobalChat"};
inline constexpr HubCall<ChatMessageSignal, EmptySignal> SendGlobalChatMessage{"Lobby", "SendGlobalChatMessage"};
inline constexpr HubCall<EmptySignal, CompactLobbyListReplySignal> PublicLobbys{"Lobby", "PublicLobbys"};
inline constexpr HubCall<LobbyFilterSignal, CompactLobbyListReplySignal> FilterPublicLobbys{"Lobby",
                                                                                            "FilterPublicLobbys"};
inline constexpr HubCall<GuidSignal, LobbyReplySignal> Lobby{"Lobby", "Lobby"};
inline constexpr HubCall<ChatMessageSignal, EmptySignal> SendLobbyChatMessage{"Lobby", "SendLobbyChatMessage"};
inline constexpr HubCall<LobbySetupSignal, LobbyReplySignal> CreateLobby{"Lobby", "CreateLobby"};
inline constexpr HubCall<LobbyGameSettingsSignal, EmptySignal> SetLobbyGameSettings{"Lobby", "SetLobbyGameSettings"};
inline constexpr HubCall<GuidSignal, EmptySignal> CloseLobby{"Lobby", "CloseLobby"};
inline constexpr HubCall<LobbySlotSignal, IntegerSignal> SetLobbySlot{"Lobby", "SetLobbySlot"};
inline constexpr HubCall<LobbyInviteSignal, EmptySignal> LobbyInvite{"Lobby", "LobbyInvite"};
inline constexpr HubCall<GuidSignal, EmptySignal> QuitLobby{"Lobby", "QuitLobby"};
inline constexpr HubCall<EmptySignal, CompactLobbyListReplySignal> MyLobbys{"Lobby", "MyLobbys"};
inline constexpr HubCall<GuidSignal, GuidSignal> CreateCasualGame{"Lobby", "CreateCasualGame"};
inline constexpr HubCall<GuidSignal, GuidSignal> CreateRankedGame{"Lobby", "CreateRankedGame"};

}  // namespace ulvar::LobbyCalls

namespace ulvar::MatchMakingCalls {

inline constexpr HubCall<CancelMatchMakingSignal, EmptySignal> CancelMatchMaking{"MatchMaking", "CancelMatchMaking"};
inline constexpr HubCall<StringSignal, MatchMakingRequestInfoSignal> MatchMakingRequestInfo{"MatchMaking",
                                                                                            "MatchMakingRequestInfo"};
inline constexpr HubCall<JoinQueueSignal, EmptySignal> JoinQueue{"MatchMaking", "JoinQueue"};
inline constexpr HubCall<BoolSignal, EmptySignal> FastQueue{"MatchMaking", "FastQueue"};

}  // namespace ulvar::MatchMakingCalls

namespace ulvar::TournamentCalls {

inline constexpr HubCall<EmptySignal, KoTournamentsReplySignal> AvailableKoTournaments{"Tournament",
                                                                                       "AvailableKoTournaments"};
inline constexpr HubCall<CreateKoTournamentSignal, SingleKoTournamentReplySignal> CreateKoTournament{
    "Tournament", "CreateKoTournament"};
inline constexpr HubCall<RemovePlayerFromCompetitionSignal, EmptySignal> RemovePlayer{"Tournament", "RemovePlayer"};
inline constexpr HubCall<InviteToCompetitionSignal, EmptySignal> InviteToCompetition{"Tournament",
                                                                                     "InviteToCompetition"};
inline constexpr HubCall<GuidSignal, PlayersInCompetitionSignal> PlayersInCompetition{"Tournament",
                                                                                      "PlayersInCompetition"};
inline constexpr HubCall<GuidSignal, SingleKoTournamentReplySignal> GetKoTournament{"Tournament", "GetKoTournament"};
inline constexpr HubCall<GuidSignal, EmptySignal> JoinCompetition{"Tournament", "JoinCompetition"};
inline constexpr HubCall<GuidSignal, EmptySignal> LeaveCompetition{"Tournament", "LeaveCompetition"};
inline constexpr HubCall<GuidSignal, EmptySignal> CancelCompetition{"Tournament", "CancelCompetition"};
inline constexpr HubCall<GuidSignal, EmptySignal> StartCompetition{"Tournament", "StartCompetition"};
inline constexpr HubCall<ReplyCompetitionInviteSignal, EmptySignal> AcceptPendingInvites{"Tournament",
                                                                                         "AcceptPendingInvites"};

}  // namespace ulvar::TournamentCalls
