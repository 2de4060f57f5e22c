/*
 * Applies ULVAR_JSON to the signals of the hub calls, grouped as general, account, chat and
 * service signals. The signal headers stay free of JsonForm.h this way, at the price that a new
 * signal needs an entry here as well.
 */
#include "rules/engine/protocol/AccountSignals.h"
#include "rules/engine/protocol/ChatSignals.h"
#include "rules/engine/protocol/GeneralSignals.h"
#include "rules/engine/protocol/ServiceSignals.h"
#include "rules/model/JsonForm.h"

namespace ulvar {

// Each instantiation of ListSignal is a separate type, so an entry for one element type does not
// cover another. FileAndTime appears twice because the bare vector and the signal around it are
// different types.
ULVAR_JSON(EmptySignal, BoolSignal, IntegerSignal, StringSignal, DoubleStringSignal, GuidSignal, GuidBoolSignal,
           GuidIntegerSignal, GuidStringSignal, IsSuccessSignal, ListSignal<std::string>, ListSignal<FileAndTime>,
           std::vector<FileAndTime>, ListSignal<Guid>, ListSignal<GameEtagPointer>)

ULVAR_JSON(AccountInfoSignal, AvailableProfilePicsSignal, SetProfileNameAndImageSignal, SetDisplayNameAnswerSignal,
           SignPrivacyPolicySignal, MergeInfosSignal, GuidAndPrefixSignal, FriendInfoSignal, FriendInfosSignal,
           AnswerFriendRequestSignal, SearchForUsersWithDisplayNameAnswerSignal, StatisticsSignal,
           StatisticsReplySignal, InsertLocalAiStatisticsSignal, LocalAiStatisticsReplySignal, RankingReplySignal,
           RankNameReplySignal, AchievementsInfoSignal)

ULVAR_JSON(ChatInGameSignal, ChatToUserSignal, ChatMessageSignal, RequestChatThreadForGameSignal, ChatThreadSignal,
           ChatThreadInfosWithFriendsSignal, MarkChatThreadReadSignal)

ULVAR_JSON(NewMessagesSignal, RemovePersistedNotificationSignal, ConnectionSignal, RequestMessagesSignal,
           HelloWorldSignal, RequestDiagnosticsNotificationSignal, ReportBugSignal)

}  // namespace ulvar
