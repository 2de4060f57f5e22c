#pragma once

#include "rules/base/Collections.h"
#include "rules/model/ActionRecords.h"
#include "rules/model/Bitboard.h"
#include "rules/model/Move.h"
#include "rules/model/PlatformRecords.h"

namespace ulvar {

/// A player's points by source.
struct UlvarScoreDetail {
    std::array<int, 2> EndBonusScores{};
    int ResearchScore = 0;
    int ResourceScore = 0;
    int AuctionScore = 0;
    int RoundBonusScore = 0;
    int RoundBoosterScore = 0;
    int PassiveChargeScore = 0;
    int InitialScore = 0;
    int FederationsScore = 0;
    int AdvancedTechScore = 0;
    int StandardTechScore = 0;
    int QICActionScore = 0;
    int FactionScore = 0;
    int VessaTrackScore = 0;
    int ChallengeScore = 0;
    int TotalScore = 0;

    bool operator==(const UlvarScoreDetail&) const = default;
    ULVAR_RECORD(UlvarScoreDetail, EndBonusScores, ResearchScore, ResourceScore, AuctionScore, RoundBonusScore,
                 RoundBoosterScore, PassiveChargeScore, InitialScore, FederationsScore, AdvancedTechScore,
                 StandardTechScore, QICActionScore, FactionScore, VessaTrackScore, ChallengeScore, TotalScore)
};

/// The match statistics of the account behind a seat.
struct Statistics : IGameStatistics {
    EnumArray<Faction, int, 14> WonAsFaction;

    static Statistics Combine(const Statistics& first, const Statistics& second);
    bool operator==(const Statistics&) const = default;
    ULVAR_DERIVED_RECORD(Statistics, IGameStatistics, WonAsFaction)
};

TypeList<Statistics, DummyStatistics> DerivedRecords(const IGameStatistics*);

/// Everything that the rules know about one seat of a game.
struct Player {
    Guid Id;
    std::string Name;
    std::optional<std::vector<std::string>> AvatarElements;
    int AvatarRank = 0;
    float Score = 0;
    std::optional<std::string> ImageUrl;
    bool IsAI = false;
    bool DroppedOut = false;
    Statistics Stats;
    ulvar::Faction Faction{};

    /// The amount of each resource from Credits to Academy2. The brainstone is never counted in the bowls.
    EnumArray<Resource, int, +Resource::COUNT> Resources;
    /// The index of a bowl, BrainstoneInVessaArea or NoBrainstone.
    int BrainstoneLocation = 0;
    /// What a token is worth that is paid from bowl 3.
    int SpendPowerValue = 0;
    int BasicRange = 0;
    PlanetType HomePlanet{};

    EnumArray<Structure, Bitboard, 6> StructureBitboards;
    Bitboard SpaceStationBitboard;
    Bitboard VessaformerBitboard;
    Bitboard FederationsBitboard;
    /// Second mines on other players' planets.
    Bitboard SecondaryMineBitboard;

    EnumArray<ResearchArea, int, 6> ResearchLevels;
    /// The tiles taken, in order; a standard tile may lie covered under an advanced one.
    std::vector<int> StandardTechTileIds;
    std::vector<bool> StandardTechTileCovered;
    std::vector<int> AdvancedTechTileIds;
    std::vector<int> FederationTileIds;
    std::vector<bool> FederationsGreen;
    /// Power charges offered and not yet decided.
    std::vector<int> PendingPowerGains;

    /// The player's own templates of the standard actions.
    std::shared_ptr<ulvar::BuildMineAction> BuildMineAction;
    std::shared_ptr<UpgradeToTradingStationAction> BuildTradingStationAction;
    std::shared_ptr<UpgradeToResearchLabAction> BuildResearchLabAction;
    std::shared_ptr<UpgradeToPlanetaryInstituteAction> BuildPlanetaryInstituteAction;
    std::shared_ptr<UpgradeToAcademyAction> BuildAcademyAction;
    std::shared_ptr<SpendResourceAction> AdvanceResearchAction;
    std::shared_ptr<ulvar::StartVessaProjectAction> StartVessaProjectAction;
    std::shared_ptr<ulvar::AcceptPowerAction> AcceptPowerAction;
    ActionPtr BurnPowerAction;
    std::shared_ptr<ulvar::FormFederationAction> FormFederationAction;
    ActionPtr VessaPhaseAction;
    /// Special actions gained from boosters, tiles, buildings and the faction.
    ActionList AdditionalActions;
    /// What runs whenever the player performs an action of a type.
    Dictionary<ActionType, ActionList> TriggerActions;
    /// Free exchanges.
    std::vector<std::shared_ptr<SpendResourceAction>> ExchangeActions;

    /// Income by number of buildings: entry n for n of them.
    std::array<std::shared_ptr<GainResourceAction>, 9> MineIncomeActions;
    std::array<std::shared_ptr<GainResourceAction>, 5> TradingStationIncomeActions;
    std::array<std::shared_ptr<GainResourceAction>, 4> ResearchLabIncomeActions;
    std::shared_ptr<GainResourceAction> PlanetaryInstituteIncomeAction;
    std::shared_ptr<GainResourceAction> Academy1IncomeAction;
    std::shared_ptr<AddSpecialActionAction> Academy2WhenBuiltAction;
    std::vector<std::shared_ptr<GainResourceAction>> AdditionalIncomeActions;

