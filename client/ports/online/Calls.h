/*
 * Describes the requests to the platform as compile-time constants, with one namespace for each
 * hub. Nothing is sent here: a constant ties a hub and a method to the type that goes out and the
 * type that comes back, and holds no state that calls could share. The compiler can't check the
 * two strings, so they have to match the platform's names. Some entries add Stamp::Sending as a
 * further value; the others leave that to the default of HubCall. Because the constants are
 * inline, the sources that include the header share one object for each.
 */
#pragma once

#include "client/ports/online/Platform.h"
#include "rules/protocol/AccountSignals.h"
#include "rules/protocol/ChatSignals.h"
#include "rules/protocol/CompetitionSignals.h"
#include "rules/protocol/GameSignals.h"
#include "rules/protocol/GeneralSignals.h"
#include "rules/protocol/LobbySignals.h"
#include "rules/protocol/ServiceSignals.h"

/// All calls of the client to the platform. Each line names the types sent and replied, the hub and the method.
namespace ulvar::GameCalls {

// The request is empty, so the caller can't say whose achievements are meant. Achievements below
// takes an id instead and replies with the same type, so the same code can read both replies.
inline constexpr HubCall<EmptySignal, AchievementsInfoSignal> MyAchievementsForGame{"Game", "MyAchievementsForGame"};
inline constexpr HubCall<GuidSignal, AchievementsInfoSignal> Achievements{"Game", "Achievements", Stamp::Sending};
// A list is sent, so several achievements fit into one call. The reply is empty and can't tell
// which of them were new. The client has to know the earlier ones already, and
// AchievementsManager::LoadOwn is there for that.
inline constexpr HubCall<ListSignal<Text>, EmptySignal> UnlockAchievements{"Game", "UnlockAchievements",
                                                                           Stamp::Sending};
inline constexpr HubCall<EndTurnSignal, GameCommandReplySignal> EndTurn{"Game", "EndTurn"};
inline constexpr HubCall<GuidSignal, GameAsTurnStepsReplySignal> GameAsTurnSteps{"Game", "GameAsTurnSteps"};
// Shares both of its types with EndGameBecauseOfDueTime. Using one in place of the other compiles,
// and only the method's name decides whether the user gives up or ends the game because time has
// run out.
inline constexpr HubCall<GuidSignal, GameCommandReplySignal> SurrenderGame{"Game", "SurrenderGame"};
// CustomGameReplySignal is the request here, in spite of its name: the first type is the one that
// the client sends. What the platform returns is empty.
inline constexpr HubCall<CustomGameReplySignal, EmptySignal> CustomGameReply{"Game", "CustomGameReply"};
// The reply is an id. MenuScreenManager::OrderCustomGame promises its caller the new game's id in
// the same way.
inline constexpr HubCall<CustomGameSignal, GuidSignal> CustomGame{"Game", "CustomGame"};
inline constexpr HubCall<GuidSignal, GameCommandReplySignal> EndGameBecauseOfDueTime{"Game", "EndGameBecauseOfDueTime"};
inline constexpr HubCall<GuidSignal, RankingReplySignal> Ranking{"Game", "Ranking"};
inline constexpr HubCall<StatisticsSignal, StatisticsReplySignal> Statistics{"Game", "Statistics"};
inline constexpr HubCall<ChatInGameSignal, EmptySignal> ChatInGame{"Game", "ChatInGame"};
inline constexpr HubCall<GuidSignal, ChatThreadSignal> RequestChatThreadForGame{"Game", "RequestChatThreadForGame"};
// Replies with a number only. MyRunningGamesIdWhereItsMyTurn further down replies with a list of
// entries instead.
inline constexpr HubCall<EmptySignal, IntegerSignal> MyRunningGamesWithMyTurnCount{"Game",
                                                                                   "MyRunningGamesWithMyTurnCount"};
inline constexpr HubCall<GuidSignal, EmptySignal> ArchiveGame{"Game", "ArchiveGame"};
inline constexpr HubCall<IntegerSignal, EmptySignal> RequestGameMessages{"Game", "RequestGameMessages", Stamp::Sending};
inline constexpr HubCall<EmptySignal, MyGamesCompactReplySignal> MyGamesCompact{"Game", "MyGamesCompact"};
// From here on, the plain name CompactGame means this constant inside the namespace and hides the
// type that MatchmakingSelectManager::HearOfList takes in its list. Code in GameCalls that needs
// the type has to qualify it.
inline constexpr HubCall<GuidSignal, CompactGameReplySignal> CompactGame{"Game", "CompactGame"};
inline constexpr HubCall<GuidAndPrefixSignal, LocalAiStatisticsReplySignal> LocalAiStatistics{
    "Game", "LocalAiStatistics", Stamp::Sending};
inline constexpr HubCall<InsertLocalAiStatisticsSignal, EmptySignal> InsertLocalAiStatistics{
    "Game", "InsertLocalAiStatistics", Stamp::Sending};
// Replies with the same type as CompactGame, so both replies can go through the same code.
inline constexpr HubCall<GuidSignal, CompactGameReplySignal> GetNextGame{"Game", "GetNextGame"};
inline constexpr HubCall<SendOfflineActionsSignal, EmptySignal> SendOfflineActions{"Game", "SendOfflineActions",
                                                                                   Stamp::Sending};
// The request names no game, although the method's name speaks of one. The notes come back as one
// string, and SetNotesForGame sends one string without a separate id. Whatever tells the notes of
// different games apart has to be inside that string.
inline constexpr HubCall<EmptySignal, StringSignal> GetNotesForGame{"Game", "GetNotesForGame", Stamp::Sending};
inline constexpr HubCall<StringSignal, EmptySignal> SetNotesForGame{"Game", "SetNotesForGame", Stamp::Sending};
// The one entry whose constant and method have different names: the client says GetChangedFiles,
// and the platform is asked for CheckLastModified. Changing the string to fit the constant would
// ask for another method. Files go out together with times, and a plain list of Text comes back.
inline constexpr HubCall<ListSignal<FileAndTime>, ListSignal<Text>> GetChangedFiles{"Game", "CheckLastModified",
                                                                                    Stamp::Sending};

// Only the developers' panel makes these calls.
inline constexpr HubCall<GuidSignal, EmptySignal> SetReady{"Game", "SetReady"};
// Takes a list of ids in one request and replies with the same type as MyGames, which sends no ids
// at all.
inline constexpr HubCall<ListSignal<Guid>, MyGamesReplySignal> MultipleGames{"Game", "MultipleGames"};
inline constexpr HubCall<EmptySignal, MyGamesReplySignal> MyGames{"Game", "MyGames"};
inline constexpr HubCall<GuidSignal, MyGamesReplySignal> MyGamesStreamingWithoutSerialization{
    "Game", "MyGamesStreamingWithoutSerialization"};
// The reply type has no "Signal" at its end, unlike the other types in these tables.
inline constexpr HubCall<EmptySignal, MyGamesAsTurnStepsReply> MyGamesAsTurnSteps{"Game", "MyGamesAsTurnSteps"};
inline constexpr HubCall<EmptySignal, ListSignal<GameEtagPointer>> MyRunningGamesIdWhereItsMyTurn{
    "Game", "MyRunningGamesIdWhereItsMyTurn"};
inline constexpr HubCall<EmptySignal, RankNameReplySignal> RankName{"Game", "RankName"};
inline constexpr HubCall<StringSignal, StringSignal> GetGameSetting{"Game", "GetGameSetting"};
inline constexpr HubCall<EmptySignal, StringSignal> GetAdditionalGameDataAsJson{"Game", "GetAdditionalGameDataAsJson"};

}  // namespace ulvar::GameCalls

