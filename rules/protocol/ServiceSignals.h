#pragma once

#include "rules/protocol/ConsoleLogEntry.h"
#include "rules/protocol/Signal.h"

/// Payloads of the connection itself, of pushed messages and of bug reports.
namespace ulvar {

// Pushed messages

/// What the platform pushes: a batch of messages, packed.
struct NewMessagesSignal : HalvexBaseSignal {
    Guid SessionId;
    std::optional<Bytes> SerializedPackedMessages;
    ULVAR_DERIVED_RECORD(NewMessagesSignal, HalvexBaseSignal, SessionId, SerializedPackedMessages)
};

/// MsgNumber is the MessageID of a notification that the platform keeps for the account.
struct RemovePersistedNotificationSignal : HalvexBaseSignal {
    Guid MsgNumber;
    Guid UserId;

    RemovePersistedNotificationSignal() = default;
    explicit RemovePersistedNotificationSignal(const Guid& messageId, const Guid& userId = {})
        : MsgNumber(messageId), UserId(userId) {}
    ULVAR_DERIVED_RECORD(RemovePersistedNotificationSignal, HalvexBaseSignal, MsgNumber, UserId)
};

/// The text of a notification that reaches the device itself, and the game it is about.
struct PushNotification {
    Text Message;
    Guid GameId;
    ULVAR_RECORD(PushNotification, Message, GameId)
};

// The connection

struct ConnectionSignal : HalvexBaseSignal {
    std::optional<std::vector<Guid>> ReadMessages;
    Guid SessionId;
    Guid OldSessionId;
    ULVAR_DERIVED_RECORD(ConnectionSignal, HalvexBaseSignal, ReadMessages, SessionId, OldSessionId)
};

struct RequestMessagesSignal : HalvexBaseSignal {
    std::optional<std::vector<Guid>> ReadMessages;
    Guid SessionId;
    int RequestTimeOut = 0;
    ULVAR_DERIVED_RECORD(RequestMessagesSignal, HalvexBaseSignal, ReadMessages, SessionId, RequestTimeOut)
};

struct HelloWorldSignal : HalvexBaseSignal {
    Text Hallo;
    std::optional<Dictionary<std::string, std::vector<Guid>>> TestProperty;
    ULVAR_DERIVED_RECORD(HelloWorldSignal, HalvexBaseSignal, Hallo, TestProperty)
};

// Diagnostics

struct RequestDiagnosticsNotificationSignal : HalvexBaseSignal {
    ULVAR_DERIVED_RECORD(RequestDiagnosticsNotificationSignal, HalvexBaseSignal)
};

struct ReportBugSignal : HalvexBaseSignal {
    std::optional<std::vector<ConsoleLogEntry>> Log;
    /// The user's description.
    Text BugReport;
    DateTime LogTime;
    Text DeviceType;
    Text Version;
    Text Prefix;
    Text BuildTimeStamp;
    /// The stored preferences.
    std::optional<Dictionary<std::string, std::string>> Pravendict;
    /// The local game on screen and its last undo point, packed.
    std::optional<Bytes> ZippedJsonLocalGame;
    std::optional<Bytes> ZippedJsonLastStadium;
    Text BaseLogicVersion;
    Text GameLogicVersion;
    Text InitialBaseLogicVersion;
    Text InitialGameLogicVersion;
    Text DeviceModel;
    /// In megabytes.
    int SystemMemory = 0;
    int GraphicsMemory = 0;
    Text OperatingSystem;
    float Dpi = 0;
    int ResolutionHeight = 0;
    int ResolutionWidth = 0;

    /// Keeps every preference but those that let someone sign in.
    void SetPreferences(const Dictionary<std::string, std::string>& preferences);
    ULVAR_DERIVED_RECORD(ReportBugSignal, HalvexBaseSignal, Log, BugReport, LogTime, DeviceType, Version, Prefix,
                         BuildTimeStamp, Pravendict, ZippedJsonLocalGame, ZippedJsonLastStadium, BaseLogicVersion,
                         GameLogicVersion, InitialBaseLogicVersion, InitialGameLogicVersion, DeviceModel, SystemMemory,
                         GraphicsMemory, OperatingSystem, Dpi, ResolutionHeight, ResolutionWidth)
};

}  // namespace ulvar