    EnumArray<Structure, int, 6> StructurePowerLevels;
    /// Ore, then credits.
    ResourceList MineCost;
    ResourceList StandardTradingStationCost;
    /// With an opponent nearby.
    ResourceList DiscountedTradingStationCost;
    ResourceList ResearchLabCost;
    ResourceList PlanetaryInstituteCost;
    ResourceList AcademyCost;

    bool HasPassed = false;
    bool TakenMainAction = false;
    /// Index in Game::RoundBoosters, -1 for none.
    int CurrentRoundBoosterIndex = 0;
    /// Ore per terraforming step.
    int TerraformingStepCost = 0;
    Resource VessaPlanetResource{};
    Resource SatelliteResource{};
    bool UnableToGainQIC = false;
    bool UnableToGainNavigation = false;
    int VessaformersInVessaArea = 0;
    /// The power value that a federation needs.
    int FederationPowerLevel = 0;
    Structure PlanetaryInstituteUpgradesFrom{};
    Structure AcademyUpgradesFrom{};
    /// Buildings on the home planet kind count one power level more.
    bool PlanetTypeBonus = false;
    UlvarScoreDetail ScoreDetail;
    std::vector<AIActionHolder> NextTurnActions;
    /// The bowl to which tokens return from the Vessa area.
    Resource VessaTokensReturnToArea{};
    std::vector<int> AuctionBids;
    std::array<int, 2> currentEndScoringValues{};
    /// The position for which StoredTop3Federations was found.
    std::uint64_t StoredFederationKey = 0;
    std::vector<std::vector<int>> StoredTop3Federations;
    /// A computer player's valuation of the factions of an auction; absent until computed.
    std::optional<std::vector<int>> factionAuctionEvaluation;

    /// The cap of every gain, and the number of buildings of each kind that a player has.
    static constexpr EnumArray<Resource, int, +Resource::COUNT> ResourceMaximums{
        {30, 15, 15, 99, 3, 99, 99, 99, 99, 8, 4, 3, 1, 1, 1}};
    /// Of each research track. Advanced tech tiles are for those who have come nearly as far.
    static constexpr int TopResearchLevel = 5;
    static constexpr int AdvancedTileLevel = 4;
    /// The brainstone buys as much as three tokens, whatever those are worth.
    static constexpr int BrainstoneValue = 3;
    /// What BrainstoneLocation says besides the index of a bowl.
    static constexpr int NoBrainstone = -1;
    static constexpr int BrainstoneInVessaArea = -2;
    /// Of the Rurud.
    static constexpr int MostSpaceStations = 6;

    Player();
    Player(const Player& copyFrom, bool setAllPlayersToAI);
    Player(Player&&);
    Player& operator=(Player&&);
    ~Player();

    /// Makes this player a copy that shares nothing that play changes. Refreshing an earlier copy of the same player
    /// reuses its records.
    void ValueCopyBase(const Player& copyFrom, bool setAllPlayersToAI);

    /// The hexes from which the player's range is measured.
    Bitboard StartingPointsBitboard() const { return StructureBitboards[Structure::ALL] | SpaceStationBitboard; }
    /// What is stored with the members for other readers, and never read back.
    template <class Visitor>
    static void ForEachComputedMember(Visitor&& visit) {
        visit("StartingPointsBitboard", &Player::StartingPointsBitboard);
    }

    /// Adds up ScoreDetail.TotalScore and returns it.
    float ScorePlayer();
    /// In place of a total, it puts those who have given up behind everybody else.
    static constexpr float DroppedOutScore = -10;

    ULVAR_RECORD(Player, Id, Name, AvatarElements, AvatarRank, Score, ImageUrl, IsAI, DroppedOut, Stats, Faction,
                 Resources, BrainstoneLocation, SpendPowerValue, BasicRange, HomePlanet, StructureBitboards,
                 SpaceStationBitboard, VessaformerBitboard, FederationsBitboard, SecondaryMineBitboard, ResearchLevels,
                 StandardTechTileIds, StandardTechTileCovered, AdvancedTechTileIds, FederationTileIds, FederationsGreen,
                 PendingPowerGains, BuildMineAction, BuildTradingStationAction, BuildResearchLabAction,
                 BuildPlanetaryInstituteAction, BuildAcademyAction, AdvanceResearchAction, StartVessaProjectAction,
                 AcceptPowerAction, BurnPowerAction, FormFederationAction, VessaPhaseAction, AdditionalActions,
                 TriggerActions, ExchangeActions, MineIncomeActions, TradingStationIncomeActions,
                 ResearchLabIncomeActions, PlanetaryInstituteIncomeAction, Academy1IncomeAction,
                 Academy2WhenBuiltAction, AdditionalIncomeActions, StructurePowerLevels, MineCost,
                 StandardTradingStationCost, DiscountedTradingStationCost, ResearchLabCost, PlanetaryInstituteCost,
                 AcademyCost, HasPassed, TakenMainAction, CurrentRoundBoosterIndex, TerraformingStepCost,
                 VessaPlanetResource, SatelliteResource, UnableToGainQIC, UnableToGainNavigation,
                 VessaformersInVessaArea, FederationPowerLevel, PlanetaryInstituteUpgradesFrom, AcademyUpgradesFrom,
                 PlanetTypeBonus, ScoreDetail, NextTurnActions, VessaTokensReturnToArea, AuctionBids,
                 currentEndScoringValues, StoredFederationKey, StoredTop3Federations, factionAuctionEvaluation)
};

}  // namespace ulvar
