#pragma once

#include "rules/base/IfReadable.h"
#include "rules/protocol/ChatRecords.h"

/// How players come together for an online game: in lobbies, or through the queue for ranked games.
namespace ulvar {

/// Which settings of a lobby's game must match those looked for.
struct IAdditionalGameDataFilter {
    bool GameType = false;
    ULVAR_RECORD(IAdditionalGameDataFilter, GameType)
};

struct UlvarAdditionalDataFilter : IAdditionalGameDataFilter {
    /// For each rule whether its flag must match.
    std::optional<std::vector<bool>> OptionalRules;
    bool NumSectors = false;
    bool Challenge = false;
    bool ChallengeStars = false;
    bool FactionSelectionMethod = false;
    /// Every faction looked for must be in the lobby's list.
    bool Factions = false;
    ULVAR_DERIVED_RECORD(UlvarAdditionalDataFilter, IAdditionalGameDataFilter, OptionalRules, NumSectors, Challenge,
                         ChallengeStars, FactionSelectionMethod, Factions)
};

/// An invitation of the second account by the first.
struct InvitingAndInvited {
    Guid Item1;
    Guid Item2;
    ULVAR_RECORD(InvitingAndInvited, Item1, Item2)
};

struct Lobby {
    Guid Id;
    DateTime Created;
    DateTime LastModified;
    Guid Host;
    Text Name;
    ulvar::GameType GameType{};
    bool FastMode = false;
    bool OpenForPublic = false;
    int MinRP = 0;
    int MaxRP = 0;
    bool Autostart = false;
    IfReadable<IAdditionalGameData> GameSettings;
    /// The account on each seat; nobody on a free one.
    std::shared_ptr<std::vector<Guid>> Slots;
    std::shared_ptr<std::vector<bool>> Reservation;
    std::optional<std::vector<Guid>> Invites;
    std::optional<std::vector<InvitingAndInvited>> InvitesPerPlayer;
    std::optional<ulvar::ChatThread> ChatThread;

    Lobby() = default;
    /// A new lobby with its host on the first seat.
    Lobby(const Guid& host, Text name, ulvar::GameType gameType, bool fastMode, bool openForPublic, int slotCount,
          int minRP, int maxRP, bool autostart, std::shared_ptr<IAdditionalGameData> gameSettings, DateTime now);
    ULVAR_RECORD(Lobby, Id, Created, LastModified, Host, Name, GameType, FastMode, OpenForPublic, MinRP, MaxRP,
                 Autostart, GameSettings, Slots, Reservation, Invites, InvitesPerPlayer, ChatThread)
};

/// A lobby in a list. One made from a lobby shares its settings and seats and shows their changes.
struct CompactLobby {
    Guid Id;
    Guid Host;
    Text Name;
    ulvar::GameType GameType{};
    bool FastMode = false;
    bool OpenForPublic = false;
    int MinRP = 0;
    int MaxRP = 0;
    bool Autostart = false;
    IfReadable<IAdditionalGameData> GameSettings;
    std::shared_ptr<std::vector<Guid>> Slots;
    std::shared_ptr<std::vector<bool>> Reservation;
    /// The user who looks at the list.
    bool Invited = false;
    DateTime Created;

    CompactLobby() = default;
    explicit CompactLobby(const Lobby& lobby);
    ULVAR_RECORD(CompactLobby, Id, Host, Name, GameType, FastMode, OpenForPublic, MinRP, MaxRP, Autostart, GameSettings,
                 Slots, Reservation, Invited, Created)
};

/// A player as lobbies show them. Two are equal when their accounts are.
struct LobbyPlayer {
    Guid Id;
    Text Name;
    std::optional<std::vector<std::string>> AvatarElements{std::in_place};
    int AvatarRank = 0;
    /// Names of pictures.
    Text Avatar;
    Text Frame;
    bool Online = false;
    bool LookingForGame = false;

    std::string ToString() const { return Name.value_or(""); }
    bool operator==(const LobbyPlayer& other) const { return Id == other.Id; }
    ULVAR_RECORD(LobbyPlayer, Id, Name, AvatarElements, AvatarRank, Avatar, Frame, Online, LookingForGame)
};

/// A user's place in the queue for ranked games.
struct MatchMakingQueueRequest {
    int RunningRankedGamesCount = 0;
    Guid RequestId = Guid::NewGuid();
    std::optional<HalvexAccountInfo> UserInfo{std::in_place};
    Text GamePrefix;
    DateTime RequestTime;
    int GameType = 0;
    std::optional<std::vector<std::string>> Extensions;
    int RequestedGamesCount = 0;
    int MatchMakerId = 0;
    ULVAR_RECORD(MatchMakingQueueRequest, RunningRankedGamesCount, RequestId, UserInfo, GamePrefix, RequestTime,
                 GameType, Extensions, RequestedGamesCount, MatchMakerId)
};

struct MatchMakingQueueInfo {
    int WaitTime = 0;
    int GameTime = 0;
    ULVAR_RECORD(MatchMakingQueueInfo, WaitTime, GameTime)
};

}  // namespace ulvar