namespace ulvar::SocialCalls {

inline constexpr HubCall<DoubleStringSignal, EmptySignal> ReportClientIdForOneSignal{"Social",
                                                                                     "ReportClientIdForOneSignal"};
inline constexpr HubCall<SignPrivacyPolicySignal, EmptySignal> SignPrivacyPolicy{"Social", "SignPrivacyPolicy"};
inline constexpr HubCall<StringSignal, EmptySignal> ReportOnline{"Social", "ReportOnline"};
// Sends the same type as SetDisplayName below, so a name and a picture travel in one kind of
// record. The replies differ: this one is an IsSuccessSignal, the other a
// SetDisplayNameAnswerSignal, so code that reads one can't simply be reused for the other.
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
// There is no separate call for the user's own friends. An account's id has to be sent in either
// case, so code that wants the own friends must know the own id first.
inline constexpr HubCall<GuidSignal, FriendInfosSignal> Friends{"Social", "Friends"};
// Needs an id, while MyProfile further down sends none. Both reply with AccountInfoSignal.
// MyProfile therefore also serves when the client doesn't know its own id yet.
inline constexpr HubCall<GuidSignal, AccountInfoSignal> Profile{"Social", "Profile"};
inline constexpr HubCall<ChatToUserSignal, StringSignal> ChatToUser{"Social", "ChatToUser"};
inline constexpr HubCall<MarkChatThreadReadSignal, EmptySignal> MarkChatThreadRead{"Social", "MarkChatThreadRead"};
inline constexpr HubCall<RemovePersistedNotificationSignal, EmptySignal> RemovePersistedNotification{
    "Social", "RemovePersistedNotification"};
inline constexpr HubCall<EmptySignal, ChatThreadInfosWithFriendsSignal> MyChatThreadInfosWithFriends{
    "Social", "MyChatThreadInfosWithFriends"};
// The reply is a BoolSignal, so a call that was answered may still have brought a no.
// AnswerFriendRequest below replies with nothing that could be read.
inline constexpr HubCall<FriendInfoSignal, BoolSignal> PublishFriendRequest{"Social", "PublishFriendRequest"};
inline constexpr HubCall<AnswerFriendRequestSignal, EmptySignal> AnswerFriendRequest{"Social", "AnswerFriendRequest"};
// This tells the platform only. ProfileRepo::RemoveFriend changes only the memory and expects that
// the platform has been told before, so a caller needs both, in this order.
inline constexpr HubCall<GuidSignal, EmptySignal> RemoveFriend{"Social", "RemoveFriend"};
inline constexpr HubCall<GuidSignal, ChatThreadSignal> RequestChatThreadForUser{"Social", "RequestChatThreadForUser"};
// The request names no account and asks nothing, so any question to the user has to come before
// the call, as ProfileManager::DeleteProfile promises. The reply is a BoolSignal that tells more
// than that an answer has come.
inline constexpr HubCall<EmptySignal, BoolSignal> DeleteAccount{"Social", "DeleteAccount"};
// Empty in both directions: that the call arrives and is answered is all that it can tell.
inline constexpr HubCall<EmptySignal, EmptySignal> Heartbeat{"Social", "Heartbeat", Stamp::Sending};
inline constexpr HubCall<EmptySignal, AccountInfoSignal> MyProfile{"Social", "MyProfile", Stamp::Sending};
inline constexpr HubCall<EmptySignal, BoolSignal> IsAdminAccount{"Social", "IsAdminAccount", Stamp::Sending};
inline constexpr HubCall<StringSignal, EmptySignal> MergeAccountIntoThisAccount{"Social", "MergeAccountIntoThisAccount",
                                                                                Stamp::Sending};
// Replies with a StringSignal, the same type that MergeAccountIntoThisAccount sends.
inline constexpr HubCall<EmptySignal, StringSignal> MergeKey{"Social", "MergeKey"};
// The four avatar calls form two pairs with equal types: this one and GetAvailableAvatarElements
// both reply with a list of Text, while UnlockAvatarElements and SetAvatarElements both send one.
// A mix-up within a pair compiles.
inline constexpr HubCall<EmptySignal, ListSignal<Text>> GetAllUnlockableAvatarElements{
    "Social", "GetAllUnlockableAvatarElements", Stamp::Sending};
inline constexpr HubCall<ListSignal<Text>, EmptySignal> UnlockAvatarElements{"Social", "UnlockAvatarElements",
                                                                             Stamp::Sending};
inline constexpr HubCall<EmptySignal, ListSignal<Text>> GetAvailableAvatarElements{
    "Social", "GetAvailableAvatarElements", Stamp::Sending};
inline constexpr HubCall<ListSignal<Text>, EmptySignal> SetAvatarElements{"Social", "SetAvatarElements",
                                                                          Stamp::Sending};

// Only the developers' panel makes these calls.
inline constexpr HubCall<FriendInfoSignal, EmptySignal> SetFriendFavourite{"Social", "SetFriendFavourite"};
// Takes a string where RequestChatThreadForUser takes an id, though both reply with a
// ChatThreadSignal.
inline constexpr HubCall<StringSignal, ChatThreadSignal> RequestNotificationsThreadForUser{
    "Social", "RequestNotificationsThreadForUser"};
inline constexpr HubCall<EmptySignal, MergeInfosSignal> AccountMergeInfos{"Social", "AccountMergeInfos"};

}  // namespace ulvar::SocialCalls

