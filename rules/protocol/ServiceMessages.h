/*
 * Defines the messages about the account, its limits and agreements, and the state of the service.
 * Each type derives from MessageOf with itself and a Home, so its constructor sets the MessageType
 * and Copy makes an object of the same type. The TypeList at the end hands them to the list of
 * kinds in Messages.cpp; a type left out of it can be neither sent nor read there.
 */
#pragma once

#include "rules/protocol/MessageOf.h"

/// What the platform tells a user about the account and the service.
namespace ulvar {

// The MessageType is formed from the Home's namespace and the record's name, so renaming this
// struct in code and macro changes what peers see.
struct NotifyAchievementUnlocked : MessageOf<NotifyAchievementUnlocked, Home::General> {
    bool Persistent = false;
    /// The game's prefix.
    Text GameUniqueIdentifier;
    /// The achievement's name.
    Text AchievementType;
    Guid UserId;
    // Names the base record first, then the members declared here. A new member belongs in this
    // list as well as in the declaration.
    ULVAR_DERIVED_RECORD(NotifyAchievementUnlocked, HalvexMessageBase, Persistent, GameUniqueIdentifier,
                         AchievementType, UserId)
};

ULVAR_ENUM(LimitCodes, Friends, Games)

struct NotifyLimitReachedMessage : MessageOf<NotifyLimitReachedMessage, Home::General> {
    // Tells which limit CurrentCount and Limit refer to, friends or games.
    LimitCodes ErrorCode{};
    int CurrentCount = 0;
    int Limit = 0;
    bool Persistent = false;
    ULVAR_DERIVED_RECORD(NotifyLimitReachedMessage, HalvexMessageBase, ErrorCode, CurrentCount, Limit, Persistent)
};

/// Which agreements the account has not accepted yet.
struct NotifyNotSignedPrivacyAgreement : MessageOf<NotifyNotSignedPrivacyAgreement, Home::General> {
    // The three flags are independent, so several agreements can be missing at once.
    bool MissingEula = false;
    bool MissingPrivacy = false;
    bool MissingTerms = false;
    ULVAR_DERIVED_RECORD(NotifyNotSignedPrivacyAgreement, HalvexMessageBase, MissingEula, MissingPrivacy, MissingTerms)
};

// Has the same members as NotifyServerException and NotifySessionExpire, so only the MessageType
// tells the three apart.
struct NotifyOldClientVersion : MessageOf<NotifyOldClientVersion, Home::General> {
    bool Persistent = false;
    Text ErrorMessage;
    ULVAR_DERIVED_RECORD(NotifyOldClientVersion, HalvexMessageBase, Persistent, ErrorMessage)
};

struct NotifyServerException : MessageOf<NotifyServerException, Home::General> {
    bool Persistent = false;
    Text ErrorMessage;
    ULVAR_DERIVED_RECORD(NotifyServerException, HalvexMessageBase, Persistent, ErrorMessage)
};

struct NotifySessionExpire : MessageOf<NotifySessionExpire, Home::General> {
    bool Persistent = false;
    Text ErrorMessage;
    ULVAR_DERIVED_RECORD(NotifySessionExpire, HalvexMessageBase, Persistent, ErrorMessage)
};

// Adds no members to the base; the kind itself is the news.
struct NotifyHeartbeatMessage : MessageOf<NotifyHeartbeatMessage, Home::General> {
    ULVAR_DERIVED_RECORD(NotifyHeartbeatMessage, HalvexMessageBase)
};

// Unlike the messages above, it lives in Home::Platform, which gives it a different namespace in
// its MessageType.
struct DiagnosticsNotification : MessageOf<DiagnosticsNotification, Home::Platform> {
    ULVAR_DERIVED_RECORD(DiagnosticsNotification, HalvexMessageBase)
};

/// Messages in one text.
struct NotifySerializedMessages : MessageOf<NotifySerializedMessages, Home::SecondStreams> {
    // Holds the messages as text within a single member, so reading this message does not turn
    // them into objects.
    Text SerializedMessages;
    ULVAR_DERIVED_RECORD(NotifySerializedMessages, HalvexMessageBase, SerializedMessages)
};

/// Every kind of message above.
using ServiceMessages = TypeList<NotifyAchievementUnlocked, NotifyLimitReachedMessage, NotifyNotSignedPrivacyAgreement,
                                 NotifyOldClientVersion, NotifyServerException, NotifySessionExpire,
                                 NotifyHeartbeatMessage, DiagnosticsNotification, NotifySerializedMessages>;

}  // namespace ulvar
