/*
 * Carries the data of calls that set up, search and change lobbies, handle places in the queues
 * and answer invitations to custom games. Requests have constructors that take their values at
 * once, while the lobby replies are filled field by field. Game settings travel as shared
 * pointers, so a signal refers to the sender's object and not to a copy. As in the other signals,
 * the record line of a struct has to list each of its fields.
 */
#pragma once

#include "rules/protocol/LobbyRecords.h"
#include "rules/protocol/OnlineGames.h"
#include "rules/protocol/Signal.h"

/// Payloads of calls about lobbies, the queue for ranked games and custom games.
namespace ulvar {

// Lobbies

struct LobbySetupSignal : HalvexBaseSignal {
    // The fields follow the parameters of Lobby's constructor. The host and the time are not among
    // them and have to come from elsewhere.
    Text Name;
    GameType Type{};
    bool FastMode = false;
    bool OpenForPublic = false;
    int SlotCount = 0;
    int MinRP = 0;
    int MaxRP = 0;
    bool Autostart = false;
    std::shared_ptr<IAdditionalGameData> GameSettings;

    LobbySetupSignal() = default;
    // Several neighbours have the same type, such as fastMode and openForPublic or the three
    // numbers. Swapped arguments compile without a word, so check their order.
    LobbySetupSignal(std::string name, GameType type, bool fastMode, bool openForPublic, int slotCount, int minRP,
                     int maxRP, bool autostart, std::shared_ptr<IAdditionalGameData> gameSettings)
        : Name(std::move(name)),
          Type(type),
          FastMode(fastMode),
          OpenForPublic(openForPublic),
          SlotCount(slotCount),
          MinRP(minRP),
          MaxRP(maxRP),
          Autostart(autostart),
          GameSettings(std::move(gameSettings)) {}
    ULVAR_DERIVED_RECORD(LobbySetupSignal, HalvexBaseSignal, Name, Type, FastMode, OpenForPublic, SlotCount, MinRP,
                         MaxRP, Autostart, GameSettings)
};

struct LobbyReplySignal : HalvexBaseSignal {
    std::optional<ulvar::Lobby> Lobby;
    // The lobby itself holds only ids for its seats and invitations; these records can add names,
    // pictures and online state.
    std::optional<std::vector<LobbyPlayer>> Players;
    ULVAR_DERIVED_RECORD(LobbyReplySignal, HalvexBaseSignal, Lobby, Players)
};

ULVAR_ENUM(LobbySortingMode, Random, Newest, Fullest)

/// What a search for lobbies looks for. The settings that the filter names must match.
struct LobbyFilterSignal : HalvexBaseSignal {
    Text Name;
    int MinSlots = 0;
    int MaxSlots = 0;
    bool LobbiesWithFriends = false;
    /// Whether Type counts.
    bool FilterType = false;
    GameType Type{};
    /// Whether FastMode counts.
    bool FilterFastMode = false;
    // False is something to look for as well: with FilterFastMode set, it asks for lobbies that
    // are not fast. Only the flag above can say that either kind will do.
    bool FastMode = false;
    // Holds the values looked for, while GameSettingsFilter says which of them count. If only
    // NumSectors is set there, the other settings in here may differ from the lobby's.
    std::shared_ptr<IAdditionalGameData> GameSettings;
    TypeNamed<UlvarAdditionalDataFilter> GameSettingsFilter;
    LobbySortingMode SortingMode{};
    bool Ascending = false;
    bool HideFull = false;

    LobbyFilterSignal() = default;
    // Each flag comes right before the value it switches on, filterType before type and
    // filterFastMode before fastMode. The last two of these are both bool and easily swapped.
    LobbyFilterSignal(std::string name, int minSlots, int maxSlots, bool lobbiesWithFriends, bool filterType,
                      GameType type, bool filterFastMode, bool fastMode,
                      std::shared_ptr<IAdditionalGameData> gameSettings,
                      TypeNamed<UlvarAdditionalDataFilter> gameSettingsFilter, LobbySortingMode sortingMode,
                      bool ascending, bool hideFull)
        : Name(std::move(name)),
          MinSlots(minSlots),
          MaxSlots(maxSlots),
          LobbiesWithFriends(lobbiesWithFriends),
          FilterType(filterType),
          Type(type),
          FilterFastMode(filterFastMode),
          FastMode(fastMode),
          GameSettings(std::move(gameSettings)),
          GameSettingsFilter(std::move(gameSettingsFilter)),
          SortingMode(sortingMode),
          Ascending(ascending),
          HideFull(hideFull) {}
    ULVAR_DERIVED_RECORD(LobbyFilterSignal, HalvexBaseSignal, Name, MinSlots, MaxSlots, LobbiesWithFriends, FilterType,
                         Type, FilterFastMode, FastMode, GameSettings, GameSettingsFilter, SortingMode, Ascending,
                         HideFull)
};

struct CompactLobbyListReplySignal : HalvexBaseSignal {
    // Entries made from a Lobby share its seats and settings, so changes to the lobby still show
    // in this list as long as it is held in memory.
    std::optional<std::vector<CompactLobby>> Lobbys;
    ULVAR_DERIVED_RECORD(CompactLobbyListReplySignal, HalvexBaseSignal, Lobbys)
};

struct LobbysInfoReplySignal : HalvexBaseSignal {
    int OnlinePlayersCount = 0;
    int PublicLobbysCount = 0;
    int HostedLobbysCount = 0;
    int MyLobbysCount = 0;
    int MyInvitesCount = 0;
    ULVAR_DERIVED_RECORD(LobbysInfoReplySignal, HalvexBaseSignal, OnlinePlayersCount, PublicLobbysCount,
                         HostedLobbysCount, MyLobbysCount, MyInvitesCount)
};

struct LobbyGameSettingsSignal : HalvexBaseSignal {
    Guid LobbyId;
    std::shared_ptr<IAdditionalGameData> GameSettings;

