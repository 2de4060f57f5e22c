/*
 * Makes two JSON samples of each listed record type, one as constructed and one with its members
 * filled, together with a function that reads and rewrites such JSON. The types stand in six
 * compile-time lists, and `EveryRecord` walks through them in turn, turning each type into a
 * `RecordKind` that no longer depends on it. Callers can therefore loop over all kinds at run time
 * without naming a type. A new record is covered only once it is added to one of the lists, and it
 * would appear twice if it were in two of them.
 */
#include "tests/support/EveryRecord.h"

#include "rules/protocol/AccountSignals.h"
#include "rules/protocol/ChatSignals.h"
#include "rules/protocol/CompetitionSignals.h"
#include "rules/protocol/GameSignals.h"
#include "rules/protocol/GameSummary.h"
#include "rules/protocol/GeneralSignals.h"
#include "rules/protocol/IdentityRecords.h"
#include "rules/protocol/LeagueRecords.h"
#include "rules/protocol/LobbySignals.h"
#include "rules/protocol/OnlineGames.h"
#include "rules/protocol/ServiceSignals.h"
#include "rules/protocol/WebReplies.h"
#include "server/Ratings.h"
#include "tests/support/FilledRecord.h"

namespace ulvar {

namespace {

using StoredRecords =
    TypeList<HalvexAccountInfo, FriendInfo, Profile, IdNamePicTuple, AchievementInfo, AccountMergeKeySet, RankingInfo,
             LocalAiStatistics, DummyStatistics, TwoPlayerGameParameters, ChatThread, ChatThreadWithFriendInfo,
             UlvarAdditionalData, CustomGameDescription, TurnStep, TurnStepAdditionalDataTuple, CompactGame,
             LocalGameSummary, DummyGame, GameEtagPointer, SerializedGamesHolder, GameReplayData,
             UlvarAdditionalDataFilter, Lobby, CompactLobby, LobbyPlayer, MatchMakingQueueRequest, MatchMakingQueueInfo,
             KoTournament, DivisionRanking, UserLeagueState, PushNotification, ConsoleLogEntry, ELOManager>;

using WebRecords =
    TypeList<CheckVersionApiCommand, CreatePasswordResetTokenApiCommand, MergeKeySetRequestCommand,
             RegisterNewUserWithMailApiCommand, RegisterOrLoginUserWithAmazonApiCommand,
             RegisterOrLoginUserWithAppleAccountApiCommand, RegisterOrLoginUserWithGoogleAccountApiCommand,
             RegisterOrLoginUserWithSteamApiCommand, RegisterOrLoginUserWithVorleskAndSteamCommand,
             RegisterOrLoginWithVorleskAndPlattformCommand, RegisterOrLoginWithVorleskCommand,
             ReportClienIdForOneSignalCommand, ResetPasswordApiCommand, TokenByCredsApiCommand,
             TokenByRefreshApiCommand, UploadLogApiCommand, AuthAccountTestCommand, RegisterAccountCommand,
             EmptyApiReply, CheckVersionApiReply, GuidApiReply, MergeKeySetReply, ResetPasswordApiReply,
             RegisterNewUserWithMailReply, TokenApiReply, RegisterAccountReply, IdentityServerTokenAnswer, JWTToken,
             AccessTokenClaims, TokenInfo, ThirdPartyLoginInfo>;

using GeneralSignals =
    TypeList<EmptySignal, BoolSignal, IntegerSignal, StringSignal, DoubleStringSignal, GuidSignal, GuidBoolSignal,
             GuidIntegerSignal, GuidStringSignal, IsSuccessSignal, ListSignal<std::string>, ListSignal<Text>,
             ListSignal<FileAndTime>, ListSignal<Guid>, ListSignal<GameEtagPointer>, NewMessagesSignal,
             RemovePersistedNotificationSignal, ConnectionSignal, RequestMessagesSignal, HelloWorldSignal,
             RequestDiagnosticsNotificationSignal, ReportBugSignal>;

using PeoplesSignals =
    TypeList<AccountInfoSignal, AvailableProfilePicsSignal, SetProfileNameAndImageSignal, SetDisplayNameAnswerSignal,
             SignPrivacyPolicySignal, MergeInfosSignal, GuidAndPrefixSignal, FriendInfoSignal, FriendInfosSignal,
             AnswerFriendRequestSignal, SearchForUsersWithDisplayNameAnswerSignal, StatisticsSignal,
             StatisticsReplySignal, InsertLocalAiStatisticsSignal, LocalAiStatisticsReplySignal, RankingReplySignal,
             RankNameReplySignal, AchievementsInfoSignal, ChatInGameSignal, ChatToUserSignal, ChatMessageSignal,
             RequestChatThreadForGameSignal, ChatThreadSignal, ChatThreadInfosWithFriendsSignal,
             MarkChatThreadReadSignal>;

using GameSignals =
    TypeList<RequestCompleteEnumListSignal, RequestCompleteBooleanSignal, RequestCompleteIntegerSignal,
             RequestCompleteIntegerListSignal, RequestEndTurnSignal, RequestSavedEnumListSignal,
             RequestSavedBooleanSignal, RequestSavedIntegerSignal, RequestSavedIntegerListSignal,
             RequestProcessNextOfflineActionSignal, RequestClearOfflineActionsSignal, EndTurnSignal,
             SendOfflineActionsSignal, GameCommandReplySignal, CompactGameReplySignal, GameAsTurnStepsReplySignal,
             GameAsTurnStepsReply, GameReplySignal, GameSignal, GameNotificationsSignal, MyGamesAsTurnStepsReply,
             MyGamesCompactReplySignal, MyGamesReplySignal, SerializedGamesReply, GameReplayDataSignal, ReplaysSignal,
             RemoveReplayFromAccountSignal, SetReplayFavouriteOrPublicSignal>;

using MeetingSignals =
    TypeList<CreateKoTournamentSignal, SingleKoTournamentReplySignal, KoTournamentsReplySignal,
             InviteToCompetitionSignal, ReplyCompetitionInviteSignal, RemovePlayerFromCompetitionSignal,
             PlayersInCompetitionSignal, LobbySetupSignal, LobbyReplySignal, LobbyFilterSignal,
             CompactLobbyListReplySignal, LobbysInfoReplySignal, LobbyGameSettingsSignal, LobbySlotSignal,
             LobbyInviteSignal, PlayerListReplySignal, GuidListReplySignal, JoinQueueSignal, CancelMatchMakingSignal,
             MatchMakingRequestInfoSignal, SetReadySignal, CustomGameSignal, CustomGameReplySignal>;

// Turns a type into run-time data. The type needs a default constructor, a `RecordName`,
// conversion to and from JSON, and members that `Filler` can fill; a type in the lists that lacks
// one of these does not compile.
template <class T>
RecordKind KindOfRecord() {
    T record;
    // Has to be written before the filling, which changes the same record. It shows what the
    // defaults look like as JSON.
    const std::string created = ToJson(record);
    // A new `Filler` for each type starts counting at 1 again, so a sample depends neither on the
    // place of its type in the lists nor on the other types. A record with an `int` and then a
    // list of `int` gets 1 and then 2 and 3.
    Filler().Fill(record);
    // The lambda captures nothing, so it converts to the plain function pointer in `RecordKind`,
    // and the type lives on only inside it. If reading drops or changes a member, the JSON that it
    // returns differs from the JSON that it was given.
    return {T::RecordName, created, ToJson(record), [](const std::string& json) { return ToJson(FromJson<T>(json)); }};
}

// The list is passed only so that its types can be deduced; the object itself is empty and has no
// name.
template <class... Types>
void AddKinds(std::vector<RecordKind>& kinds, TypeList<Types...>) {
    (kinds.push_back(KindOfRecord<Types>()), ...);
}

}  // namespace

// Builds all samples anew on each call and keeps nothing between calls, so a caller that needs
// them repeatedly does well to hold on to the result.
std::vector<RecordKind> EveryRecord() {
    std::vector<RecordKind> kinds;
    AddKinds(kinds, StoredRecords());
    AddKinds(kinds, WebRecords());
    AddKinds(kinds, GeneralSignals());
    AddKinds(kinds, PeoplesSignals());
    AddKinds(kinds, GameSignals());
    AddKinds(kinds, MeetingSignals());
    return kinds;
}

}  // namespace ulvar
