#pragma once

#include "rules/base/SubtractiveRandom.h"
#include "rules/model/ActiveRoundDescription.h"
#include "rules/model/Components.h"
#include "rules/model/History.h"
#include "rules/model/PlatformRecords.h"
#include "rules/model/Player.h"
#include "rules/model/UlvarMap.h"

namespace ulvar {

/// The whole state of one game. The interpreter changes it in place; undo, planning and searches work on copies.
struct Game {
    /// Per area and level the players who stand there, in order of arrival.
    using RankingsOfArea = std::array<std::vector<Guid>, 6>;
    /// Per action whether it was used in each round.
    using UsedLog = std::vector<std::array<bool, 6>>;

    /// Every component of each kind, at the index that is its Id.
    std::vector<std::shared_ptr<TechTile>> AllStandardTechTiles;
    std::vector<std::shared_ptr<TechTile>> AllAdvancedTechTiles;
    std::vector<std::shared_ptr<Federation>> AllFederations;
    std::vector<std::shared_ptr<RoundScoring>> AllRoundScorings;
    /// The scoring tile of each round.
    std::array<int, 6> RoundScorings{};
    std::vector<RoundBooster> RoundBoosters;
    std::vector<std::shared_ptr<EndScoring>> AllEndScorings;
    std::array<int, 2> EndScorings{};
    /// What each level of each research area gives.
    std::vector<ActionList> ResearchRankActions;
    UlvarMap Map;
    EnumArray<OptionalRuleOptions, bool, +OptionalRuleOptions::COUNT> OptionalRules;
    std::vector<Faction> AvailableFactions;
    std::vector<Guid> CurrentPlayerOrder;
    /// In the order of passing.
    std::vector<Guid> PassedPlayerOrder;
    static constexpr int LastRound = 5;
    /// 0 to 5; -1 before the first round.
    int CurrentRoundIndex = 0;
    EnumArray<ResearchArea, int, 6> StandardTechsOnResearchAreas;
    /// -1 once the tile is taken.
    EnumArray<ResearchArea, int, 6> AdvancedTechsOnResearchAreas;
    std::array<int, 3> StandardTechsOnFreeAreas{};
    /// The supply of each kind of federation token.
    std::vector<int> FederationTilesLeft;
    /// The token at the end of the terraforming track, -1 once taken.
    int TerraformingFederation = 0;
    EnumArray<ResearchArea, RankingsOfArea, 6> ResearchRankings;
    std::vector<std::shared_ptr<SpendResourceAction>> PowerActions;
    std::vector<std::shared_ptr<SpendResourceAction>> QICActions;
    /// Per final scoring tile the players of the first, second and third rank, as last computed.
    std::array<std::array<std::vector<Guid>, 3>, 2> FinalBonusRankings;
    int SectorRotationsCount = 0;
    std::vector<Faction> FactionsForAuction;
    int RandomSeed = 0;
    UsedLog PowerActionUsedLog;
    UsedLog QICActionUsedLog;
    std::vector<std::shared_ptr<GameHistoryEntry>> GameHistory;
    /// The game as it stood at its start and at the start of each round.
    std::optional<std::vector<std::shared_ptr<Game>>> SavePoints;
    ChallengeType CurrentChallenge{};
    ulvar::FactionSelectionMethod FactionSelectionMethod{};
    std::vector<int> DestroyedPlanetLocations;
    int CurrentChallengeStars = 0;
    ulvar::MetaGameInfos MetaGameInfos;
    std::optional<ulvar::NetworkGameInfos> NetworkGameInfos;
    Guid Id;
    std::optional<std::vector<TurnStep>> TurnSteps;
    Guid CurrentPlayer;
    /// From whom an answer, or the end of a turn, is accepted.
    std::vector<Guid> AwaitingInputFromPlayers;
    std::vector<Guid> AwaitingEndTurnFromPlayers;
    /// The seats in seat order.
    std::vector<Guid> PlayerGuidsSorted;
    /// In seat order.
    Dictionary<Guid, Player> Players;
    /// Version tags of the stored game that this state was read from.
    Guid TIdPre;
    Guid TIdPost;
    ActiveRoundDescription RoundDescription;
    ulvar::GamePhase GamePhase{};
    SubtractiveRandom RandGenerator{0};
    /// True on a copy: the rules take no save points and record no decisions. Whoever makes a copy the live game
    /// resets it.
    bool Copy = false;
    /// Decisions that each player entered ahead of the turn.
    std::optional<Dictionary<Guid, std::vector<AIActionHolder>>> StoredOfflineActions;

    /// Not stored: gains and payments that wait to be shown together with the next ones.
    ResourceList EnqueuedResourceGains;
    ResourceList EnqueuedResourceSpending;
    /// Not stored: the clock of whoever runs the game. Only games with turn times read it.
    Clock UtcNow = nullptr;

    Game();
    Game(const Game& copyFrom, bool copyHistory, bool setAllPlayersToAI);
    Game(Game&&);
    Game& operator=(Game&&);
    ~Game();

    /// Makes this game a copy that shares nothing that play changes. Filling a copy of the same game again is cheap:
    /// it keeps its components and its memory.
    void ValueCopyBase(const Game& copyFrom, bool copyHistory, bool setAllPlayersToAI);

    ULVAR_RECORD(Game, AllStandardTechTiles, AllAdvancedTechTiles, AllFederations, AllRoundScorings, RoundScorings,
                 RoundBoosters, AllEndScorings, EndScorings, ResearchRankActions, Map, OptionalRules, AvailableFactions,
                 CurrentPlayerOrder, PassedPlayerOrder, CurrentRoundIndex, StandardTechsOnResearchAreas,
                 AdvancedTechsOnResearchAreas, StandardTechsOnFreeAreas, FederationTilesLeft, TerraformingFederation,
                 ResearchRankings, PowerActions, QICActions, FinalBonusRankings, SectorRotationsCount,
                 FactionsForAuction, RandomSeed, PowerActionUsedLog, QICActionUsedLog, GameHistory, SavePoints,
                 CurrentChallenge, FactionSelectionMethod, DestroyedPlanetLocations, CurrentChallengeStars,
                 MetaGameInfos, NetworkGameInfos, Id, TurnSteps, CurrentPlayer, AwaitingInputFromPlayers,
                 AwaitingEndTurnFromPlayers, PlayerGuidsSorted, Players, TIdPre, TIdPost, RoundDescription, GamePhase,
                 RandGenerator, Copy, StoredOfflineActions)
};

}  // namespace ulvar