    LobbyGameSettingsSignal() = default;
    LobbyGameSettingsSignal(const Guid& lobbyId, std::shared_ptr<IAdditionalGameData> gameSettings)
        : LobbyId(lobbyId), GameSettings(std::move(gameSettings)) {}
    ULVAR_DERIVED_RECORD(LobbyGameSettingsSignal, HalvexBaseSignal, LobbyId, GameSettings)
};

/// A seat changes hands; nobody has the empty id.
struct LobbySlotSignal : HalvexBaseSignal {
    Guid LobbyId;
    int SlotIndex = 0;
    // Empty for a free seat. To sit down, a player sends an empty old id and their own as the new
    // one; to leave, the reverse.
    Guid OldPlayerId;
    Guid NewPlayerId;
    bool Reservation = false;

    LobbySlotSignal() = default;
    // Both player ids have the same type. Swapping them turns sitting down into leaving.
    LobbySlotSignal(const Guid& lobbyId, int slotIndex, const Guid& oldPlayerId, const Guid& newPlayerId,
                    bool reservation)
        : LobbyId(lobbyId),
          SlotIndex(slotIndex),
          OldPlayerId(oldPlayerId),
          NewPlayerId(newPlayerId),
          Reservation(reservation) {}
    ULVAR_DERIVED_RECORD(LobbySlotSignal, HalvexBaseSignal, LobbyId, SlotIndex, OldPlayerId, NewPlayerId, Reservation)
};

struct LobbyInviteSignal : HalvexBaseSignal {
    Guid LobbyId;
    Guid PlayerId;
    // One signal serves both ways: false invites the player, true takes the invitation back.
    bool Cancelled = false;

    LobbyInviteSignal() = default;
    LobbyInviteSignal(const Guid& lobbyId, const Guid& playerId, bool cancelled)
        : LobbyId(lobbyId), PlayerId(playerId), Cancelled(cancelled) {}
    ULVAR_DERIVED_RECORD(LobbyInviteSignal, HalvexBaseSignal, LobbyId, PlayerId, Cancelled)
};

struct PlayerListReplySignal : HalvexBaseSignal {
    std::optional<std::vector<LobbyPlayer>> Players;
    ULVAR_DERIVED_RECORD(PlayerListReplySignal, HalvexBaseSignal, Players)
};

struct GuidListReplySignal : HalvexBaseSignal {
    std::optional<std::vector<GuidListReplySignal>> Guids;
    ULVAR_DERIVED_RECORD(GuidListReplySignal, HalvexBaseSignal, Guids)
};

// Ranked games

struct JoinQueueSignal : HalvexBaseSignal {
    int GameRequestCount = 0;
    ULVAR_DERIVED_RECORD(JoinQueueSignal, HalvexBaseSignal, GameRequestCount)
};

struct CancelMatchMakingSignal : HalvexBaseSignal {
    Text GamePrefix;

    CancelMatchMakingSignal() = default;
    // Names the game through the base's GameId. GamePrefix stays without a value unless the caller
    // sets it.
    explicit CancelMatchMakingSignal(const Guid& gameId) { GameId = gameId; }
    ULVAR_DERIVED_RECORD(CancelMatchMakingSignal, HalvexBaseSignal, GamePrefix)
};

/// The user's places in the ranked and the fast queue.
struct MatchMakingRequestInfoSignal : HalvexBaseSignal {
    // Without a value if the user does not wait in that queue. Test the optional and not the
    // RequestId inside, because a request made by default draws a new id.
    std::optional<ulvar::MatchMakingQueueRequest> MatchMakingQueueRequest;
    std::optional<ulvar::MatchMakingQueueRequest> FastQueueMatchMakingRequest;

    MatchMakingRequestInfoSignal() = default;
    // The fast queue may be left out: with one argument, the second request has no value.
    explicit MatchMakingRequestInfoSignal(std::optional<ulvar::MatchMakingQueueRequest> request,
                                          std::optional<ulvar::MatchMakingQueueRequest> fastRequest = {})
        : MatchMakingQueueRequest(std::move(request)), FastQueueMatchMakingRequest(std::move(fastRequest)) {}
    ULVAR_DERIVED_RECORD(MatchMakingRequestInfoSignal, HalvexBaseSignal, MatchMakingQueueRequest,
                         FastQueueMatchMakingRequest)
};

struct SetReadySignal : HalvexBaseSignal {
    ULVAR_DERIVED_RECORD(SetReadySignal, HalvexBaseSignal)
};

// Custom games

struct CustomGameSignal : HalvexBaseSignal {
    // Missing in a signal made without arguments, so a receiver has to test it first.
    std::optional<ulvar::CustomGameDescription> CustomGameDescription;

    CustomGameSignal() = default;
    explicit CustomGameSignal(ulvar::CustomGameDescription description)
        : CustomGameDescription(std::move(description)) {}
    ULVAR_DERIVED_RECORD(CustomGameSignal, HalvexBaseSignal, CustomGameDescription)
};

/// Accepts or declines the invitation to a game.
struct CustomGameReplySignal : HalvexBaseSignal {
    // An answer in which nobody has set this declines.
    bool Accept = false;

    CustomGameReplySignal() = default;
    // GameId is a field of the base and can only be assigned in the body, not in the initializer
    // list.
    CustomGameReplySignal(bool accept, const Guid& gameId) : Accept(accept) { GameId = gameId; }
    ULVAR_DERIVED_RECORD(CustomGameReplySignal, HalvexBaseSignal, Accept)
};

}  // namespace ulvar
