/*
 * Defines what is sent when a lobby changes and when a ranked game is queued for, created,
 * cancelled or started. Each struct passes itself and its home to MessageOf: Streams for the lobby
 * messages, Platform for joining the queue and for created games, MatchMaking for cancelling and
 * starting. The record lines name HalvexMessageBase as the base and list the fields. A new message
 * also has to be entered in the type list at the end.
 */
#pragma once

#include "rules/protocol/LobbyRecords.h"
#include "rules/protocol/MessageOf.h"

/// What happens in lobbies and in the queue for ranked games.
namespace ulvar {

// Lobbies. SourceId is the account that caused the change.

ULVAR_ENUM(LobbyClosedReason, ClosedByServer, ClosedByHost, GameStarted, Autostart, Inactivity, HostOffline)

struct NotifyLobbyClosedMessage : MessageOf<NotifyLobbyClosedMessage, Home::Streams> {
    Guid LobbyId;
    LobbyClosedReason Reason{};
    ULVAR_DERIVED_RECORD(NotifyLobbyClosedMessage, HalvexMessageBase, LobbyId, Reason)
};

struct NotifyLobbyGameSettingsUpdatedMessage : MessageOf<NotifyLobbyGameSettingsUpdatedMessage, Home::Streams> {
    Guid LobbyId;
    IfReadable<IAdditionalGameData> GameSettings;
    ULVAR_DERIVED_RECORD(NotifyLobbyGameSettingsUpdatedMessage, HalvexMessageBase, LobbyId, GameSettings)
};

struct NotifyLobbyInviteUpdatedMessage : MessageOf<NotifyLobbyInviteUpdatedMessage, Home::Streams> {
    Guid SourceId;
    Guid LobbyId;
    Guid PlayerId;
    bool Cancelled = false;
    std::optional<LobbyPlayer> Player;
    ULVAR_DERIVED_RECORD(NotifyLobbyInviteUpdatedMessage, HalvexMessageBase, SourceId, LobbyId, PlayerId, Cancelled,
                         Player)
};

/// A seat changed hands; nobody has the empty id.
struct NotifyLobbySlotUpdatedMessage : MessageOf<NotifyLobbySlotUpdatedMessage, Home::Streams> {
    Guid SourceId;
    Guid LobbyId;
    int SlotIndex = 0;
    // Empty if the seat was free. Somebody who sits down there gives an empty old id and their own
    // as the new one; leaving gives the reverse.
    Guid OldPlayerId;
    Guid NewPlayerId;
    /// The seat is held for an invited player.
    bool Reservation = false;
    std::optional<LobbyPlayer> Player;
    ULVAR_DERIVED_RECORD(NotifyLobbySlotUpdatedMessage, HalvexMessageBase, SourceId, LobbyId, SlotIndex, OldPlayerId,
                         NewPlayerId, Reservation, Player)
};

// Ranked games. Prefix is the game's.

struct MatchMakingQueueJoinedStreamMessage : MessageOf<MatchMakingQueueJoinedStreamMessage, Home::Platform> {
    Text Message;
    /// Clients set their clocks by it.
    DateTime ServerTime;
    bool Persistent = false;
    Text Prefix;

    MatchMakingQueueJoinedStreamMessage() = default;
    // Sets the clock only; the game's prefix and the base's fields are left to the caller.
    explicit MatchMakingQueueJoinedStreamMessage(DateTime serverTime) : ServerTime(serverTime) {}
    ULVAR_DERIVED_RECORD(MatchMakingQueueJoinedStreamMessage, HalvexMessageBase, Message, ServerTime, Persistent,
                         Prefix)
};

struct MatchMakedGameCreatedStreamMessage : MessageOf<MatchMakedGameCreatedStreamMessage, Home::Platform> {
    bool FastQueue = false;
    // False in a message made without arguments, true in one made by the long constructor.
    bool NewMatchMakingSystem = false;
    // Shared with whoever passed it in, so a later change to those settings shows here too.
    std::shared_ptr<IAdditionalGameData> AdditionalGameData;
    int TurnTimeInMinutes = 0;
    Text Prefix;
    std::optional<HalvexAccountInfo> OwnPlayerInfo;
    // The first in the list who is not the receiver, or nothing if there is nobody else. With more
    // than two players, the others are found only in SortedPlayerList.
    std::optional<HalvexAccountInfo> OtherPlayerInfo;
    /// The receiver's place in the list of players, -1 for none.
    int OwnPlayerIndex = 0;
    // Must stay below OwnPlayerIndex: the constructor looks up the index in its argument before
    // moving it into this field.
    std::optional<std::vector<HalvexAccountInfo>> SortedPlayerList;
    // The constructors leave it without a value.
    Text Error;

    MatchMakedGameCreatedStreamMessage() = default;
    MatchMakedGameCreatedStreamMessage(const Guid& gameId, const HalvexAccountInfo& ownPlayer,
                                       std::vector<HalvexAccountInfo> sortedPlayerList, int turnTimeInMinutes,
                                       std::string prefix, std::shared_ptr<IAdditionalGameData> settings,
                                       bool fastQueue);
    ULVAR_DERIVED_RECORD(MatchMakedGameCreatedStreamMessage, HalvexMessageBase, FastQueue, NewMatchMakingSystem,
                         AdditionalGameData, TurnTimeInMinutes, Prefix, OwnPlayerInfo, OtherPlayerInfo, OwnPlayerIndex,
                         SortedPlayerList, Error)
};

struct MatchmakingCanceledStreamMessage : MessageOf<MatchmakingCanceledStreamMessage, Home::MatchMaking> {
    Text Prefix;
    bool Persistent = false;

    MatchmakingCanceledStreamMessage() = default;
    MatchmakingCanceledStreamMessage(const Guid& gameId, std::string prefix) : Prefix(std::move(prefix)) {
        // GameId belongs to the base, so it cannot stand in the initializer list and is assigned
        // here.
        GameId = gameId;
    }
    ULVAR_DERIVED_RECORD(MatchmakingCanceledStreamMessage, HalvexMessageBase, Prefix, Persistent)
};

struct StartGameStreamMessage : MessageOf<StartGameStreamMessage, Home::MatchMaking> {
    Guid OwnPlayerId;
    Guid OtherPlayerId;
    Text Prefix;
    bool Persistent = false;
    Guid CurrentPlayerId;

    StartGameStreamMessage() = default;
    // Knows only the game and its prefix. The three player ids stay empty until the sender fills
    // them, and the own and the other player depend on who receives the message.
    StartGameStreamMessage(const Guid& gameId, std::string prefix) : Prefix(std::move(prefix)) { GameId = gameId; }
    ULVAR_DERIVED_RECORD(StartGameStreamMessage, HalvexMessageBase, OwnPlayerId, OtherPlayerId, Prefix, Persistent,
                         CurrentPlayerId)
};

/// Every kind of message above.
using LobbyMessages =
    TypeList<NotifyLobbyClosedMessage, NotifyLobbyGameSettingsUpdatedMessage, NotifyLobbyInviteUpdatedMessage,
             NotifyLobbySlotUpdatedMessage, MatchMakingQueueJoinedStreamMessage, MatchMakedGameCreatedStreamMessage,
             MatchmakingCanceledStreamMessage, StartGameStreamMessage>;

}  // namespace ulvar
