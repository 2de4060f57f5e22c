/*
 * Names the signals for which ULVAR_JSON is expanded, grouped as general, account, chat and
 * service payloads. Pack and Unpack convert a payload through ToJson and FromJson for its own
 * type, so it is the concrete signal that is named here and not HalvexBaseSignal. Plain records
 * such as PushNotification are listed with the other records instead.
 */
#include "rules/model/JsonForm.h"
#include "rules/protocol/AccountSignals.h"
#include "rules/protocol/ChatSignals.h"
#include "rules/protocol/GeneralSignals.h"
#include "rules/protocol/ServiceSignals.h"

namespace ulvar {

// ListSignal is a template, and each element type makes a separate type: ListSignal<std::string>
// does not cover ListSignal<Text>. The bare std::vector<FileAndTime> is likewise an entry of its
// own beside the signal.
ULVAR_JSON(EmptySignal, BoolSignal, IntegerSignal, StringSignal, DoubleStringSignal, GuidSignal, GuidBoolSignal,
           GuidIntegerSignal, GuidStringSignal, IsSuccessSignal, ListSignal<std::string>, ListSignal<Text>,
           ListSignal<FileAndTime>, std::vector<FileAndTime>, ListSignal<Guid>, ListSignal<GameEtagPointer>)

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
