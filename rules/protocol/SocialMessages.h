/*
 * Defines the messages about friends, games among friends, chat lines and competitions. They are
 * plain data: MessageOf sets the MessageType and supplies Copy, and the record macro names the
 * members. The TypeList at the end passes them to the list of kinds in Messages.cpp, through which
 * they are written and read, so a new message has to be added there too.
 */
#pragma once

#include "rules/protocol/ChatRecords.h"
#include "rules/protocol/CompetitionRecords.h"
#include "rules/protocol/MessageOf.h"

/// News of friends, chats and competitions.
namespace ulvar {

// Friends. Each message carries the friend as it now stands.

struct NotifyFriendRequest : MessageOf<NotifyFriendRequest, Home::General> {
    // The type is written with ulvar:: because the member has the same name, which would otherwise
    // hide or clash with it inside the struct. Being optional, it can be absent, so check it
    // before use.
    std::optional<ulvar::FriendInfo> FriendInfo;
    bool Persistent = false;
    ULVAR_DERIVED_RECORD(NotifyFriendRequest, HalvexMessageBase, FriendInfo, Persistent)
};

// Has the same members as NotifyFriendRequest; the MessageType alone tells a request from its
// answer.
struct NotifyFriendRequestAnswer : MessageOf<NotifyFriendRequestAnswer, Home::General> {
    std::optional<ulvar::FriendInfo> FriendInfo;
    bool Persistent = false;
    ULVAR_DERIVED_RECORD(NotifyFriendRequestAnswer, HalvexMessageBase, FriendInfo, Persistent)
};

// Has no Persistent flag, unlike the request, the answer and the removal.
struct NotifyFriendSettingsUpdate : MessageOf<NotifyFriendSettingsUpdate, Home::General> {
    std::optional<ulvar::FriendInfo> FriendInfo;
    ULVAR_DERIVED_RECORD(NotifyFriendSettingsUpdate, HalvexMessageBase, FriendInfo)
};

// FriendInfo is optional here as well, so a reader cannot count on knowing who was removed.
struct NotifyRemovedFromFriendList : MessageOf<NotifyRemovedFromFriendList, Home::General> {
    std::optional<ulvar::FriendInfo> FriendInfo;
    bool Persistent = false;
    ULVAR_DERIVED_RECORD(NotifyRemovedFromFriendList, HalvexMessageBase, FriendInfo, Persistent)
};

// Identifies the friend by account id and display name, without a FriendInfo.
struct NotifyFriendOnline : MessageOf<NotifyFriendOnline, Home::General> {
    Guid HalvexAccountID;
    Text DisplayName;
    DateTime OnlineTime;
    Text AppPrefix;
    ULVAR_DERIVED_RECORD(NotifyFriendOnline, HalvexMessageBase, HalvexAccountID, DisplayName, OnlineTime, AppPrefix)
};

struct NotifyFriendEloRankChanged : MessageOf<NotifyFriendEloRankChanged, Home::General> {
    DateTime ChangeTime;
    // Optional and qualified for the same reasons as FriendInfo above: the result may be absent,
    // and member and type share a name.
    std::optional<ulvar::MatchResult> MatchResult;
    Text GamePrefix;
    ULVAR_DERIVED_RECORD(NotifyFriendEloRankChanged, HalvexMessageBase, ChangeTime, MatchResult, GamePrefix)
};

struct NotifyGameWithFriendsStarted : MessageOf<NotifyGameWithFriendsStarted, Home::General> {
    DateTime GameStartTime;
    // Null and an empty list are different states; handle both before walking the players.
    std::optional<std::vector<Guid>> PlayerIds;
    Text GamePrefix;
    /// The kind's name.
    Text GameType;
    ULVAR_DERIVED_RECORD(NotifyGameWithFriendsStarted, HalvexMessageBase, GameStartTime, PlayerIds, GamePrefix,
                         GameType)
};

// Mirrors NotifyGameWithFriendsStarted, with the end time in place of the start and the winner
// added.
struct NotifyGameWithFriendsEnded : MessageOf<NotifyGameWithFriendsEnded, Home::General> {
    DateTime GameEndTime;
    std::optional<std::vector<Guid>> PlayerIds;
    // A single Guid and not optional, so it has no null state and can name one winner at most.
    Guid WinnerId;
    Text GamePrefix;
    // Text, as in the message for the start, and not the type ulvar::GameType that
    // CustomGameDescription uses.
    Text GameType;
    ULVAR_DERIVED_RECORD(NotifyGameWithFriendsEnded, HalvexMessageBase, GameEndTime, PlayerIds, WinnerId, GamePrefix,
                         GameType)
};

// Chat

ULVAR_ENUM(ChatTargetType, Global, Lobby, Game, Player)

/// A new line of a chat. GameId is the game of an in-game chat.
struct NotifyNewChatMessage : MessageOf<NotifyNewChatMessage, Home::General> {
    Text ChatThreadId;
    // May be absent even when ChatThreadId is set, since the two are separate members.
    std::optional<ChatThreadMessage> Msg;
    bool Persistent = false;
    // Tells which sort of chat the line belongs to. The braces start it at the enum's zero value
    // instead of leaving it undefined.
    ChatTargetType TargetType{};
    ULVAR_DERIVED_RECORD(NotifyNewChatMessage, HalvexMessageBase, ChatThreadId, Msg, Persistent, TargetType)
};

// Competitions

struct CompetitionInvitedMessage : MessageOf<CompetitionInvitedMessage, Home::General> {
    // The id links this message to CompetitionCancelledMessage and
    // ParticipantCompetitionInteractionMessage, which carry no name.
    Guid CompetitionId;
    Text CompetitionName;
    Guid Inviter;
    ULVAR_DERIVED_RECORD(CompetitionInvitedMessage, HalvexMessageBase, CompetitionId, CompetitionName, Inviter)
};

// Carries the id alone, so a receiver that wants to show the name must have it from elsewhere.
struct CompetitionCancelledMessage : MessageOf<CompetitionCancelledMessage, Home::General> {
    Guid CompetitionId;
    ULVAR_DERIVED_RECORD(CompetitionCancelledMessage, HalvexMessageBase, CompetitionId)
};

// Reports one participant of one competition; changes to several take several messages.
struct ParticipantCompetitionInteractionMessage : MessageOf<ParticipantCompetitionInteractionMessage, Home::General> {
    Guid CompetitionId;
    Guid ParticipantId;
    // Gives the participant's state as a value, not as a change from an earlier one.
    ulvar::ParticipantState ParticipantState{};
    ULVAR_DERIVED_RECORD(ParticipantCompetitionInteractionMessage, HalvexMessageBase, CompetitionId, ParticipantId,
                         ParticipantState)
};

/// Every kind of message above.
using SocialMessages =
    TypeList<NotifyFriendRequest, NotifyFriendRequestAnswer, NotifyFriendSettingsUpdate, NotifyRemovedFromFriendList,
             NotifyFriendOnline, NotifyFriendEloRankChanged, NotifyGameWithFriendsStarted, NotifyGameWithFriendsEnded,
             NotifyNewChatMessage, CompetitionInvitedMessage, CompetitionCancelledMessage,
             ParticipantCompetitionInteractionMessage>;

}  // namespace ulvar