namespace ulvar::LobbyCalls {

// Each entry of this hub has Stamp::Sending, even one that only asks for information, so the stamp
// is no sign that a call changes something. The tournament entries have it throughout as well, and
// the matchmaking entries not at all.
inline constexpr HubCall<EmptySignal, LobbysInfoReplySignal> LobbysInfo{"Lobby", "LobbysInfo", Stamp::Sending};
inline constexpr HubCall<EmptySignal, PlayerListReplySignal> OnlinePlayers{"Lobby", "OnlinePlayers", Stamp::Sending};
inline constexpr HubCall<BoolSignal, EmptySignal> SetLookingForGame{"Lobby", "SetLookingForGame", Stamp::Sending};
inline constexpr HubCall<EmptySignal, ChatThreadSignal> GlobalChat{"Lobby", "GlobalChat", Stamp::Sending};
// Sends the same type as SendLobbyChatMessage. The method alone decides whether a message goes to
// the global chat or to a lobby.
inline constexpr HubCall<ChatMessageSignal, EmptySignal> SendGlobalChatMessage{"Lobby", "SendGlobalChatMessage",
                                                                               Stamp::Sending};
// PublicLobbys, FilterPublicLobbys and MyLobbys reply with the same list type, so one piece of
// code can show all three. Only the filtered call sends something with its request.
inline constexpr HubCall<EmptySignal, CompactLobbyListReplySignal> PublicLobbys{"Lobby", "PublicLobbys",
                                                                                Stamp::Sending};
inline constexpr HubCall<LobbyFilterSignal, CompactLobbyListReplySignal> FilterPublicLobbys{
    "Lobby", "FilterPublicLobbys", Stamp::Sending};
inline constexpr HubCall<GuidSignal, LobbyReplySignal> Lobby{"Lobby", "Lobby", Stamp::Sending};
inline constexpr HubCall<ChatMessageSignal, EmptySignal> SendLobbyChatMessage{"Lobby", "SendLobbyChatMessage",
                                                                              Stamp::Sending};
inline constexpr HubCall<LobbySetupSignal, LobbyReplySignal> CreateLobby{"Lobby", "CreateLobby", Stamp::Sending};
inline constexpr HubCall<LobbyGameSettingsSignal, EmptySignal> SetLobbyGameSettings{"Lobby", "SetLobbyGameSettings",
                                                                                    Stamp::Sending};
// Has the same types as QuitLobby: an id goes out and nothing comes back. Closing a lobby and
// leaving it differ only in the constant that is chosen.
inline constexpr HubCall<GuidSignal, EmptySignal> CloseLobby{"Lobby", "CloseLobby", Stamp::Sending};
// Unlike the other calls that change a lobby's settings or invitations, this one returns a number.
inline constexpr HubCall<LobbySlotSignal, IntegerSignal> SetLobbySlot{"Lobby", "SetLobbySlot", Stamp::Sending};
inline constexpr HubCall<LobbyInviteSignal, EmptySignal> LobbyInvite{"Lobby", "LobbyInvite", Stamp::Sending};
inline constexpr HubCall<GuidSignal, EmptySignal> QuitLobby{"Lobby", "QuitLobby", Stamp::Sending};
inline constexpr HubCall<EmptySignal, CompactLobbyListReplySignal> MyLobbys{"Lobby", "MyLobbys", Stamp::Sending};
// Has the same types as CreateRankedGame, one id out and one id back, so the compiler doesn't
// notice if a casual game is ordered in place of a ranked one.
inline constexpr HubCall<GuidSignal, GuidSignal> CreateCasualGame{"Lobby", "CreateCasualGame", Stamp::Sending};
inline constexpr HubCall<GuidSignal, GuidSignal> CreateRankedGame{"Lobby", "CreateRankedGame", Stamp::Sending};

}  // namespace ulvar::LobbyCalls

