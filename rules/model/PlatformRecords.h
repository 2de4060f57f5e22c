#pragma once

#include "rules/base/Collections.h"
#include "rules/base/DateTime.h"
#include "rules/base/Guid.h"
#include "rules/model/Vocabulary.h"

#include <memory>

/// What the online platform knows of any game, whatever its rules. Plain data with the platform's member names.
namespace ulvar {

using Text = std::optional<std::string>;

/// Every platform message; a recorded game is made of them. The number is its place in the game's recorded stream.
struct HalvexMessageBase {
    std::optional<int> GameMessageNumber;
    Text GamePrefix;
    DateTime Time;
    bool ByServerAi = false;
    Guid TransactionId;
    Guid SentFromHalvexId;
    /// The message's full type name.
    Text MessageType;
    Guid GameId;
    Guid MessageID;

    HalvexMessageBase();
    HalvexMessageBase(const HalvexMessageBase&);
    HalvexMessageBase& operator=(const HalvexMessageBase&);
    virtual ~HalvexMessageBase();
    /// A message of the same kind with the same content.
    virtual std::shared_ptr<HalvexMessageBase> Copy() const;
    ULVAR_RECORD(HalvexMessageBase, GameMessageNumber, GamePrefix, Time, ByServerAi, TransactionId, SentFromHalvexId,
                 MessageType, GameId, MessageID)

protected:
    void SetType(std::string_view nameSpace, std::string_view name);
};

/// The kinds of message are listed beside their definitions.
struct ListedElsewhere {};
ListedElsewhere DerivedRecords(const HalvexMessageBase*);

inline std::string TypeNameOf(const HalvexMessageBase& message) { return message.MessageType.value_or(""); }

/// The messages of one turn, in order. Copies share them.
struct TurnStep {
    static constexpr bool LacksNoRecord = true;
    std::vector<std::shared_ptr<HalvexMessageBase>> Actions;
    ULVAR_RECORD(TurnStep, Actions)
};

/// One seat of a set-up. Two are equal when their ids are.
struct PlayerIdNamePic {
    Guid Id;
    Text Name;
    std::optional<std::vector<std::string>> AvatarElements{std::in_place};
    int AvatarRank = 0;
    Text ImageUrl;
    bool isAI = false;

    bool operator==(const PlayerIdNamePic& other) const { return Id == other.Id; }
    ULVAR_RECORD(PlayerIdNamePic, Id, Name, AvatarElements, AvatarRank, ImageUrl, isAI)
};

/// A game's settings as the platform carries them; each game adds its own in a derived record.
struct IAdditionalGameData {
    int CurrentSequenceNumber = 0;
    Guid GameId;
    ulvar::GameType GameType{};
    std::int64_t NextTurnDueTime = 0;
    std::optional<Dictionary<Guid, std::int64_t>> PlayerDueTimes;
    int TurnTimeInMinutes = 0;
    std::optional<std::vector<PlayerIdNamePic>> SortedPlayerNamePairs;
    ulvar::CustomGameTimeoutMode CustomGameTimeoutMode{};
    ulvar::RankedGameTimeMode RankedGameTimeMode{};
    int Version = 0;

    virtual ~IAdditionalGameData() = default;
    ULVAR_RECORD(IAdditionalGameData, CurrentSequenceNumber, GameId, GameType, NextTurnDueTime, PlayerDueTimes,
                 TurnTimeInMinutes, SortedPlayerNamePairs, CustomGameTimeoutMode, RankedGameTimeMode, Version)
};

struct EmptyAdditionalGameData : IAdditionalGameData {
    ULVAR_DERIVED_RECORD(EmptyAdditionalGameData, IAdditionalGameData)
};

/// This game's settings in lobbies, custom games and stored games.
struct UlvarAdditionalData : IAdditionalGameData {
    int RandomSeed = 0;
    std::optional<std::vector<bool>> OptionalRules;
    int NumSectors = 0;
    ChallengeType Challenge{};
    int ChallengeStars = 0;
    ulvar::FactionSelectionMethod FactionSelectionMethod{};
    std::optional<std::vector<Faction>> Factions;
    ULVAR_DERIVED_RECORD(UlvarAdditionalData, IAdditionalGameData, RandomSeed, OptionalRules, NumSectors, Challenge,
                         ChallengeStars, FactionSelectionMethod, Factions)
};

TypeList<EmptyAdditionalGameData, UlvarAdditionalData> DerivedRecords(const IAdditionalGameData*);

/// The settings as this game's own. Throws for missing ones and those of another kind.
UlvarAdditionalData& OwnSettings(const std::shared_ptr<IAdditionalGameData>& settings);

ULVAR_ENUM(RatingSystem, Glicko)

/// A player's rating at one moment.
struct PlayerRank {
    double Uncertainty = 0;
    double HiddenRating = 0;
    int PublicRating = 0;
    Text RankName;
    ULVAR_RECORD(PlayerRank, Uncertainty, HiddenRating, PublicRating, RankName)
};

/// One player's outcome of one rated game.
struct MatchResult {
    ulvar::RatingSystem RatingSystem{};
    std::optional<PlayerRank> CurrentPlayerRank;
    std::optional<PlayerRank> NewPlayerRank;
    double MatchPosition = 0;
    bool TimedOut = false;
    Guid AccountId;
    int RankingPoints = 0;
    int RankingPointsOld = 0;
    Text RankName;
    Text RankNameOld;
    ULVAR_RECORD(MatchResult, RatingSystem, CurrentPlayerRank, NewPlayerRank, MatchPosition, TimedOut, AccountId,
                 RankingPoints, RankingPointsOld, RankName, RankNameOld)
};

/// An account's statistics in any game; each game adds its own in a derived record.
struct IGameStatistics {
    int PlayedMatches = 0;
    int WonMatches = 0;
    int LostMatches = 0;
    int PlayedFriendlyMatches = 0;
    int WonFriendlyMatches = 0;
    int LostFriendlyMatches = 0;
    int HighestELOScore = 0;
    int CurrentELOScore = 0;

    virtual ~IGameStatistics() = default;
    bool operator==(const IGameStatistics&) const = default;
    ULVAR_RECORD(IGameStatistics, PlayedMatches, WonMatches, LostMatches, PlayedFriendlyMatches, WonFriendlyMatches,
                 LostFriendlyMatches, HighestELOScore, CurrentELOScore)
};

/// Those of the platform's other games.
struct DummyStatistics : IGameStatistics {
    /// The platform may name any of its namespaces.
    static constexpr std::string_view TypeNamespace = "";
    static constexpr std::string_view TypeLibrary = "Halvex.BaseLogic";
    ULVAR_DERIVED_RECORD(DummyStatistics, IGameStatistics)
};

/// Versions, dates, time budgets and outcome of a game.
struct MetaGameInfos {
    Text InitialBaseLogicVersion;
    Text InitialGameLogicVersion;
    Text ActiveBaseLogicVersion;
    Text ActiveGameLogicVersion;
    /// Number of the last recorded message.
    int CurrentMessageSequence = 0;
    DateTime NextTurnDueTime;
    /// The time for a turn, and the cap of a player's budget.
    TimeSpan TimeForTurn;
    ulvar::RankedGameTimeMode RankedGameTimeMode{};
    TimeSpan AdditionalTimePerTurn;
    Dictionary<Guid, TimeSpan> PlayerTurnTimeQuotas;
    Dictionary<Guid, DateTime> PlayerDueTimes;
    ulvar::GameType GameType{};
    bool GameEnded = false;
    DateTime GameStartDate;
    DateTime GameEndDate;
    Guid WinnerId;
    std::vector<std::string> Expansions;
    Dictionary<Guid, int> PlayerIdRankDictionary;

    MetaGameInfos() = default;
    /// For a game's copy: the dates lose their mark, the message sequence and the next due time stay behind.
    explicit MetaGameInfos(const MetaGameInfos& metaGameInfos) { CopyFrom(metaGameInfos); }
    MetaGameInfos(MetaGameInfos&&) = default;
    MetaGameInfos& operator=(MetaGameInfos&&) = default;
    /// Refills this record as the copy constructor does, reusing its memory.
    void CopyFrom(const MetaGameInfos& metaGameInfos);
    /// Copies this record into another one, dates with their mark.
    void ValueCopy(MetaGameInfos& gameMetaGameInfos) const;
    void SetNextTurnDueTimeNew(const Guid& player, DateTime dueTime);

    ULVAR_RECORD(MetaGameInfos, InitialBaseLogicVersion, InitialGameLogicVersion, ActiveBaseLogicVersion,
                 ActiveGameLogicVersion, CurrentMessageSequence, NextTurnDueTime, TimeForTurn, RankedGameTimeMode,
                 AdditionalTimePerTurn, PlayerTurnTimeQuotas, PlayerDueTimes, GameType, GameEnded, GameStartDate,
                 GameEndDate, WinnerId, Expansions, PlayerIdRankDictionary)
};

/// The online state of a game, and the version of the rules it is played under.
struct NetworkGameInfos {
    std::optional<std::vector<Guid>> DontSendPushNotifications{std::in_place};
    Guid Competition;
    Text SteamSessionId;
    int Version = 0;
    bool IsDebugGame = false;
    std::optional<std::vector<MatchResult>> EloMatchResults;
    std::shared_ptr<IAdditionalGameData> AdditionalGameData;
    std::optional<std::vector<Guid>> PlayerIds{std::in_place};
    /// Seats that are computer players from the start, and the level of each.
    std::optional<std::vector<Guid>> PureAIPlayers{std::in_place};
    std::optional<Dictionary<Guid, int>> AiPlayersLevelMap{std::in_place};
    std::optional<std::vector<Guid>> Ready{std::in_place};
    std::optional<std::vector<Guid>> Canceled{std::in_place};
    bool EndGameProcessed = false;
    bool EndedPrematurely = false;
    bool EndedByDueTime = false;
    bool EndedBySurrender = false;
    bool GameRunning = false;
    DateTime GameCreated;
    Guid GameCreatorId;
    /// Per player the signals that were already executed.
    std::optional<Dictionary<Guid, std::vector<Guid>>> ClientReceivedSignalsDict{std::in_place};

    /// Everything absent but the other record's settings.
    static NetworkGameInfos WithSettingsOf(const NetworkGameInfos& copy);
    /// Whether a player's signal was executed before; notes it when not. Without the table every signal counts as
    /// executed.
    bool SignalAlreadyExecuted(const Guid& playerId, const Guid& signalid);

    ULVAR_RECORD(NetworkGameInfos, DontSendPushNotifications, Competition, SteamSessionId, Version, IsDebugGame,
                 EloMatchResults, AdditionalGameData, PlayerIds, PureAIPlayers, AiPlayersLevelMap, Ready, Canceled,
                 EndGameProcessed, EndedPrematurely, EndedByDueTime, EndedBySurrender, GameRunning, GameCreated,
                 GameCreatorId, ClientReceivedSignalsDict)
};

}  // namespace ulvar