namespace ulvar::MatchMakingCalls {

inline constexpr HubCall<CancelMatchMakingSignal, EmptySignal> CancelMatchMaking{"MatchMaking", "CancelMatchMaking"};
inline constexpr HubCall<StringSignal, MatchMakingRequestInfoSignal> MatchMakingRequestInfo{"MatchMaking",
                                                                                            "MatchMakingRequestInfo"};
inline constexpr HubCall<JoinQueueSignal, EmptySignal> JoinQueue{"MatchMaking", "JoinQueue"};
// One call serves both directions, as MatchmakingSelectManager::SetFastQueue does with its bool:
// true enters the queue for a fast game, false leaves it. JoinQueue and CancelMatchMaking are
// separate calls with request types of their own.
inline constexpr HubCall<BoolSignal, EmptySignal> FastQueue{"MatchMaking", "FastQueue"};

// Only the developers' panel makes these calls.
inline constexpr HubCall<StringSignal, IntegerSignal> MyRunningGamesCount{"MatchMaking", "MyRunningGamesCount"};

}  // namespace ulvar::MatchMakingCalls

namespace ulvar::TournamentCalls {

inline constexpr HubCall<EmptySignal, KoTournamentsReplySignal> AvailableKoTournaments{
    "Tournament", "AvailableKoTournaments", Stamp::Sending};
// Replies with the same type as GetKoTournament, so a page can show a new tournament from this
// reply as it would show a loaded one.
inline constexpr HubCall<CreateKoTournamentSignal, SingleKoTournamentReplySignal> CreateKoTournament{
    "Tournament", "CreateKoTournament", Stamp::Sending};
// Has a request type of its own, while LeaveCompetition sends a single id and so has no room for
// both a tournament and a player.
inline constexpr HubCall<RemovePlayerFromCompetitionSignal, EmptySignal> RemovePlayer{"Tournament", "RemovePlayer",
                                                                                      Stamp::Sending};
inline constexpr HubCall<InviteToCompetitionSignal, EmptySignal> InviteToCompetition{
    "Tournament", "InviteToCompetition", Stamp::Sending};
inline constexpr HubCall<GuidSignal, PlayersInCompetitionSignal> PlayersInCompetition{
    "Tournament", "PlayersInCompetition", Stamp::Sending};
inline constexpr HubCall<GuidSignal, SingleKoTournamentReplySignal> GetKoTournament{"Tournament", "GetKoTournament",
                                                                                    Stamp::Sending};
// JoinCompetition, LeaveCompetition, CancelCompetition and StartCompetition all send one id and
// get an empty reply. The types can't tell them apart, so check the constant's name when code is
// copied from one to another.
inline constexpr HubCall<GuidSignal, EmptySignal> JoinCompetition{"Tournament", "JoinCompetition", Stamp::Sending};
inline constexpr HubCall<GuidSignal, EmptySignal> LeaveCompetition{"Tournament", "LeaveCompetition", Stamp::Sending};
inline constexpr HubCall<GuidSignal, EmptySignal> CancelCompetition{"Tournament", "CancelCompetition", Stamp::Sending};
inline constexpr HubCall<GuidSignal, EmptySignal> StartCompetition{"Tournament", "StartCompetition", Stamp::Sending};
/// Accepts or declines an invitation to a tournament.
inline constexpr HubCall<ReplyCompetitionInviteSignal, EmptySignal> ReplyCompetition{"Tournament", "ReplyCompetition",
                                                                                     Stamp::Sending};
/// Accepts the invitations of all players, for developers.
inline constexpr HubCall<ReplyCompetitionInviteSignal, EmptySignal> AcceptPendingInvites{
    "Tournament", "AcceptPendingInvites", Stamp::Sending};

}  // namespace ulvar::TournamentCalls

namespace ulvar::DiagnosticsCalls {

// Only the developers' panel makes these calls.
inline constexpr HubCall<RequestDiagnosticsNotificationSignal, EmptySignal> RequestDiagnosticsNotification{
    "Diagnostics", "RequestDiagnosticsNotification", Stamp::Sending};

}  // namespace ulvar::DiagnosticsCalls
